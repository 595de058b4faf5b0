/*
 * Shows one teacher's page: head, research, achievements, remaining sections and contact. A
 * skeleton stands in until the profile arrives; then Profile mounts and moves the focus to the
 * name. Sections are sorted by title into achievements and the rest, and each is drawn as a fold.
 * The jump links rely on the ids of the achievements and contact sections. Saving is the parent's
 * business: the page shows the flag and calls back.
 */
import { type MouseEvent, useEffect, useRef, useState } from 'react'
import { Icon, icons, OutwardLink, translate, useDevicePreferences, useUiLanguage } from '../../core'
import { FacultyPortrait, FacultyTags } from './faculty-portrait'
import { facultyRoleClass, isAchievementSection, ROLE_LABELS, snapshotDate, titleLine } from './rules'
import type { FacultyPortraits, FacultyProfile } from './snapshot'

interface Props {
  profile: FacultyProfile | undefined
  portraits: FacultyPortraits
  isSaved: boolean
  onSave(): void
}

export function FacultyProfileView({ profile, ...props }: Props) {
  useUiLanguage()
  // Profile mounts only once there is data, so its effect that runs on mounting finds the heading
  // in place.
  return profile ? <Profile profile={profile} {...props} /> : <Skeleton />
}

const Skeleton = () => (
  <div className="campus-page faculty" role="status" aria-label={translate('正在读取师资目录…')}>
    <div className="faculty-head">
      <i className="ui-skel faculty-portrait" />
      <div className="faculty-lines">
        <i className="ui-skel" style={{ width: '50%', minHeight: 28 }} />
        <i className="ui-skel" style={{ width: '70%' }} />
        <i className="ui-skel" style={{ width: '40%' }} />
      </div>
    </div>
    <div className="faculty-lines">
      <i className="ui-skel" />
      <i className="ui-skel" />
      <i className="ui-skel" style={{ width: '60%' }} />
    </div>
  </div>
)

function Profile({ profile, portraits, isSaved, onSave }: Props & { profile: FacultyProfile }) {
  const { name, nameEn, research, education, source, retrievedAt, sections } = profile
  // The same test is used twice, once negated, so a section lands in exactly one of the two lists
  // and keeps its order there.
  const achievements = sections.filter(({ title }) => isAchievementSection(title))
  const others = sections.filter(({ title }) => !isAchievementSection(title))
  // The heading is no natural focus target; its tabIndex of -1 allows focus from code without
  // adding a stop for the Tab key.
  const heading = useRef<HTMLHeadingElement>(null)

  // Moving the focus to the name tells screen reader users that the page has changed. The empty
  // dependencies make it happen on mounting, and the directory's key by id mounts the view anew
  // for another teacher.
  useEffect(() => {
    // Waits for the next frame, and preventScroll leaves the scroll position alone. Cancelling
    // covers a page that is left before that frame.
    const frame = requestAnimationFrame(() => heading.current?.focus({ preventScroll: true }))
    return () => cancelAnimationFrame(frame)
  }, [])

  return (
    <article className="campus-page is-reading faculty">
      <header>
        <div className="faculty-head">
          <FacultyPortrait person={profile} portraits={portraits} priority />
          <div>
            <h2 ref={heading} tabIndex={-1}>
              {name}
            </h2>
            {nameEn !== name && <p lang="en">{nameEn}</p>}
            <p className="title bits">
              {titleLine(profile).map((part) => (
                <span key={part}>{part}</span>
              ))}
            </p>
            <p className="role">{translate(ROLE_LABELS[facultyRoleClass(profile)])}</p>
          </div>
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate(isSaved ? '取消收藏导师' : '收藏导师')}
            aria-pressed={isSaved}
            onClick={onSave}
          >
            <Icon of={icons.bookmark} filled={isSaved} />
          </button>
        </div>
        <FacultyTags person={profile} />
        <p className="campus-source">
          <OutwardLink className="ui-way" to={source}>
            {translate('学校官方公开资料')}
            <Icon of={icons.external} />
          </OutwardLink>
          {'　'}
          {translate('采集于')} {snapshotDate(retrievedAt)}
        </p>
      </header>
      {research && (
        <section>
          <h3 className="ui-head">{translate('研究方向')}</h3>
          <p className="ui-read">{research}</p>
        </section>
      )}
      <section id="faculty-achievements">
        <h3 className="ui-head">{translate('学术成果')}</h3>
        {achievements.map((section, index) => (
          <Section key={index} {...section} />
        ))}
        {achievements.length === 0 && (
          <p className="ui-soft">{translate('当前公开快照未收录成果明细，可前往官方主页查看。')}</p>
        )}
        <OutwardLink className="ui-way" to={source}>
          {translate('查看官方研究成果')}
          <Icon of={icons.external} />
        </OutwardLink>
      </section>
      {(education || others.length > 0) && (
        <section>
          {education && (
            <Section title={translate('教育背景')} items={education.split('\n').map((text) => ({ text }))} />
          )}
          {others.map((section, index) => (
            <Section key={index} {...section} open={index === 0} hasMark />
          ))}
        </section>
      )}
      <div className="faculty-side">
        <Contact profile={profile} />
        <nav className="faculty-jump" data-corner="" aria-label={translate('页内导航')}>
          <div className="ui-glass">
            <Jump to="faculty-achievements" label="查看研究成果" />
            <Jump to="faculty-contact" label="官方联系方式" />
          </div>
        </nav>
      </div>
      <p className="campus-foot">
        {translate('资料来自学校公开页面，以官方最新信息为准。')}
        {isSaved && ` ${translate('收藏仅保留在本次浏览中。')}`}
      </p>
    </article>
  )
}

