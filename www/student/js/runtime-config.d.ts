/** Set by the page's first script; absent where none is served. */
declare var __KOLU_PUBLIC_CONFIG__: { appEnv?: string } | undefined
