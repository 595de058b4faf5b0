/*
 * Shows a full-window photograph with the app's name, a slogan and one link to `/v2`. The
 * interface words go through `translate`, while the slogan comes from `HAND_WRITTEN` and is marked
 * as English whatever the language. The router's `Link` enters the app without loading a new
 * document.
 */
import { Link } from 'react-router'
import { Icon, icons, translate, useUiLanguage } from '../core'
import { HAND_WRITTEN } from './hand-written'
import { Photograph } from './photograph'
import './hand-written.css'
import './reference-welcome.css'

/** The door between the introduction and the app. */
export function ReferenceWelcome() {
  useUiLanguage()
  const [first, second] = HAND_WRITTEN.slogan
  return (
    <main className="welcome">
      <Photograph id="home-background" sizes="max(100vw, 155vh)" first decorative />
      <div className="welcome-column">
        <header>
          <h1>{translate('澜汀舍')}</h1>
          <p>{translate('一个更丰富的校园生活')}</p>
        </header>
        <p className="welcome-slogan" lang="en">
          {first}
          <br />
          {second}
        </p>
        <footer>
          <Link to="/v2">
            {translate('开始探索')}
            <Icon of={icons.arrow} />
          </Link>
          <small>{translate('澜汀舍')}</small>
        </footer>
      </div>
    </main>
  )
}
