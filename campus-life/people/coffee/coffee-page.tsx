/*
 * Chooses by the address between three views: the student's bookings, one teacher's page, or the
 * directory of teachers. `CoffeePage` reads the workspace once and passes the records down;
 * opening, closing and picking a slot all go through `turnTo`, after which the view follows from
 * the query. The topic and the search are held here, above the views, so they outlast a change
 * between them. Teachers carry their place in the full list along, which keeps a substitute
 * picture the same in the directory and on the teacher's page.
 */
import { type ReactNode, useState } from 'react'
import { useSearchParams } from 'react-router'
import {
  CAMPUS_SERVICES_PHOTO,
  EmptyState,
  ErrorLine,
  EVENING_CAMPUS_PHOTO,
  HOME_BACKGROUND_PHOTO,
  Icon,
  icons,
  type LiveWorkspace,
  LoadingText,
  NIGHT_WALKWAY_PHOTO,
  SearchBox,
  startSharedTransition,
  translate,
  translateTemplate,
  useUiLanguage,
  useUnfinished,
  useWorkspace,
} from '../../core'
import { useAddress } from '../use-address'
import { CoffeeBookings } from './coffee-bookings'
import { type Coffee, type CoffeeTeacher, FACULTY_PILLS, pillOf, readCoffee } from './coffee-records'
import { CoffeeTeacherPage } from './coffee-teacher-page'
import './coffee.css'

/** Half an hour with a teacher. */
export function CoffeePage() {
  useUiLanguage()
  const live = useWorkspace()
  const coffee = readCoffee(live.data)
  const [query] = useSearchParams()
  // Held above the teacher page, which is remounted for each teacher, so a topic already written
  // is still there when another teacher is opened.
  const [topic, setTopic] = useUnfinished('coffee topic', '')
  // The directory is unmounted while a teacher is open, and state kept inside it would be lost on
  // the way back.
  const [search, setSearch] = useState({ words: '', pill: FACULTY_PILLS[0]! })
  const turnTo = useAddress()
  // Stands after all hooks, so their order is the same in each view.
  if (query.get('view') === 'bookings') return <CoffeeBookings live={live} coffee={coffee} />

  // No match gives -1, and reading the list at -1 gives undefined. A missing or unknown id, or
  // data that hasn't arrived, therefore ends in the directory instead of an error.
  const index = coffee.teachers.findIndex(({ id }) => id === query.get('teacher'))
  const teacher = coffee.teachers[index]
  if (teacher) {
    // The key gives each teacher a fresh page, so state inside it can't pass from one teacher to
    // the next.
    return (
      <CoffeeTeacherPage
        key={teacher.id}
        live={live}
        coffee={coffee}
        teacher={teacher}
        picture={<TeacherPicture teacher={teacher} index={index} />}
        slotId={query.get('slot')}
        topic={topic}
        onTopic={setTopic}
        onSlot={(slot) => turnTo({ slot })}
        onBack={() =>
          startSharedTransition(`coffee:${teacher.id}`, () => turnTo({ teacher: '', slot: '' }), {
            reverse: true,
          })
        }
      />
    )
  }
  // Opening names the slot as well as the teacher, so a slot chosen earlier isn't carried over.
  // The transition key must equal the `data-shared-media` of the card.
  return (
    <Directory
      live={live}
      coffee={coffee}
      search={search}
      onSearch={setSearch}
      onOpen={({ id }) => startSharedTransition(`coffee:${id}`, () => turnTo({ teacher: id, slot: '' }))}
    />
  )
}

/**
 * The index wraps round these four: the teacher at index 5 gets the picture at 5 % 4 = 1. Adding
 * or reordering pictures changes who gets which.
 */
const scenes = [CAMPUS_SERVICES_PHOTO, HOME_BACKGROUND_PHOTO, EVENING_CAMPUS_PHOTO, NIGHT_WALKWAY_PHOTO]

/** Those without a portrait get a view of the campus. */
const TeacherPicture = ({ teacher: { avatar, name }, index }: { teacher: CoffeeTeacher; index: number }) => (
  <img
    src={avatar || scenes[index % scenes.length]}
    alt={avatar ? `${name}${translate('头像')}` : translate('校园场景')}
    loading="lazy"
  />
)

