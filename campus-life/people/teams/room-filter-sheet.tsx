/*
 * Shows the finer conditions of the team filter in a panel and counts how many are set. The filter
 * belongs to the parent: each input sends a one-field change through onChange at once, so the
 * button at the foot has nothing to apply and just closes. Place and time are there for any kind
 * of team; the other fields are grouped by kind.
 */
import type { ReactNode } from 'react'
import { ACTIVITY_TYPES, type RoomFilter, type RoomType, SPORT_TYPES } from '../../../contracts/rooms'
import { Field, Select, StudentUtilityPanel, translate, useUiLanguage } from '../../core'
import { LocationField } from '../places/location-field'

/**
 * The kind and the search text are set outside this panel, so they are no fields of it.
 */
type FilterField = Exclude<keyof RoomFilter, 'type' | 'query'>

/**
 * Counts the fields that hold something, all of them or just those named. With gpaMin '3', gpaMax
 * '' and a search text the count is 1. The values are texts, so a '0' that was typed in counts
 * too.
 */
export const filterCount = (filter: RoomFilter, fields?: FilterField[]) =>
  (fields ?? (Object.keys(filter) as (keyof RoomFilter)[])).filter(
    (field) => field !== 'type' && field !== 'query' && filter[field],
  ).length

/**
 * The order of the sections, each with the fields its badge counts. The list must agree with the
 * inputs drawn for that kind below: a field missing here would still filter, but its section
 * wouldn't show it.
 */
const groups: [RoomType, label: string, FilterField[]][] = [
  ['carpool', '拼车', ['departureLocation', 'destinationLocation']],
  ['entertainment', '娱乐', ['activityType']],
  ['study', '学习', ['gpaMin', 'gpaMax']],
  ['sport', '运动', ['sportType', 'locationScope', 'extraCost', 'genderPreference']],
]

interface Props {
  filter: RoomFilter
  onChange(part: Partial<RoomFilter>): void
  onReset(): void
  onClose(): void
}

export function RoomFilterSheet({ filter, onChange, onReset, onClose }: Props) {
  useUiLanguage()
  // Spread into an input, this ties it to one field of the filter. Inputs and selects hand over an
  // event.
  const field = (name: FilterField) => ({
    value: filter[name],
    onChange: (event: { target: { value: string } }) => onChange({ [name]: event.target.value }),
  })
  // The same for LocationField, which hands over the text itself.
  const place = (name: FilterField) => ({
    value: filter[name],
    onChange: (text: string) => onChange({ [name]: text }),
  })
  // As a Record over RoomType, this makes the type checker ask for inputs when a kind is added;
  // groups, being an array, doesn't.
  const fields: Record<RoomType, ReactNode> = {
    carpool: (
      <>
        <LocationField
          label="拼车出发地"
          placeholder="按出发地点或地址筛选"
          {...place('departureLocation')}
        />
        <LocationField
          label="拼车目的地"
          placeholder="按目的地点或地址筛选"
          {...place('destinationLocation')}
        />
      </>
    ),
    entertainment: <Choice label="娱乐活动" options={ACTIVITY_TYPES} {...field('activityType')} />,
    study: (
      <>
        <Field
          label="期望绩点下限"
          type="number"
          min={0}
          step={0.01}
          placeholder="不限"
          {...field('gpaMin')}
        />
        <Field
          label="期望绩点上限"
          type="number"
          min={0}
          step={0.01}
          placeholder="不限"
          {...field('gpaMax')}
        />
      </>
    ),
    sport: (
      <>
        <Choice label="运动种类" options={SPORT_TYPES} {...field('sportType')} />
        <Choice label="校内／校外" names={{ campus: '校内', outside: '校外' }} {...field('locationScope')} />
        <Choice label="额外支出" names={{ yes: '有', no: '无' }} {...field('extraCost')} />
        <Choice
          label="性别偏好"
          none="不限筛选"
          names={{ any: '不限', male: '男优先', female: '女优先' }}
          {...field('genderPreference')}
        />
      </>
    ),
  }
  // With the kind 'all' every section is offered, folded; with a certain kind its section alone is
  // shown, and open.
  return (
    <StudentUtilityPanel title="筛选条件" onClose={onClose}>
      <div className="ui-sheet-body room-filter">
        <LocationField map label="地点" placeholder="地点名称或地址" {...place('location')} />
        <div className="room-filter-times">
          <Field label="最早时间" type="datetime-local" {...field('timeFrom')} />
          <Field label="最晚时间" type="datetime-local" {...field('timeTo')} />
        </div>
        {groups
          .filter(([type]) => filter.type === 'all' || filter.type === type)
          .map(([type, label, names]) => {
            // Stands in the summary, so conditions in a folded section can still be noticed.
            const count = filterCount(filter, names)
            return (
              <details key={type} className="ui-more" open={filter.type === type}>
                <summary>
                  <b className="ui-grow">{translate(label)}</b>
                  {count > 0 && <span className="ui-badge">{count}</span>}
                </summary>
                <div className="room-filter-group">{fields[type]}</div>
              </details>
            )
          })}
      </div>
      <div className="ui-sheet-foot">
        <button type="button" className="ui-btn" onClick={onReset}>
          {translate('清除全部筛选')}
        </button>
        <button type="button" className="ui-btn is-primary ui-grow" onClick={onClose}>
          {translate('查看结果')}
        </button>
      </div>
    </StudentUtilityPanel>
  )
}

interface ChoiceProps {
  label: string
  /** Words that are sent as they are, or values with their names. */
  options?: readonly string[]
  /**
   * The keys are the values that go into the filter, the values the words that are shown.
   */
  names?: Record<string, string>
  /**
   * The word for the empty value, which takes the condition away. Gender preference has its own,
   * because there 'any' is a value that filters and is counted.
   */
  none?: string
  value: string
  onChange(event: { target: { value: string } }): void
}

/**
 * The empty choice comes first, then options, then names. What is left in field, value and
 * onChange, goes to the select, so the parent decides what is chosen.
 */
const Choice = ({ label, options = [], names, none = '不限', ...field }: ChoiceProps) => (
  <Select label={label} {...field}>
    <option value="">{translate(none)}</option>
    {options.map((option) => (
      <option key={option} value={option}>
        {translate(option)}
      </option>
    ))}
    {Object.entries(names ?? {}).map(([value, name]) => (
      <option key={value} value={value}>
        {translate(name)}
      </option>
    ))}
  </Select>
)
