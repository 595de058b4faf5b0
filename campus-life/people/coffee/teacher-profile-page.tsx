/*
 * Shows the teacher's own profile, lets them edit it, and previews what students would see. The
 * workspace is the one source: readTeacherCoffee derives profile and slots from it on each render,
 * and the page works out name, bio and topics once for itself and the preview. A single open state
 * picks the dialog, so editing and previewing can't overlap. Saving goes through live.mutate; on
 * success the page sets its message and closes the dialog, keeping no copy of the saved fields.
 */
import { type FormEvent, useState } from 'react'
import {
  Avatar,
  CAMPUS_LAKE_PHOTO,
  Field,
  Icon,
  icons,
  type LiveWorkspace,
  Modal,
  NewErrorLine,
  OutcomeLine,
  TextArea,
  teacherWorkspaceStore,
  translate,
  useNow,
  useOutcome,
  useUiLanguage,
  useUnfinishedFields,
  useWorkspace,
} from '../../core'
import { spanLabel } from './calendar'
import { TeacherHeading, TeacherLoadState } from './teacher-pieces'
import { readTeacherCoffee, type TeacherCoffee } from './teacher-records'
import './teacher.css'

/**
 * Reused in turn when there are more topics than icons: the fifth topic has index 4, and 4 % 4 = 0
 * gives the chat icon again. The modulo is what makes the non-null assertion at the lookup hold.
 */
const topicIcons = [icons.chat, icons.book, icons.compass, icons.leaf]

/** What students see of a teacher, and the way to change it. */
export function TeacherProfilePage() {
  useUiLanguage()
  const live = useWorkspace(0, teacherWorkspaceStore)
  const [open, setOpen] = useState<'edit' | 'preview'>()
  const [message, setMessage] = useOutcome(live.busy)
  // The hooks all stand above this return, so their order is the same with and without data. Past
  // this point the load state can only show an error, since data exists.
  if (!live.data) {
    return (
      <div className="teacher-page">
        <TeacherLoadState live={live} label="正在读取本人资料…" />
      </div>
    )
  }
  const { account, people } = live.data
  const coffee = readTeacherCoffee(live.data)
  // `||` rather than `??`, so an empty nickname also falls back to the account name.
  const name = coffee.profile?.nickname || account.name || ''
  const bio = coffee.profile?.bio ?? ''
  // Topics are stored as one string and split on Chinese or Western commas and semicolons, the
  // enumeration comma, or a line break. "电影、 旅行,;读书" gives 电影, 旅行 and 读书: the space is trimmed and
  // the empty piece between the two marks is dropped.
  const topics = (coffee.profile?.topics ?? '')
    .split(/[、,，;；\n]/)
    .map((topic) => topic.trim())
    .filter(Boolean)
  // Looked up in the people list by account id; undefined when the list is missing or doesn't hold
  // the account.
  const avatar = people?.find(({ id }) => id === account.id)?.avatar
  // The preview gets the bare values. The placeholders for an empty organization or bio are added
  // only in the page's own markup, as prompts to the teacher.
  const shown = { name, bio, topics, avatar, id: account.id, organization: account.organization ?? '' }

  return (
    <div className="teacher-page">
      <TeacherLoadState live={live} label="正在读取本人资料…" />
      <img className="teacher-cover" src={CAMPUS_LAKE_PHOTO.url} alt={translate('校园风景')} />
      <header className="teacher-who">
        <Avatar name={name} avatar={avatar} personId={account.id} className="is-l" />
        <div className="ui-grow">
          <TeacherHeading>
            {name}
            <span title={translate('已授权教师')}>
              <Icon of={icons.check} size={18} />
            </span>
          </TeacherHeading>
          <p>
            {account.organization || translate('所属学院暂未填写')} · {translate('教师')}
          </p>
          <Topics topics={topics.slice(0, 8)} />
        </div>
        <button type="button" className="ui-btn" onClick={() => setOpen('edit')}>
          {translate('编辑资料')}
        </button>
      </header>
      <section className="ui-section">
        <h2 className="ui-head">{translate('个人介绍')}</h2>
        <p className="ui-read">{bio || translate('填写个人介绍，让同学更了解你。')}</p>
      </section>
      <section className="ui-section">
        <h2 className="ui-head">{translate('适合交流的话题')}</h2>
        <ul className="teacher-topics">
          {topics.map((topic, index) => (
            <li key={topic} className="ui-card">
              <Icon of={topicIcons[index % topicIcons.length]!} size={20} />
              {topic}
            </li>
          ))}
        </ul>
        {!topics.length && <p>{translate('编辑资料，添加你愿意与同学交流的话题。')}</p>}
      </section>
      <button type="button" className="ui-btn" onClick={() => setOpen('preview')}>
        {translate('预览学生视角')}
      </button>
      <OutcomeLine tone="good" text={message} />
      {open === 'edit' && (
        <EditDialog
          live={live}
          coffee={coffee}
          name={name}
          onClose={() => setOpen(undefined)}
          onSaved={() => {
            // Set on the page, because the dialog that saved is unmounted by the next call.
            setMessage('资料已保存。')
            setOpen(undefined)
          }}
        />
      )}
      {open === 'preview' && <Preview {...shown} coffee={coffee} onClose={() => setOpen(undefined)} />}
    </div>
  )
}

