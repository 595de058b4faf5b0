/*
 * Draws the inputs for a shared ride: two required places, a start time, a head count and a
 * disclosure with optional wishes. The places are controlled by the draft, while the other inputs
 * are uncontrolled and reach `composeRoom` through their `name` in the form's data. The places
 * carry names too, but the composer reads them from the draft, where a chosen map point is kept
 * with its text.
 */
import { Field, TextArea, translate } from '../../core'
import { ScopedLocationField } from '../places/scoped-location-field'
import type { RoomDraft } from './room-draft'
import { CreateOptionsDisclosure, WordSelect } from './room-pieces'

/**
 * Each first word is a key of `RoomPlaces` and goes to `setText` and `setPlace`; `as const` keeps
 * the literal types which those calls need.
 */
const ends = [
  ['from', '出发地'],
  ['destination', '目的地'],
] as const

/**
 * `timeError` is set when the start has already passed, and is then shown at the time field in
 * place of the form's general error line.
 */
export const CarpoolFields = ({ draft, timeError }: { draft: RoomDraft; timeError?: string }) => (
  <>
    <fieldset className="room-ends" aria-label={translate('行程地点')}>
      {ends.map(([end, label]) => (
        <ScopedLocationField
          key={end}
          compact
          required
          label={label}
          name={end}
          placeholder="例如：vu站"
          value={draft.places[end].text}
          onChange={(text) => draft.setText(end, text)}
          onSelect={(place) => draft.setPlace(end, place)}
        />
      ))}
    </fieldset>
    <div className="room-fields">
      <Field
        label="出发时间"
        name="time"
        type="datetime-local"
        required
        error={timeError}
        className="is-wide"
      />
      <Field label="总人数" name="capacity" type="number" min={2} max={8} defaultValue={4} />
    </div>
    <CreateOptionsDisclosure hint="车型、费用与同行偏好">
      <WordSelect label="车型" name="vehicle" options={['不限', '网约车', '出租车', '自驾']} />
      <Field label="预计人均费用" name="cost" type="number" min={0} step="any" placeholder="元，可留空" />
      <WordSelect label="同行偏好" name="preference" options={['不限', '安静出行', '可交流']} />
      <TextArea
        label="补充说明"
        name="body"
        rows={3}
        maxLength={500}
        placeholder="行李、途经点或集合方式"
        className="is-wide"
      />
    </CreateOptionsDisclosure>
  </>
)
