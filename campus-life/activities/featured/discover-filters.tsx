/*
 * Renders the filter controls that belong to the open discover section and counts how many of them
 * are in use. All values live in the `discover` object; the controls here only display them and
 * report changes back through its setters. Organizations, alumni and community return early with
 * their own controls, so the code after those branches serves activities.
 */
import type { ReactNode } from 'react'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { translate } from '../../core'
import { chipsOf, type Discover, graduationYears, organizationCategories } from './use-discover'

/**
 * These strings are at once the stored filter value and the visible text. Rewording one changes
 * what is compared elsewhere, for instance '全部' in filterCount.
 */
const periods = ['全部时间', '今天', '本周', '下周']
const states = ['全部状态', '未结束', '我主办']
const boards = ['全部', '校园', '学习', '生活', '活动', '互助', '校友升学', '校友就业']
const sorts = ['推荐顺序', '时间最近']

/** How many filters of the open section say something; a search shows itself. */
export function filterCount({ section, filter, organization, board, order, year }: Discover) {
  // With query "湖", period "本周" and sort "时间最近" there are three chips; leaving out the query gives
  // 2.
  if (section === 'activities') return chipsOf(filter).filter(({ part }) => part !== 'query').length
  if (section === 'organizations') return organization === '全部' ? 0 : 1
  if (section === 'alumni') return year === '全部' ? 0 : 1
  // Booleans add up as 0 or 1: board "学习" with the newest order counts 2, and the defaults count
  // 0.
  return Number(board !== '全部') + Number(order !== 'recommended')
}

interface Props {
  discover: Discover
  data: WorkspaceSnapshot | null
  /**
   * Used by the activities controls only; the organization categories and graduation years are
   * derived from `data` instead.
   */
  categories: string[]
  hosts: string[]
}

export function DiscoverFilters({ discover, data, categories, hosts }: Props) {
  // `change` is taken off the object and called on its own, as the setters below are when passed
  // as callbacks, so none of them may rely on `this`.
  const { section, filter, change } = discover
  if (section === 'organizations') {
    return (
      <Choice
        label="组织分类"
        options={organizationCategories(data)}
        value={discover.organization}
        onChoose={discover.setOrganization}
      />
    )
  }
  if (section === 'alumni') {
    return (
      <Choice
        label="毕业年份"
        options={graduationYears(data)}
        value={discover.year}
        onChoose={discover.setYear}
      />
    )
  }
  if (section === 'community') {
    // A select reports a plain string, so the order is narrowed by hand: "newest" stays, and
    // anything else becomes "recommended".
    return (
      <>
        <Choice label="社区话题" options={boards} value={discover.board} onChoose={discover.setBoard} />
        <Selection
          label="排序"
          value={discover.order}
          onChange={(value) => discover.setOrder(value === 'newest' ? 'newest' : 'recommended')}
        >
          <option value="recommended">{translate('个人推荐')}</option>
          <option value="newest">{translate('最新发布')}</option>
        </Selection>
      </>
    )
  }
  // Each value doubles as the React key, so the list must hold no duplicates.
  const options = (values: string[]) => values.map((value) => <option key={value}>{value}</option>)
  return (
    <>
      <Choice
        label="活动分类"
        options={categories}
        value={filter.category}
        onChoose={(category) => change({ category })}
      />
      <Choice
        label="活动时间"
        options={periods}
        value={filter.period}
        onChoose={(period) => change({ period })}
      />
      <Choice
        label="活动状态"
        options={states}
        value={filter.status}
        onChoose={(status) => change({ status })}
      />
      <Selection label="主办方" value={filter.host} onChange={(host) => change({ host })}>
        {options(hosts)}
      </Selection>
      <Selection label="排序" value={filter.sort} onChange={(sort) => change({ sort })}>
        {options(sorts)}
      </Selection>
      <button type="button" className="ui-btn" onClick={discover.reset}>
        {translate('重置活动筛选')}
      </button>
    </>
  )
}

interface ChoiceProps {
  label: string
  options: string[]
  value: string
  onChoose(value: string): void
}

/**
 * Single choice: the chip equal to `value` is pressed, and a value missing from `options` leaves
 * every chip unpressed. The label is translated, but the options are shown as they are.
 */
const Choice = ({ label, options, value, onChoose }: ChoiceProps) => (
  <fieldset className="discover-choice">
    <legend className="ui-small ui-soft">{translate(label)}</legend>
    {options.map((option) => (
      <button
        key={option}
        type="button"
        className="ui-chip"
        aria-pressed={option === value}
        onClick={() => onChoose(option)}
      >
        {option}
      </button>
    ))}
  </fieldset>
)

interface SelectionProps {
  label: string
  value: string
  onChange(value: string): void
  children: ReactNode
}

/**
 * Passes on the chosen string rather than the event; the caller supplies the option elements,
 * whose values must include `value` for it to show as selected.
 */
const Selection = ({ label, value, onChange, children }: SelectionProps) => (
  <label className="ui-field">
    <span className="ui-small ui-soft">{translate(label)}</span>
    <select className="ui-input" value={value} onChange={(event) => onChange(event.target.value)}>
      {children}
    </select>
  </label>
)
