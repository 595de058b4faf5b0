export const EPOCH_KEY = 'quelmaris.session-epoch'

/** `randomUUID` is missing on plain http hosts other than the loopback ones. */
export const newId = () =>
  crypto.randomUUID?.() ??
  '10000000-1000-4000-8000-100000000000'.replace(/[018]/g, (digit) =>
    (Number(digit) ^ (crypto.getRandomValues(new Uint8Array(1))[0]! & (15 >> (Number(digit) / 4)))).toString(
      16,
    ),
  )

/** Changes with every sign-in and sign-out, so that other tabs notice. */
export function readEpoch() {
  try {
    return localStorage.getItem(EPOCH_KEY)
  } catch {
    return null
  }
}

export function writeEpoch() {
  try {
    localStorage.setItem(EPOCH_KEY, newId())
  } catch {
    // Without storage there is no other tab to tell.
  }
}