interface DirectoryProps {
  live: LiveWorkspace
  coffee: Coffee
  /** Stays while a teacher is looked at. */
  search: { words: string; pill: string }
  /**
   * Takes the whole search, so callers spread the old one first; otherwise changing the words
   * would lose the chosen pill.
   */
  onSearch(search: { words: string; pill: string }): void
  onOpen(teacher: CoffeeTeacher): void
}

function Directory({ live, coffee: { teachers }, search, onSearch, onOpen }: DirectoryProps) {
  const { words, pill } = search
  const wanted = words.trim().toLocaleLowerCase()
  // The index is taken before filtering. If a search leaves just the teacher at index 5, the card
  // still uses 5 and not 0, the same number `CoffeePage` finds for the teacher's page. The first
  // pill lets any faculty through; the words must match in addition to the pill.
  const shown = teachers
    .map((teacher, index) => ({ teacher, index }))
    .filter(
      ({ teacher: { name, department, topics } }) =>
        (pill === FACULTY_PILLS[0] || pill === pillOf(department)) &&
        [name, department, ...topics].join(' ').toLocaleLowerCase().includes(wanted),
    )
  // The loading text needs data and error both to be absent, and the empty message needs data to
  // be present, so an unfinished load is never reported as no match.
  return (
    <section className="ui-page is-wide coffee-page">
      <ErrorLine text={live.error} />
      <div className="coffee-tools">
        <SearchBox
          text={words}
          value={words}
          aria-label={translate('搜索老师、学院或研究方向')}
          placeholder={translate('搜索老师、学院或研究方向')}
          clearLabel={translate('清除搜索')}
          onChange={({ target }) => onSearch({ ...search, words: target.value })}
          onClear={() => onSearch({ ...search, words: '' })}
        />
        <span className="coffee-total">{translateTemplate`${shown.length} 位老师`}</span>
      </div>
      <fieldset className="ui-chips coffee-pills" aria-label={translate('学院')}>
        {FACULTY_PILLS.map((one) => (
          <button
            key={one}
            type="button"
            className="ui-chip"
            aria-pressed={one === pill}
            onClick={() => onSearch({ ...search, pill: one })}
          >
            {one}
          </button>
        ))}
      </fieldset>
      {!live.data && !live.error && (
        <p role="status">
          <LoadingText value={translate('正在读取老师与时段…')} />
        </p>
      )}
      <div className="coffee-list">
        {shown.map(({ teacher, index }) => (
          <TeacherCard
            key={teacher.id}
            teacher={teacher}
            picture={<TeacherPicture teacher={teacher} index={index} />}
            onOpen={() => onOpen(teacher)}
          />
        ))}
      </div>
      {live.data && !shown.length && (
        <EmptyState icon={icons.coffee} title="没有匹配的老师" description="换个学院或搜索词试试。" />
      )}
    </section>
  )
}

interface CardProps {
  teacher: CoffeeTeacher
  /**
   * Handed in ready-made, since the card doesn't know the teacher's index from which a substitute
   * picture is chosen.
   */
  picture: ReactNode
  onOpen(): void
}

/**
 * Shows at most two topics, while the search covers all of them, so a card can match on a topic it
 * doesn't display. A teacher without a department gets the pill's name in its place.
 */
const TeacherCard = ({ teacher: { id, name, department, topics }, picture, onOpen }: CardProps) => (
  <button
    type="button"
    className="coffee-card"
    aria-label={translateTemplate`查看${name}的详细信息`}
    onClick={onOpen}
  >
    <span className="coffee-picture" data-shared-media={`coffee:${id}`}>
      {picture}
    </span>
    <span className="ui-grow">
      <b>{name}</b>
      <small>{department || pillOf(department)}</small>
      {topics.length > 0 && <small>{topics.slice(0, 2).join(' · ')}</small>}
    </span>
    <span className="coffee-see">{translate('查看详情')}</span>
    <Icon of={icons.next} size={16} />
  </button>
)
