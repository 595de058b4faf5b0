/** On this machine the product's web app lies below `/v2` of the page's own host. */
export const localWebApp = /^(localhost|127\.|\[::1\])/.test(globalThis.location?.hostname)
  ? '/v2'
  : undefined
