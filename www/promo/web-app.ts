import { settings } from '../../settings'
import { localWebApp } from './local-web-app'

/** The product's public web app. */
export const PROMO_WEB_APP_ORIGIN = localWebApp ?? `https://student.${settings.productDomain}`
