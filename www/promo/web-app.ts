import { settings } from '../../settings'

/** The product's public web app. On this machine it lies below `/v2` of the page's own host. */
export const PROMO_WEB_APP_ORIGIN = /^(localhost|127\.|\[::1\])/.test(location.hostname)
  ? '/v2'
  : `https://student.${settings.productDomain}`
