/** What the transport tells the stores, which stand above it and join at start. */
export const apiListeners = {
  /** Who is signed in, as far as the page knows; empty for nobody. */
  accountId: () => '',
  /** An answer of 401 or 403. */
  refused(_path: string) {},
  certificationRequired() {},
  /** An answer of 401: the session may have ended. */
  signedOut() {},
  schoolSyncing(_accountId: string) {},
  ownProfile(_profile: Record<string, unknown>) {},
}
