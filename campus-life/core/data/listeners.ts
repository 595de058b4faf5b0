/** What the transport tells the stores, which stand above it and join at start. */
export const apiListeners = {
  /** Who is signed in, as far as the page knows; empty for nobody. */
  accountId: () => '',
  /** An answer of 401 or 403. */
  refused(_path: string) {},
  accountChanged() {},
  schoolSyncing(_accountId: string) {},
  ownProfile(_profile: Record<string, unknown>) {},
}
