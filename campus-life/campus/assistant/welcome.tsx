/*
 * Greets somebody whose conversation is still empty and offers ready questions as buttons. A click
 * hands the Chinese question itself to onAsk, while the title on the button goes through
 * translate, so what is asked doesn't depend on the language shown. Nothing is kept here: the
 * parent decides when asking is possible and what a question sets off.
 */
import { Icon, icons, translate, useUiLanguage } from '../../core'

// stays Chinese: asked as they stand, whatever the language of the page
const questions = {
  day: '我今天接下来还有哪些课程和待办？',
  activities: '最近有哪些可以参加的校园活动？',
  clubs: '帮我了解一下学校的学术科技类社团。',
  offices: '我想办理在读证明，应该联系哪里？',
}

/**
 * The titles are also the keys of the buttons, so no two may be the same.
 */
const ASSISTANT_STARTERS = [
  { icon: icons.calendar, title: '看看我的安排', question: questions.day },
  { icon: icons.compass, title: '发现校园活动', question: questions.activities },
  { icon: icons.users, title: '探索社团', question: questions.clubs },
  { icon: icons.file, title: '校园办事', question: questions.offices },
]

/** Stands where there is no question yet. */
export function Welcome({
  icon,
  disabled,
  onAsk,
  onKnowledge,
}: {
  /** Empty where the page shows it already. */
  icon: string
  /**
   * Holds back the starters only; the way to the knowledge base stays open.
   */
  disabled: boolean
  onAsk: (question: string) => void
  /**
   * Without it that way isn't shown at all.
   */
  onKnowledge?: () => void
}) {
  useUiLanguage()
  return (
    <div className="ai-welcome">
      {icon && <img src={icon} width={56} height={56} alt="" />}
      <h1 className="ui-title">{translate('今天，有什么可以帮你？')}</h1>
      <p className="ui-soft">{translate('校园里的事，一起找到答案。')}</p>
      <div className="ai-starters">
        {ASSISTANT_STARTERS.map(({ icon, title, question }) => (
          <button key={title} type="button" disabled={disabled} onClick={() => onAsk(question)}>
            <Icon of={icon} size={22} />
            {translate(title)}
          </button>
        ))}
      </div>
      {onKnowledge && (
        <button type="button" className="ui-way" onClick={onKnowledge}>
          {translate('查看校园知识库与连接状态')}
          <Icon of={icons.next} />
        </button>
      )}
    </div>
  )
}
