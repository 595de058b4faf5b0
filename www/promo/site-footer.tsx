/*
 * Ends the page with the brand, a link back to the top, legal links and the switch for motion. It
 * keeps no state: the page passes both flags in, and a press goes back through `onToggle`.
 */
import { settings } from '../../settings'
import { Glyph, SiteBrand } from './pieces'
import { PROMO_WEB_APP_ORIGIN } from './web-app'

interface Props {
  /** The system asks for less motion, which nobody can overrule here. */
  systemQuiet: boolean
  /**
   * True for the system's wish or the visitor's own choice, so it is also true whenever
   * `systemQuiet` is.
   */
  quiet: boolean
  /**
   * Receives the button itself, because the page measures its position before and after the change
   * to keep it in place.
   */
  onToggle: (button: HTMLButtonElement) => void
}

function motionLabel({ systemQuiet, quiet }: Props) {
  // Must come first: `quiet` is true here too and would give the label for the visitor's own
  // choice.
  if (systemQuiet) return '已跟随系统减少动态'
  return quiet ? '动态效果：已减少' : '减少动态效果'
}

export const SiteFooter = (props: Props) => (
  <footer className="site-footer">
    <div>
      <SiteBrand />
      <p>校园，不止于上课。</p>
      <a href="#top">
        回到开场
        <Glyph shape="up" />
      </a>
    </div>
    <div>
      <span>© {new Date().getFullYear()} 澜汀舍</span>
      <button
        type="button"
        className="motion-toggle"
        aria-pressed={props.quiet}
        disabled={props.systemQuiet}
        onClick={({ currentTarget }) => props.onToggle(currentTarget)}
      >
        {motionLabel(props)}
      </button>
      <a href={`${PROMO_WEB_APP_ORIGIN}/privacy`}>隐私政策</a>
      <a href="/fonts/NOTICE.html">字体许可</a>
      <a href={settings.maker.link} target="_blank" rel="noopener noreferrer">
        BY SOLVANAI
        <Glyph shape="out" />
      </a>
    </div>
  </footer>
)
