import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { translate } from '../core'
import { AuthHeader } from './auth-header'
import { LoginBackdrop, type Photos, useLoginNight } from './backdrop'
import './sign-in.css'
import './account-page.css'

interface Props {
  eyebrow: string
  title: string
  lead: ReactNode
  /** At the end of the header: where somebody who came here by mistake goes. */
  exit: string
  /** What the sign-in page is told there. */
  exitState?: unknown
  /** By day, instead of the lake. */
  photos?: Photos
  children: ReactNode
}

/** The sign-in scene with a card for one matter of the account. */
export function AccountPage({ eyebrow, title, lead, exit, exitState, photos, children }: Props) {
  const night = useLoginNight()
  return (
    <div
      className="v2-auth-page campus-login login-form-open account-page"
      data-login-night={night ? '' : undefined}
    >
      <LoginBackdrop night={night} day={photos} />
      <AuthHeader>
        <Link className="v2-auth-exit" to="/v2/login" state={exitState}>
          {translate(exit)}
        </Link>
      </AuthHeader>
      <section className="v2-auth-intro">
        <small lang="en">{eyebrow}</small>
        <h1>{translate(title)}</h1>
        <p className="ui-hint">{lead}</p>
      </section>
      <section className="v2-auth-card">{children}</section>
    </div>
  )
}
