/** A random id; pages served without a secure origin get a weaker one. */
export function uuid(): string {
  if (typeof globalThis.crypto?.randomUUID === 'function') return crypto.randomUUID()
  const digits = () => Math.random().toString(36).slice(2, 10)
  return `${Date.now()}-${digits()}-${digits()}`
}
