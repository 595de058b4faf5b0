/**
 * Bytes are never scaled: 2048 gives "2048 B", zero "0 B".
 */
export const formatMediaSize = (bytes: number | null | undefined) => (bytes == null ? '—' : `${bytes} B`)
