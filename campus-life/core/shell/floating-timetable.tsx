/*
 * Draws a corner button that shows the timetable in a modal without leaving the page. The screen
 * starts loading when a pointer enters the button, so the click that opens the modal often finds
 * it under way. Closing the modal and going through the browser history both clear the same opened
 * state.
 */
import { useEffect } from 'react'
import { TrappedModal } from '../layers/modal'
import { useOpenedAt } from '../layers/use-opened-at'
import { Icon } from '../looks/icon'
import { table } from '../looks/paths'
import { useDevicePreferences } from '../looks/use-device-preferences'
import { RouteBoundary } from '../start/route-boundary'
import { translate } from '../words/language'
import { screenOf } from './screens'
import './floating-timetable.css'

const PAGES_WITHOUT = ['/v2', '/v2/campus', '/v2/partners', '/v2/ai']

/** A button in the corner that opens the student's own lessons over the page. */
export function FloatingTimetable({ pathname }: { pathname: string }) {
  const { preferences } = useDevicePreferences()
  // The state holds the pathname where the button was pressed, and null closes the modal.
  const [isOpen, setOpenedAt] = useOpenedAt(pathname)
  // Back may lead to another view of the same page, whose query also changes by itself, for instance after a search.
  useEffect(() => {
    const close = () => setOpenedAt(null)
    window.addEventListener('popstate', close)
    return () => window.removeEventListener('popstate', close)
  }, [setOpenedAt])
  const StudentTimetable = screenOf('StudentTimetable')
  // This return has to stay below the hooks, which must run in the same order on each render. The
  // list is compared exactly, so /v2/campus/explore still gets the button though /v2/campus does
  // not.
  if (!preferences.timetableShortcut || !StudentTimetable || PAGES_WITHOUT.includes(pathname)) return null
  return (
    <>
      <button
        type="button"
        className="v2-floating-timetable-trigger"
        aria-label={translate('我的课表')}
        aria-haspopup="dialog"
        onPointerEnter={() => void StudentTimetable.preload()}
        onClick={() => setOpenedAt(pathname)}
      >
        <Icon of={table} />
      </button>
      {isOpen && (
        <TrappedModal title="我的课表" className="floating-timetable" onClose={() => setOpenedAt(null)}>
          <div className="ui-sheet-body">
            <RouteBoundary>
              <StudentTimetable idPrefix="floating-timetable" embedded />
            </RouteBoundary>
          </div>
        </TrappedModal>
      )}
    </>
  )
}
