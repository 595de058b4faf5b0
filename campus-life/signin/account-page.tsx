import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { BRAND_ICON_URL } from '../../contracts/pictures'
import { CAMPUS_SERVICES_PHOTO, translate } from '../core'
import { LoginBackdrop, type Photos, useLoginNight } from './backdrop'
import './sign-in.css'
import './account-page.css'

interface Props {
  eyebrow: string
  title: string
  lead: ReactNode
  /** At the end of the header: where somebody who came here by mistake goes. */
  exit: string
  /** By day, instead of the lake. */
  photos?: Photos
  /** The staff's portals keep it plain. */
  staff?: boolean
  children: ReactNode
}

/** The sign-in scene with a card for one matter of the account. */
export function AccountPage({ eyebrow, title, lead, exit, photos, staff = false, children }: Props) {
  const night = useLoginNight()
  return (
    <div
      className="v2-auth-page campus-login login-form-open account-page"
      data-login-night={night ? '' : undefined}
    >
      <LoginBackdrop night={night} day={photos} />
      <header className="v2-auth-header">
        <Link to={staff ? '/v2/login' : '/v2'}>
          <img src={BRAND_ICON_URL} width="32" height="32" alt="" />
          <span>
            <b>{translate('澜汀舍')}</b>
            {!staff && <small>KOLU CAMPUS</small>}
          </span>
        </Link>
        {!staff && (
          <Link className="v2-auth-exit" to="/v2/login">
            {translate(exit)}
          </Link>
        )}
      </header>
      <section className="v2-auth-intro">
        {staff ? (
          <img src={CAMPUS_SERVICES_PHOTO} alt="KOLU 校园" />
        ) : (
          <>
            <small lang="en">{eyebrow}</small>
            <h1>{translate(title)}</h1>
            <p className="ui-hint">{lead}</p>
          </>
        )}
      </section>
      <section className="v2-auth-card">{children}</section>
    </div>
  )
}
