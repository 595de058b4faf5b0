/*
 * Draws the header bar of the assistant in one of two forms. Whether onExpand is given decides:
 * without it come the way back, history, knowledge and a new conversation; with it only the
 * assistant's button and one to expand remain. It keeps no state of its own, so each press of a
 * button is passed to the owner, which sends back new props.
 */
import { Link } from 'react-router'
import { Icon, icons, translate } from '../../core'

interface Props {
  /** The assistant's face. */
  icon: string
  /**
   * Disables starting anew and expanding; the other buttons keep working.
   */
  busy: boolean
  /**
   * Sets both aria-expanded and the label, which names what a press would do.
   */
  showsHistory: boolean
  onIcon(): void
  onHistory(): void
  onKnowledge(): void
  /**
   * Never called when onExpand is given, like onHistory and onKnowledge.
   */
  onNew(): void
  /** Given in a sheet over another page: it leads to the whole assistant and takes the place of the rest. */
  onExpand?(): void
}

export function AssistantHead({
  icon,
  busy,
  showsHistory,
  onIcon,
  onHistory,
  onKnowledge,
  onNew,
  onExpand,
}: Props) {
  return (
    <header className="ai-head">
      {!onExpand && (
        <>
          <Link className="ui-icon-btn" to="/v2/campus" aria-label={translate('返回校园')}>
            <Icon of={icons.back} />
          </Link>
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate(showsHistory ? '收起问答记录' : '展开问答记录')}
            aria-expanded={showsHistory}
            onClick={onHistory}
          >
            <Icon of={icons.panel} />
          </button>
        </>
      )}
      <button type="button" className="who" aria-label={translate('更换Solvan AI形象')} onClick={onIcon}>
        <img src={icon} width={32} height={32} alt="" />
        <span>
          <b>Solvan AI</b>
          <small>{translate('校园 AI')}</small>
        </span>
      </button>
      <span className="gap" />
      {onExpand ? (
        <button type="button" className="ui-btn" disabled={busy} onClick={onExpand}>
          {translate('展开对话')}
        </button>
      ) : (
        <>
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate('查看可查询的校园内容')}
            onClick={onKnowledge}
          >
            <Icon of={icons.book} />
          </button>
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate('开始新对话')}
            disabled={busy}
            onClick={onNew}
          >
            <Icon of={icons.compose} />
          </button>
        </>
      )}
    </header>
  )
}
