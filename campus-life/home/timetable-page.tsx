import { useSearchParams } from 'react-router'
import { ReferenceHeader, translate, useUiLanguage } from '../core'
import { StudentTimetable } from './timetable'

/** The personal page; so far it holds the timetable. */
export function TimetablePage() {
  useUiLanguage()
  const [query] = useSearchParams()
  const isTimetable = query.get('tab') === 'timetable'
  return (
    <div className="ref-page">
      <ReferenceHeader title={isTimetable ? '我的课表' : '我的'} brand={!isTimetable} />
      {isTimetable ? (
        <StudentTimetable embedded />
      ) : (
        <p className="ui-soft ui-page">{translate('这个页面还在准备中。')}</p>
      )}
    </div>
  )
}
