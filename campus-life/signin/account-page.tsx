import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { BRAND_ICON_URL } from '../../contracts/pictures'
import { translate } from '../core'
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
  children: ReactNode
}

/** The sign-in scene with a card for one matter of the account. */
export function AccountPage({ eyebrow, title, lead, exit, photos, children }: Props) {
  const night = useLoginNight()
  return (
    <div
      className="v2-auth-page campus-login login-form-open account-page"
      data-login-night={night ? '' : undefined}
    >
      <LoginBackdrop night={night} day={photos} />
      <header className="v2-auth-header">
        <Link to="/v2">
          <img src={BRAND_ICON_URL} width="32" height="32" alt="" />
          <span>
            <b>{translate('澜汀舍')}</b>
            <small>KOLU CAMPUS</small>
          </span>
        </Link>
        <Link className="v2-auth-exit" to="/v2/login">
          {translate(exit)}
        </Link>
      </header>
      <section className="v2-auth-intro">
        <small lang="en">{eyebrow}</small>
        <h1>{translate(title)}</h1>
        <p className="ui-hint">{lead}</p>
      </section>
      <section className="v2-auth-card">{children}</section>
    </div>
  )
}
