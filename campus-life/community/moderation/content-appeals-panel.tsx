import { translate, useUiLanguage } from '../../core'

/** Will hold the appeals against decisions: for authors, or for reviewers. */
export function ContentAppealsPanel(_: { review?: boolean }) {
  useUiLanguage()
  return <p className="ui-soft">{translate('这个页面还在准备中。')}</p>
}