const Topics = ({ topics }: { topics: string[] }) => (
  <ul className="coffee-topics">
    {topics.map((topic) => (
      <li key={topic}>{topic}</li>
    ))}
  </ul>
)

interface EditProps {
  live: LiveWorkspace
  coffee: TeacherCoffee
  /**
   * The resolved display name, not the raw nickname: a teacher without one finds the account name
   * filled in, and saving stores it as the nickname.
   */
  name: string
  onClose(): void
  onSaved(): void
}

/**
 * The fields are uncontrolled: the stored profile only supplies their defaults, and the current
 * entries are read from the form on submit.
 */
function EditDialog({ live, coffee: { profile }, name, onClose, onSaved }: EditProps) {
  const fields = useUnfinishedFields('teacher profile')
  async function save(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    if (live.busy) return
    const entry = new FormData(event.currentTarget)
    // FormData.get gives null for an unknown name, and String(null) is the text "null", so each
    // name used here must match a field in the form below.
    const text = (field: string) => String(entry.get(field)).trim()
    // All four values are sent on every save, changed or not. The location is the one
    // SlotPublishForm proposes for new slots; slots already published carry their own.
    const input = {
      nickname: text('nickname'),
      bio: text('bio'),
      topics: text('topics'),
      location: text('location'),
    }
    // A falsy result skips onSaved, so the dialog stays open with the entries and the error line.
    if (await live.mutate('coffee.profile', input)) onSaved()
  }
  return (
    <Modal title="编辑资料" onClose={onClose}>
      <form ref={fields} onSubmit={save}>
        <div className="ui-sheet-body ui-stack">
          <Field label="展示名称" name="nickname" required maxLength={20} defaultValue={name} />
          <TextArea label="个人介绍" name="bio" rows={4} maxLength={1000} defaultValue={profile?.bio} />
          <Field
            label="交流主题（用顿号分隔）"
            name="topics"
            required
            maxLength={200}
            defaultValue={profile?.topics}
          />
          <Field
            label="默认交流地点"
            name="location"
            required
            maxLength={100}
            defaultValue={profile?.location}
          />
          <p className="ui-small ui-soft">{translate('已开放时段的地点以时段记录为准。')}</p>
          <NewErrorLine live={live} />
        </div>
        <div className="ui-sheet-foot">
          <button type="submit" className="ui-btn is-primary ui-grow" disabled={live.busy}>
            {translate(live.busy ? '正在保存…' : '保存资料')}
          </button>
        </div>
      </form>
    </Modal>
  )
}

interface PreviewProps {
  id: string
  name: string
  avatar?: string
  organization: string
  bio: string
  topics: string[]
  coffee: TeacherCoffee
  onClose(): void
}

function Preview({ id, name, avatar, organization, bio, topics, coffee, onClose }: PreviewProps) {
  const now = useNow()
  // Lists slots that have yet to start, in the start order readTeacherCoffee gave them. One that
  // began ten minutes ago is left out even if it runs for another hour, unlike in isOpenSlot,
  // which goes by the end.
  const open = coffee.slots.filter(({ closed, startAt }) => !closed && Date.parse(startAt) > now)
  return (
    <Modal title="学生视角预览" onClose={onClose}>
      <div className="ui-sheet-body ui-stack">
        <header className="teacher-who">
          <Avatar name={name} avatar={avatar} personId={id} />
          <div>
            <h3 className="ui-head">{name}</h3>
            <p className="ui-soft">{organization}</p>
          </div>
        </header>
        <p className="ui-read">{bio}</p>
        <Topics topics={topics} />
        <h4 className="ui-head">{translate('开放时段')}</h4>
        <ul>
          {open.map((slot) => (
            <li key={slot.id}>
              {spanLabel(slot)} · {slot.location}
            </li>
          ))}
        </ul>
      </div>
    </Modal>
  )
}
