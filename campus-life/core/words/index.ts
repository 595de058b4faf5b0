export { dateLocale, translate, translateTemplate } from './language'
export { isLoadingStatusText, LoadingText } from './loading-text'
