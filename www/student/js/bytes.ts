/**
 * Turns bytes into text, as a hex digest or base64; padding keeps byte 5 as "05".
 */
export async function sha256Hex(content: Blob): Promise<string> {
  const digest = await crypto.subtle.digest('SHA-256', await content.arrayBuffer())
  return Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, '0')).join('')
}

/**
 * One character per byte stays within 255, the most btoa takes.
 */
export const base64 = (bytes: Uint8Array) =>
  btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''))
