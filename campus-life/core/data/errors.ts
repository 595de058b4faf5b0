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

/** What to tell the user: the error's own words, unless a browser says them about a broken line. */
export const messageOf = (error: unknown, otherwise: string) =>
  (error instanceof Error && !isNetworkError(error) && error.message) || otherwise

export const accountCodes = ['ACCOUNT_NAME_REQUIRED', 'SCHOOL_ACCOUNT_REQUIRED']

/** A 403 that asks for a name or a school account keeps the session, so that the right page can follow. */
export const endsSession = (error: unknown) =>
  isSignedOut(error) && !accountCodes.includes((error as CampusApiError).code ?? '')
