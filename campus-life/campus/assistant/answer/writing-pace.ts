/** How many characters of an answer stand there after some milliseconds; the longest is written in 45 s. */
export const revealedCharacterCount = (length: number, elapsed: number) =>
  Math.min(length, Math.max(0, Math.floor(elapsed / Math.min(14, 45_000 / Math.max(1, length)))))
