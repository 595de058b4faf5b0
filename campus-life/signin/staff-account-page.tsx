import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { BRAND_ICON_URL } from '../../contracts/pictures'
import { CAMPUS_SERVICES_PHOTO, currentPortal, StaffStyles, translate } from '../core'
import './sign-in.css'
import './account-page.css'
import './staff-login.css'

/** A matter of the account on the staff's portals: the desk of their sign-in, without its words. */
export const StaffAccountPage = ({ children }: { children: ReactNode }) => (
  <StaffStyles>
    <div className="staff-login" data-portal={currentPortal()}>
      <header>
        <Link to="/v2/login">
          <img src={BRAND_ICON_URL} width="32" height="32" alt="" />
          <b>{translate('澜汀舍')}</b>
        </Link>
      </header>
      <section className="staff-intro is-plain">
        <img src={CAMPUS_SERVICES_PHOTO} alt="KOLU 校园" />
      </section>
      <main>
        <section className="staff-panel">{children}</section>
      </main>
    </div>
  </StaffStyles>
)
