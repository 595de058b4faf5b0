/*
 * Collects the details of a new campus activity in a modal form and sends them as one
 * `activity.create` mutation. Most inputs are uncontrolled and are read from the form on submit,
 * while the building comes from the parent and is picked in a nested map dialog. The meeting point
 * can be typed only once a building is chosen, and the two are joined into one location string.
 * After a successful mutation the parent's building is cleared and the dialog closes.
 */
import { type FormEvent, useState } from 'react'
import { CampusBuildingPicker } from '../../campus'
import {
  Field,
  Icon,
  icons,
  type LiveWorkspace,
  NewErrorLine,
  TextArea,
  TrappedModal,
  translate,
  useRequestId,
  useUiLanguage,
  useUnfinishedFields,
} from '../../core'
import { isClubMember } from './use-discover'

interface Props {
  live: LiveWorkspace
  /** Outlives the dialog until an activity has been made there. */
  building?: string
  /**
   * Called with a name when a building is picked, and with no argument to forget it once the
   * activity exists.
   */
  onBuilding(name?: string): void
  onClose(): void
}

export function CreateActivityDialog({ live, building, onBuilding, onClose }: Props) {
  useUiLanguage()
  const [picking, setPicking] = useState(false)
  const [refusal, setRefusal] = useState('')
  const requestId = useRequestId()
  const fields = useUnfinishedFields('activity')

  async function create(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    const entry = new FormData(event.currentTarget)
    const text = (name: string) => String(entry.get(name) ?? '')
    // Building "T3" and meeting " 大门口 " give "T3 · 大门口"; a blank meeting point drops out and
    // leaves "T3" without a dangling separator.
    const location = [building, text('meeting').trim()].filter(Boolean).join(' · ')
    // stays Chinese: as the backend's refusals
    setRefusal(location ? '' : '请先从地图选择活动楼栋')
    if (!location) return
    // A datetime-local value carries no zone, so it is read as the browser's local time and sent
    // as UTC: 18:00 at UTC+8 becomes 10:00Z. An empty value would make toISOString throw, hence
    // the required field.
    const input = {
      title: text('title'),
      description: text('description'),
      startAt: new Date(text('startAt')).toISOString(),
      location,
      capacity: Number(text('capacity')),
    }
    // On failure the dialog stays open with everything typed and the request id is not renewed.
    // Renewing, clearing the building and closing belong to success alone.
    if (!(await live.mutate('activity.create', input, requestId.of(input)))) return
    requestId.renew()
    onBuilding()
    onClose()
  }

  return (
    <TrappedModal title="发起校园活动" onClose={onClose}>
      <form ref={fields} onSubmit={create}>
        <div className="ui-sheet-body ui-stack">
          <Field label="活动名称" name="title" required maxLength={80} placeholder="例如：周末摄影漫步" />
          <TextArea label="活动介绍" name="description" required rows={3} placeholder="告诉大家会发生什么" />
          <div className="discover-pair">
            <Field label="开始时间" name="startAt" type="datetime-local" required />
            <Field label="人数上限" name="capacity" type="number" min={1} defaultValue={20} />
          </div>
          <div className="ui-field">
            <span>{translate('活动地点')}</span>
            <button
              type="button"
              className="ui-btn"
              aria-pressed={building !== undefined}
              onClick={() => setPicking(true)}
            >
              <Icon of={icons.pin} size={18} />
              {building ?? translate('打开 3D 地图选择楼栋')}
            </button>
          </div>
          {building !== undefined && (
            <Field
              label="详细集合点（可选）"
              name="meeting"
              maxLength={80}
              placeholder="例如：二层 202 室或大门口"
            />
          )}
          <p className="ui-small ui-soft">{translate('仅已认证的学生社团成员可以发起活动。')}</p>
          <NewErrorLine live={live} text={refusal || live.error} />
        </div>
        <div className="ui-sheet-foot">
          <button type="button" className="ui-btn" onClick={onClose}>
            {translate('取消')}
          </button>
          <button
            type="submit"
            className="ui-btn is-primary"
            disabled={live.busy || !isClubMember(live.data) || building === undefined}
          >
            {translate('发布活动')}
          </button>
        </div>
      </form>
      {picking && (
        <CampusBuildingPicker
          onPick={({ name }) => {
            onBuilding(name)
            setPicking(false)
          }}
          onClose={() => setPicking(false)}
        />
      )}
    </TrappedModal>
  )
}
