/** Which environment this page belongs to; it runs before every other script of the sports client. */
globalThis.__KOLU_PUBLIC_CONFIG__ = {
  appEnv: ['localhost', '127.0.0.1', '::1', '[::1]'].includes(location.hostname) ? 'qa' : 'production',
}
