/** Waits for some work, but no longer than this; whether it succeeds is another's concern. */
export const within = (milliseconds: number, work: Promise<unknown>) =>
  Promise.race([work.catch(() => {}), new Promise((resolve) => setTimeout(resolve, milliseconds))])
