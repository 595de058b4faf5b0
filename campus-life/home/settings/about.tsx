/*
 * Shows the brand, the version and a link to the privacy policy, with two extra lines of
 * description for students. The link changes only the query, so the settings page stays and swaps
 * its section.
 */
import { Link } from 'react-router'
import { BRAND_ICON_URL } from '../../../contracts/pictures'
import { translate } from '../../core'
import { useSettings } from './view'

/**
 * Written by hand and shown as it stands; nothing here reads it from the package.
 */
const version = '0.1.0'

export function AboutSection() {
  const isStudent = useSettings().role === 'student'
  return (
    <div className="settings-about">
      <div className="settings-brand">
        <img src={BRAND_ICON_URL} width="56" height="56" alt="" />
        <p>
          <b className="ui-head">{translate('澜汀舍')}</b>
          {isStudent && <small>{translate('网页端 · 校园窗口')}</small>}
        </p>
      </div>
      <dl className="settings-facts">
        <dt>{translate('当前版本')}</dt>
        <dd className="ui-num">{version}</dd>
      </dl>
      {isStudent && (
        <p className="settings-lead">
          {translate('澜汀舍提供校园活动、组队、社区、交流预约、课表及体育信息入口。')}
        </p>
      )}
      <p>
        <Link className="ui-way" to="?section=policy">
          {translate('隐私政策')}
        </Link>
      </p>
    </div>
  )
}
