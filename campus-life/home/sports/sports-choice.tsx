/*
 * Offers the two ways into sport as photo cards: joining a class by QR code, or exercising alone.
 * It keeps no state; a press calls the parent's onJoin or onSolo, and busy disables both cards.
 */
import { CAMPUS_PHOTOGRAPHS, Icon, icons, translate, useUiLanguage } from '../../core'
import { qrCode } from './sports-icons'

/**
 * An id that isn't in the list gives undefined, and the image is then drawn without a source.
 */
const photograph = (id: string) => CAMPUS_PHOTOGRAPHS.find((one) => one.id === id)?.source

/** With a class or without. */
export function SportsChoice({
  busy,
  onJoin,
  onSolo,
}: {
  busy: boolean
  onJoin: () => void
  onSolo: () => void
}) {
  useUiLanguage()
  // Titles and hints stay Chinese here and are translated as they are drawn, so a change of
  // language needs no new list. The title is also the React key and must differ between cards.
  const ways = [
    {
      title: '扫码入班',
      hint: '扫描老师的二维码，加入体育课程',
      icon: qrCode,
      photo: 'morning-campus',
      choose: onJoin,
    },
    {
      title: '自己运动，不入班',
      hint: '记录个人运动，自由安排每一次出发',
      icon: icons.walk,
      photo: 'tree-lined-path',
      choose: onSolo,
    },
  ]
  return (
    <section className="sport-entry">
      <h2 className="ui-display">{translate('选一种方式，开始运动')}</h2>
      <p>{translate('加入体育班级，或留一点时间给自己。')}</p>
      <div className="sport-ways">
        {ways.map(({ title, hint, icon, photo, choose }) => (
          <button key={title} type="button" className="ui-card" disabled={busy} onClick={choose}>
            <img src={photograph(photo)} alt="" />
            <span>
              <Icon of={icon} size={28} />
              <span className="ui-grow">
                <b className="ui-head">{translate(title)}</b>
                <small>{translate(hint)}</small>
              </span>
              <Icon of={icons.next} size={18} />
            </span>
          </button>
        ))}
      </div>
      <p className="sport-later">{translate('之后也可以随时扫码加入班级。')}</p>
    </section>
  )
}
