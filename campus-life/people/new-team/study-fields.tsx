/*
 * Draws the inputs for a course team: course and goal are required, and the rest is folded into
 * the disclosure. All but the discussion place are uncontrolled and reach `composeRoom` through
 * their names. The discussion place belongs to the draft and has no `name`, so it isn't among the
 * form's entries. `StudyPlace` offers a plain field and a campus map for the same text, and keeps
 * the map point in step with it.
 */
import { Field, TextArea, translate } from '../../core'
import { ScopedLocationField } from '../places/scoped-location-field'
import type { RoomDraft } from './room-draft'
import { CreateOptionsDisclosure, WordSelect } from './room-pieces'

/**
 * `time` is free text here, unlike in a ride, so `composeStudy` passes it on as written and
 * doesn't compare it with the present.
 */
export const StudyFields = ({ draft }: { draft: RoomDraft }) => (
  <>
    <div className="room-fields">
      <Field
        label="课程名称或编号"
        name="courseCode"
        required
        maxLength={70}
        placeholder="例如：COMP1021 或计算机科学导论"
        className="is-wide"
      />
      <Field
        label="想一起完成什么"
        name="goal"
        required
        maxLength={120}
        placeholder="例如：找队友一起完成期末项目"
        className="is-wide"
      />
    </div>
    <CreateOptionsDisclosure hint="默认4人 · 时间地点待商量 · 成员要求不限">
      <Field
        label="课程名称（可选）"
        name="courseName"
        maxLength={70}
        placeholder="已填编号时，可补充课程名称"
        className="is-wide"
      />
      <Field label="队伍总人数" name="capacity" type="number" min={2} max={20} defaultValue={4} />
      <Field label="预计讨论时间" name="time" maxLength={120} placeholder="例如：每周三晚" />
      <StudyPlace draft={draft} />
      <Field label="期望绩点下限" name="gpaMin" type="number" min={0} step={0.01} placeholder="可留空" />
      <Field label="期望绩点上限" name="gpaMax" type="number" min={0} step={0.01} placeholder="可留空" />
      <WordSelect label="年级要求" name="grade" options={['不限', '大一', '大二', '大三', '大四']} />
      <Field label="专业或学院偏好" name="major" maxLength={120} placeholder="例如：计算机相关优先" />
      <Field
        label="能力或角色要求"
        name="role"
        maxLength={120}
        placeholder="例如：前端、设计、研究"
        className="is-wide"
      />
      <TextArea
        label="补充说明"
        name="body"
        rows={3}
        maxLength={500}
        placeholder="协作方式和每周节奏"
        className="is-wide"
      />
    </CreateOptionsDisclosure>
  </>
)

/**
 * May stay empty: `composeStudy` then writes its default words for the place.
 */
function StudyPlace({ draft }: { draft: RoomDraft }) {
  const { text } = draft.places.study
  return (
    <div className="is-wide room-study-place">
      <Field
        label="讨论地点（可选）"
        aria-label={translate('自定义讨论地点')}
        maxLength={120}
        placeholder="自定义地点，如图书馆二楼或线上会议"
        value={text}
        onChange={(event) => {
          // `setText` leaves the chosen map point in place, so it has to be removed as well;
          // otherwise newly typed words would be sent with the coordinates of the earlier choice.
          // Both setters build on the current places, so neither undoes the other.
          draft.setText('study', event.target.value)
          draft.setPlace('study')
        }}
      />
      <ScopedLocationField
        scope="campus"
        compact
        label="地图选点（可选）"
        value={text}
        onChange={(next) => draft.setText('study', next)}
        onSelect={(place) => draft.setPlace('study', place)}
      />
      {text && (
        <button
          type="button"
          className="ui-btn is-small"
          onClick={() => {
            // Emptying the text alone isn't enough, because `mapDetails` looks only at the map
            // point and would still put its address and coordinates into the details.
            draft.setText('study', '')
            draft.setPlace('study')
          }}
        >
          {translate('清除地点')}
        </button>
      )}
    </div>
  )
}
