/*
 * Renders a folded note on how content is checked, with one nested fold per entry of
 * COMMUNITY_RULES, in that list's order. A rule added to the contract therefore appears here by
 * itself, with its definition and its exclusions joined into one line.
 */
import { COMMUNITY_RULES } from '../../../contracts/community'
import { translate, useUiLanguage } from '../../core'

/** How notes and comments are checked, for those who want to know. */
export function CommunityRulesNote() {
  useUiLanguage()
  return (
    <details className="note-rules ui-more">
      <summary>{translate('发布审核与社区规则')}</summary>
      <p>
        {translate(
          '提交帖子或评论后，文字将由DeepSeek或审核员检查，通过后公开。图片和视频由人工核对；未通过的内容可申请人工复核。',
        )}
      </p>
      {COMMUNITY_RULES.map(({ code, label, definition, exclusions }) => (
        <details key={code} className="ui-more">
          <summary>{translate(label)}</summary>
          <p>{translate(definition)}</p>
          <p>
            {translate('正常表达：')}
            {exclusions.map(translate).join('；')}
          </p>
        </details>
      ))}
    </details>
  )
}
