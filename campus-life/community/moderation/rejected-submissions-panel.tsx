import { translate, useUiLanguage } from '../../core'

/** Will hold the notes that were kept back: for their author, or for reviewers. */
export function RejectedSubmissionsPanel(_: { review?: boolean }) {
  useUiLanguage()
  return <p className="ui-soft">{translate('这个页面还在准备中。')}</p>
}
