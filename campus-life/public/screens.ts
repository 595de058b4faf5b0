/*
 * Maps screen names to components whose modules are imported on demand; both legal pages come from
 * the same module.
 */
import { lazyComponent, type Screens } from '../core'

export const screens: Screens = {
  ProductPage: lazyComponent(async () => (await import('./product-page')).ProductPage),
  ReferenceWelcome: lazyComponent(async () => (await import('./reference-welcome')).ReferenceWelcome),
  PublicPrivacyPage: lazyComponent(async () => (await import('./legal-pages')).PublicPrivacyPage),
  PublicTermsPage: lazyComponent(async () => (await import('./legal-pages')).PublicTermsPage),
}
