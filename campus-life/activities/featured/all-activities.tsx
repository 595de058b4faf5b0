/*
 * Shows the activities that pass the filter as a grid, below a row of chips for the conditions in
 * force. It holds no filter state of its own: a chip asks `discover` to change one part, and the
 * reset buttons ask it to clear them together.
 */
import {
  type ActivityRecord,
  EmptyState,
  Icon,
  icons,
  type LiveWorkspace,
  SectionHeading,
  translate,
  translateTemplate,
  useUiLanguage,
} from '../../core'
import { ActivityDiscoveryGrid } from '../cards/activity-grid'
import { chipsOf, type Discover, everything } from './use-discover'

interface Props {
  live: LiveWorkspace
  discover: Discover
  /**
   * Only its length is read, to choose the words when `shown` is empty: some records mean that
   * nothing matched, none that there is nothing to show.
   */
  records: ActivityRecord[]
  shown: ActivityRecord[]
}

export function AllActivities({ live, discover, records, shown }: Props) {
  useUiLanguage()
  // Without chips, both the row above the grid and the clearing button under the empty message
  // stay away.
  const chips = chipsOf(discover.filter)
  return (
    <section className="ui-section">
      <SectionHeading title="所有活动" detail={translateTemplate`${shown.length} 个结果`} />
      {chips.length > 0 && (
        <ul className="ui-chips" aria-label={translate('已应用的筛选条件')}>
          {chips.map(({ part, name, value }) => {
            // Both the visible text and the end of the spoken name. Pressing the chip passes on
            // just its own part, with the value from `everything`.
            const label = `${translate(name)}${translate('：')}${value}`
            return (
              <li key={part}>
                <button
                  type="button"
                  className="ui-chip"
                  aria-label={translateTemplate`清除${label}`}
                  onClick={() => discover.change({ [part]: everything[part] })}
                >
                  {label}
                  <Icon of={icons.close} size={14} />
                </button>
              </li>
            )
          })}
          <li>
            <button type="button" className="ui-way" onClick={discover.reset}>
              {translate('清除全部')}
            </button>
          </li>
        </ul>
      )}
      <p className="discover-note ui-small ui-soft">
        {translate('点赞与收藏保存到澜汀舍后台 · 点赞标记反映本人状态')}
      </p>
      {shown.length > 0 ? (
        <ActivityDiscoveryGrid items={shown} basePath="/v2/activities" live={live} />
      ) : (
        <>
          <EmptyState
            icon={icons.search}
            title={records.length ? '没有匹配的活动' : '目前没有可展示的活动'}
            description={records.length ? '试试其他分类或清除搜索条件。' : '有新活动发布后，会显示在这里。'}
          />
          {chips.length > 0 && (
            <button type="button" className="ui-btn" onClick={discover.reset}>
              {translate('清除筛选')}
            </button>
          )}
        </>
      )}
    </section>
  )
}
