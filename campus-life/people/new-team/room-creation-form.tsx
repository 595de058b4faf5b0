/*
 * Shows the sheet in which a new team is entered, and sends it. `RoomCreationForm` holds the draft
 * outside the sheet, while `RoomSheet` exists only when open and keeps the refusal and the request
 * id. On submit the typed entries, the draft's places and its cover go through `composeRoom` and
 * then to `live.mutate`. A refusal leads back to the field or section concerned; success clears
 * the draft, closes the sheet and goes to the list of teams.
 */
import { type FormEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import type { RoomType } from '../../../contracts/rooms'
import {
  Icon,
  icons,
  type LiveWorkspace,
  NewErrorLine,
  ROOM_TYPE_LABELS,
  StudentUtilityPanel,
  translate,
  translateTemplate,
  useRequestId,
  useUiLanguage,
  useUnfinishedFields,
} from '../../core'
import { ActivityRoomFields } from './activity-room-fields'
import { CarpoolFields } from './carpool-fields'
import { composeRoom, RoomRefusal } from './compose-room'
import { useRoomDraft } from './room-draft'
import { RoomCoverField } from './room-pieces'
import { StudyFields } from './study-fields'
import './room-creation-form.css'

const types: [RoomType, label: string, icon: string][] = [
  ['carpool', '拼车', icons.car],
  ['entertainment', '娱乐', icons.clapper],
  ['study', '课程组队', icons.book],
  ['sport', '运动', icons.dumbbell],
]

interface Props {
  live: LiveWorkspace
  /** Closed it draws nothing, and keeps cover, type and places for the next time. */
  open: boolean
  onClose(): void
}

export function RoomCreationForm({ live, open, onClose }: Props) {
  useUiLanguage()
  const draft = useRoomDraft()
  // Closing unmounts the sheet and drops its refusal, but not the draft, whose hook runs above
  // this condition.
  return open && <RoomSheet live={live} draft={draft} onClose={onClose} />
}

interface SheetProps {
  live: LiveWorkspace
  draft: ReturnType<typeof useRoomDraft>
  onClose(): void
}

function RoomSheet({ live, draft, onClose }: SheetProps) {
  const navigate = useNavigate()
  const requestId = useRequestId()
  const [refusal, setRefusal] = useState<RoomRefusal>()
  const { type, places } = draft
  // Kept apart by type because the types share field names with different contents: `time` is a
  // date for a ride and free words for a course.
  const fields = useUnfinishedFields(`room ${type}`)
  const meets = type === 'entertainment' || type === 'sport'
  // The same condition on places that `composeEntertainment` and `composeSport` check, so the
  // submit button stays disabled until scope and meeting text are both there.
  const lacksPlace = meets && !(places.scope && places.meeting.text.trim())
  // Shown at the time field; the general error line is left empty meanwhile, so that the message
  // doesn't appear twice.
  const timeError = refusal?.where === 'time' ? refusal.message : undefined

  const turnTo = (next: RoomType) => {
    // `setType` also clears the places, so pressing the type that is already chosen must not call
    // it.
    if (next !== type) draft.setType(next)
    setRefusal(undefined)
  }

  async function publish(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    // Read before the first `await`, since `currentTarget` no longer holds the form once the event
    // has been dispatched.
    const form = event.currentTarget
    setRefusal(undefined)
    try {
      const input = composeRoom(type, new FormData(form), places, draft.cover)
      // On a falsy answer the sheet stays open with its entries, and as the refusal was cleared
      // above, the error line falls back to `live.error`.
      if (!(await live.mutate('room.create', input, requestId.of(input)))) return
    } catch (error) {
      if (!(error instanceof RoomRefusal)) throw error
      setRefusal(error)
      // The field concerned lies in the disclosure and would stay out of sight if that were
      // closed. React doesn't control its `open`, so the attribute is set on the element.
      if (error.where === 'options') form.querySelector('details.room-options')!.setAttribute('open', '')
      if (error.where === 'time') form.querySelector<HTMLInputElement>('[name=time]')!.focus()
      return
    }
    // Reached only after success: a failed attempt returns earlier and leaves both the id and the
    // draft as they were.
    requestId.renew()
    draft.reset()
    if (!form.isConnected) return // somebody went on meanwhile, and stays there
    onClose()
    navigate('/v2/partners/teams')
  }

  /** A field that the browser refuses may lie in a closed section. */
  const openAround = ({ target }: FormEvent) => {
    // A field in a closed `details` can't take focus, so the browser couldn't show its message
    // there. The form listens in the capture phase because `invalid` doesn't bubble.
    const closed = (target as HTMLElement).closest('details:not([open])')
    closed?.setAttribute('open', '')
  }

  return (
    <StudentUtilityPanel title="发起组队" onClose={onClose}>
      <form ref={fields} className="room-form" onSubmit={publish} onInvalidCapture={openAround}>
        <div className="ui-sheet-body">
          <NewErrorLine key={type} live={live} text={timeError ? '' : (refusal?.message ?? live.error)} />
          <fieldset className="room-types" aria-label={translate('队伍类型')}>
            {types.map(([one, label, icon]) => (
              <button key={one} type="button" aria-pressed={one === type} onClick={() => turnTo(one)}>
                <Icon of={icon} />
                <span>{translate(label)}</span>
              </button>
            ))}
          </fieldset>
          <RoomCoverField value={draft.cover} onChange={draft.setCover} disabled={live.busy} />
          <div key={type}>
            {type === 'carpool' && <CarpoolFields draft={draft} timeError={timeError} />}
            {type === 'study' && <StudyFields draft={draft} />}
            {(type === 'entertainment' || type === 'sport') && (
              <ActivityRoomFields type={type} draft={draft} timeError={timeError} />
            )}
          </div>
        </div>
        <div className="ui-sheet-foot">
          <button type="button" className="ui-btn" onClick={onClose}>
            {translate('取消')}
          </button>
          <button type="submit" className="ui-btn is-primary ui-grow" disabled={live.busy || lacksPlace}>
            {translateTemplate`发布${translate(ROOM_TYPE_LABELS[type])}队伍`}
          </button>
        </div>
      </form>
    </StudentUtilityPanel>
  )
}
