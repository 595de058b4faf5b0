/*
 * Shows the 3D campus over the whole window. The query picks the building to start at, passes a
 * place text on to the explorer and says where the back link leads, after safeExploreReturnPath
 * has looked at it. While the page is mounted, the body carries a marker attribute and cannot
 * scroll.
 */
import { useLayoutEffect } from 'react'
import { Link, useSearchParams } from 'react-router'
import { buildingFromParams, Icon, icons, safeExploreReturnPath, translate, useUiLanguage } from '../../core'
import { CampusExplorer } from './campus-explorer'

/** While the map fills the window, the page behind it stands still. */
function useWholeWindow() {
  // A layout effect runs before the browser paints, so the page is not seen with its scrollbar
  // first.
  useLayoutEffect(() => {
    const { body } = document
    const before = body.getAttribute('data-campus-immersive')
    const { overflow } = body.style
    body.setAttribute('data-campus-immersive', '')
    body.style.overflow = 'hidden'
    return () => {
      // Null means the attribute was absent, which differs from an empty value.
      if (before === null) body.removeAttribute('data-campus-immersive')
      else body.setAttribute('data-campus-immersive', before)
      body.style.overflow = overflow
    }
  }, [])
}

/** The campus in 3D, over the whole window. */
export function V2CampusExplore() {
  useUiLanguage()
  useWholeWindow()
  const [query] = useSearchParams()
  return (
    <section className="campus-explore" aria-label={translate('校园探索')}>
      <h1 className="sr-only">{translate('校园探索')}</h1>
      <CampusExplorer
        mode="explore"
        initialTarget={buildingFromParams(query)}
        place={query.get('place') ?? ''}
      />
      <Link
        className="campus-back ui-icon-btn ui-glass"
        to={safeExploreReturnPath(query.get('returnTo'))}
        aria-label={translate('返回来源页面')}
      >
        <Icon of={icons.back} />
      </Link>
    </section>
  )
}
