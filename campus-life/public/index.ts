/** What other subjects may use of the legal texts; they load it when it is needed. */
export { PrivacyPolicy } from './legal-articles'