/**
 * A fold for one section. English content gets its lang attribute so that it is read out and
 * hyphenated as English; for anything else the attribute is left off and the surrounding language
 * holds. Keys are positions because texts may repeat.
 */
const Section = ({
  title,
  language,
  items,
  open,
  hasMark,
}: {
  title: string
  language?: 'cn' | 'en'
  items: { text: string }[]
  /**
   * Of the remaining sections the first starts open; achievements and education start closed.
   */
  open?: boolean
  /**
   * Shows the English mark in the summary. Achievements are drawn without it, even when their
   * language is English.
   */
  hasMark?: boolean
}) => (
  <details className="ui-more" open={open}>
    <summary>
      {title} {hasMark && language === 'en' && <small>English</small>}
    </summary>
    <div lang={language === 'en' ? 'en' : undefined}>
      {items.map(({ text }, index) => (
        <p key={index}>{text}</p>
      ))}
    </div>
  </details>
)

/** A letter to begin with; the brackets are for the student to fill in. */
function draftTo({ name, email }: FacultyProfile) {
  // stays Chinese: the letter goes to the teacher
  const letter = `${name}老师，您好！

我是［姓名、年级与专业］。
我对您在［具体研究方向］的工作很感兴趣，已阅读［论文或项目］。
我希望请教［具体问题］，并了解是否方便进一步交流。

感谢您的时间！
［姓名］`
  const subject = '学术交流咨询' // stays Chinese: as above
  // Both texts must be encoded: a raw line break or & would break the address or end the body
  // early. encodeURIComponent turns a line break into %0A and a space into %20, whereas form
  // encoding would write + for the space, which mail programs may show as it is.
  return `mailto:${email}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(letter)}`
}

/**
 * Rows appear only for the details that exist; with none of the three, a hint points to the
 * official page. The preparation guide hangs on the email alone, since its draft needs an address,
 * so a teacher with just an office gets no button.
 */
function Contact({ profile }: { profile: FacultyProfile }) {
  const { email, office, telephone } = profile
  const [isPreparing, setPreparing] = useState(false)
  return (
    <section id="faculty-contact">
      <h3 className="ui-head">{translate('官方联系方式')}</h3>
      {email || office || telephone ? (
        <dl className="faculty-contact">
          {email && (
            <div>
              <dt>{translate('邮箱')}</dt>
              <dd>
                <a href={`mailto:${email}`}>{email}</a>
              </dd>
            </div>
          )}
          {office && (
            <div>
              <dt>{translate('办公室')}</dt>
              <dd>{office}</dd>
            </div>
          )}
          {telephone && (
            <div>
              <dt>{translate('办公电话')}</dt>
              <dd className="ui-num">{telephone}</dd>
            </div>
          )}
        </dl>
      ) : (
        <p className="ui-soft">{translate('请通过官方主页查看公开联系方式。')}</p>
      )}
      {email && (
        <button
          type="button"
          className="ui-way"
          aria-expanded={isPreparing}
          onClick={() => setPreparing(!isPreparing)}
        >
          {translate('联系前准备')}
          <Icon of={isPreparing ? icons.up : icons.down} />
        </button>
      )}
      {email && isPreparing && (
        <div className="faculty-guide">
          <p>
            {translate(
              '先介绍自己，说明感兴趣的研究方向、具体问题与期望的交流方式。发送前请核对教师主页及邮箱。',
            )}
          </p>
          <a className="ui-way" href={draftTo(profile)}>
            {translate('在邮箱中编辑草稿')}
            <Icon of={icons.next} />
          </a>
        </div>
      )}
    </section>
  )
}

/** Moves a long page to one of its parts, without a step in the history. */
function Jump({ to, label }: { to: string; label: string }) {
  // Smooth scrolling is motion too, so the reader's preference turns it into an instant move.
  const { reducedMotion } = useDevicePreferences()
  function jump(event: MouseEvent) {
    // Without this the browser would follow the fragment and add it to the address. The href stays
    // so that the link can be reached by keyboard.
    event.preventDefault()
    // If no element has the id, nothing happens. The names passed as to have to match the section
    // ids in Profile and Contact.
    document.getElementById(to)?.scrollIntoView({ behavior: reducedMotion ? 'instant' : 'smooth' })
  }
  return (
    <a href={`#${to}`} onClick={jump}>
      {translate(label)}
    </a>
  )
}
