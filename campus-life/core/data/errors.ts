/** A refused or malformed answer. Its message is a sentence for the user, shown as it is. */
export class CampusApiError extends Error {
  constructor(
    readonly status: number,
    message: string,
    readonly code?: string,
  ) {
    super(message)
    this.name = 'CampusApiError'
  }
}

export class ReadTimeoutError extends Error {
  readonly status = 408

  constructor() {
    super('读取超时，请重试。')
    this.name = 'ReadTimeoutError'
  }
}

export const requestAborted = () => new DOMException('Request aborted', 'AbortError')

/** The answer belongs to an account that is no longer the current one. */
export const sessionChanged = () => new DOMException('Session changed', 'AbortError')

/** What a failed `fetch` throws when nothing answered. */
export const isNetworkError = (error: unknown): boolean => error instanceof TypeError

export const statusOf = (error: unknown) => (error as { status?: number } | null)?.status

export const isSignedOut = (error: unknown) => [401, 403].includes(statusOf(error) ?? 0)

const isAbort = (error: unknown) => (error as { name?: string } | null)?.name === 'AbortError'

/** About a broken line, an answer cut short or a picture that it can't read, the browser itself speaks English. */
const isOfBrowser = (error: unknown) =>
  [TypeError, SyntaxError, DOMException].some((kind) => error instanceof kind)

/**
 * What to tell the user: the error's own words, unless they are the browser's.
 * A call that was given up, or whose account has gone, is no news to anybody: an empty text.
 */
export function messageOf(error: unknown, otherwise: string) {
  if (isAbort(error)) return ''
  return (error instanceof Error && !isOfBrowser(error) && error.message) || otherwise
}

/** The session itself has ended, not only the right to one thing. */
export const isSessionOver = (error: unknown) => statusOf(error) === 401

/**
 * The backend has said no, so nothing was applied. Not so when it didn't look at the request: then an earlier try
 * whose answer got lost may still count.
 */
export const isRefused = (error: unknown) => {
  const status = statusOf(error) ?? 0
  return status >= 400 && status < 500 && ![401, 408, 425, 429].includes(status)
}

/** There is nothing left to show to this account, whatever was shown before. */
export const isGone = (error: unknown) => [401, 403, 404, 410].includes(statusOf(error) ?? 0)

export const accountCodes = ['ACCOUNT_NAME_REQUIRED', 'SCHOOL_ACCOUNT_REQUIRED']

/** A 403 that asks for a name or a school account keeps the session, so that the right page can follow. */
export const endsSession = (error: unknown) =>
  isSignedOut(error) && !accountCodes.includes((error as CampusApiError).code ?? '')

/**
 * Runs a command. If somebody was quicker, what it is about is read again before the refusal is shown, so that the next
 * press carries its new version, or there is nothing left to press.
 */
export async function orReadAgain(command: () => Promise<unknown>, readAgain: () => Promise<unknown>) {
  try {
    await command()
  } catch (failure) {
    if ([404, 409].includes(statusOf(failure) ?? 0)) await readAgain().catch(() => {})
    throw failure
  }
}
