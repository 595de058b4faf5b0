/*
 * Renders the fields for creating an entertainment or sport room, with the rarely needed ones
 * folded away under a disclosure. Ordinary inputs carry a name and no controlled value, so their
 * contents belong to the surrounding form. The meeting place is different: it is read from the
 * draft and written back to it.
 */
import { ACTIVITY_TYPES, SPORT_TYPES } from '../../../contracts/rooms'
import { Field, Select, TextArea, translate } from '../../core'
import { ScopedLocationField } from '../places/scoped-location-field'
import type { RoomDraft } from './room-draft'
import { CreateOptionsDisclosure, WordSelect } from './room-pieces'

interface Props {
  type: 'entertainment' | 'sport'
  /**
   * Only the meeting place passes through it here: typed text, a chosen place and the scope each
   * have their own setter.
   */
  draft: RoomDraft
  /**
   * Worked out by the caller and shown at the time field; nothing is checked here.
   */
  timeError?: string
}

/** Going out together, or doing sport together. */
export function ActivityRoomFields({ type, draft, timeError }: Props) {
  // Decides the wording and which fields appear. An entertainment room must have a title and shows
  // it at the top, while for sport the kind of sport is required and the title moves to the
  // options.
  const isSport = type === 'sport'
  return (
    <>
      <div className="room-fields">
        {!isSport && (
          <Field
            label="活动名称"
            name="title"
            required
            maxLength={80}
            placeholder="例如：周末一起看场电影"
            className="is-wide"
          />
        )}
        {isSport ? (
          <WordSelect label="运动种类" name="sportType" required options={SPORT_TYPES} />
        ) : (
          <WordSelect label="活动类型" name="eventType" options={ACTIVITY_TYPES} />
        )}
        <Field label="人数" name="capacity" type="number" min={2} max={30} defaultValue={4} />
        <Field
          label={isSport ? '约定时间' : '活动时间'}
          name="time"
          type="datetime-local"
          required
          error={timeError}
          className="is-wide"
        />
      </div>
      <ScopedLocationField
        compact
        required
        label={isSport ? '运动地点' : '活动地点'}
        placeholder="搜索校外地点或写明集合点"
        value={draft.places.meeting.text}
        onChange={(text) => draft.setText('meeting', text)}
        onSelect={(place) => draft.setPlace('meeting', place)}
        onScopeChange={draft.setScope}
      />
      {isSport ? <SportOptions /> : <EntertainmentOptions />}
    </>
  )
}

/**
 * Optional extras for going out. The names tag and body are what the form hands on, so they must
 * stay in line with whatever reads it.
 */
const EntertainmentOptions = () => (
  <CreateOptionsDisclosure hint="标签与补充说明">
    <Field
      label="标签"
      name="tag"
      maxLength={120}
      placeholder="例如：轻松、第一次也欢迎"
      className="is-wide"
    />
    <TextArea
      label="补充说明"
      name="body"
      rows={3}
      maxLength={500}
      placeholder="门票、费用或需要准备什么"
      className="is-wide"
    />
  </CreateOptionsDisclosure>
)

/**
 * Uses the name title again, as the required field above does. The two aren't rendered together,
 * so the form holds one title at a time. The cost description can be filled in whatever is chosen
 * for extra cost, since neither field depends on the other here.
 */
const SportOptions = () => (
  <CreateOptionsDisclosure hint="活动名称、费用与成员偏好">
    <Field
      label="活动名称"
      name="title"
      maxLength={80}
      placeholder="例如：周末羽毛球搭子"
      className="is-wide"
    />
    <Select label="是否有额外支出" name="extraCost">
      <option value="no">{translate('没有')}</option>
      <option value="yes">{translate('有')}</option>
    </Select>
    <Select label="性别偏好" name="genderPreference">
      <option value="any">{translate('不限')}</option>
      <option value="male">{translate('男优先')}</option>
      <option value="female">{translate('女优先')}</option>
    </Select>
    <Field
      label="额外支出说明"
      name="costDescription"
      maxLength={120}
      placeholder="若有，请填写项目和预计金额或范围"
      className="is-wide"
    />
    <TextArea
      label="补充说明"
      name="body"
      rows={3}
      maxLength={500}
      placeholder="适合水平、装备或集合方式"
      className="is-wide"
    />
    <p className="ui-small ui-soft is-wide">{translate('性别偏好只供参考，不影响任何学生申请。')}</p>
  </CreateOptionsDisclosure>
)
