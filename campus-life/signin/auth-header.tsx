import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { BRAND_ICON_URL } from '../../contracts/pictures'
import { translate } from '../core'

/** The product's name above the sign-in scene, and one thing at its end. */
export const AuthHeader = ({ children }: { children: ReactNode }) => (
  <header className="v2-auth-header">
    <Link to="/v2">
      <img src={BRAND_ICON_URL} width="32" height="32" alt="" />
      <span>
        <b>{translate('澜汀舍')}</b>
        <small>KOLU CAMPUS</small>
      </span>
    </Link>
    {children}
  </header>
)
