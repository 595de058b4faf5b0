/*
 * Puts the settings page together for students, teachers and admins. The section in the query
 * decides what shows: a key with a title opens that section, anything else the overview. The page
 * gathers role, account, workspace data and the saving state into one view and hands it down by
 * context, so the sections take few props. Changes to account settings go through the view's
 * change, which records who asked so that errorOf can show a failure in the right place.
 */
import { useEffect, useRef, useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import { HelpCenter } from '../../campus'
import {
  accessOf,
  Banner,
  Icon,
  icons,
  isAlumniAccount,
  isBrowseOnlyRoute,
  isSchoolEmail,
  lazyComponent,
  ownEntity,
  RouteBoundary,
  translate,
  useAdminAccount,
  useLocalState,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { AboutSection } from './about'
import { AccountSection } from './account-section'
import { AppearanceSection, CampusSection, LanguageSection } from './device-sections'
import { Overview } from './overview'
import { PREFERENCE_SECTIONS, SECTION_ICONS, sectionTitle } from './sections'
import { SwitchSection } from './switches'
import { SettingsContext, type SettingsView, useSettings } from './view'
import './settings.css'

/**
 * Back leads from a section to settings, and from the overview to home; the label belongs to the
 * second step.
 */
const homes = {
  student: { settings: '/v2/settings', home: '/v2/me', label: '返回我的' },
  teacher: { settings: '/v2/teacher/settings', home: '/v2/teacher/coffee', label: '返回工作台' },
  admin: { settings: '/v2/admin/settings', home: '/v2/admin', label: '返回工作台' },
}

/** The settings of all three portals; the address says which section is open. */
export function SettingsPage({ embedded = false }: { embedded?: boolean }) {
  useUiLanguage()
  const { role } = useLocalState().state
  const [query] = useSearchParams()
  const live = useWorkspace()
  const admin = useAdminAccount()
  const [saved, setSaved] = useState(false)
  const [changed, setChanged] = useState('')
  const heading = useRef<HTMLHeadingElement>(null)

  const isStudent = role === 'student'
  const section = query.get('section')
  const title = sectionTitle(section, isStudent)
  const { data } = live
  // Admins have an account source of their own, which wins as soon as it has an id.
  const account = admin.id ? admin : data?.account
  const isAlumni = isAlumniAccount(data?.capabilities)
  const { restricted } = accessOf(data?.capabilities)
  // Decides in three places whether school sync exists: the navigation, the overview and the
  // section itself.
  const hasSchool = isStudent && !isAlumni && isSchoolEmail(account?.email ?? '')

  // Remembers the section last handled, so the first render does not pull the focus to the
  // heading.
  const opened = useRef(section)
  // On a change of section the saved note no longer applies, and the focus moves to the heading so
  // that keyboard and screen reader users start at the new content. Embedded pages have no
  // heading, hence the optional call.
  useEffect(() => {
    if (opened.current === section) return
    opened.current = section
    setSaved(false)
    heading.current?.focus()
  }, [section])

  const view: SettingsView = {
    role,
    isAlumni,
    // An unrestricted account may open everything. For a restricted one the question is put as if
    // the student address of that section were visited.
    opens: (key) => !restricted || isBrowseOnlyRoute('/v2/settings', `?section=${key}`),
    account,
    live,
    preferences: ownEntity(data, 'preferences')?.data ?? {},
    profile: ownEntity(data, 'profile')?.data ?? {},
    saved,
    setSaved,
    async change(what, send) {
      // One change at a time: while the workspace is busy nothing is sent and the caller gets
      // false.
      if (live.busy) return false
      setSaved(false)
      // Noted before sending, so that an error arriving later already has its owner.
      setChanged(what)
      return send()
    },
    // The workspace has a single error for all changes. After change('courses') fails,
    // errorOf('courses') gives the text and any other name an empty one.
    errorOf: (what) => (what === changed ? live.error : ''),
  }
  const { settings, home, label } = homes[role]
  // The navigation takes its order from the icon table.
  const sections = Object.keys(SECTION_ICONS).filter(
    (key) => view.opens(key) && (key !== 'school' || hasSchool),
  )
  return (
    <SettingsContext value={view}>
      <div className="settings-page ref-page" data-section={title ? section : 'overview'}>
        {!embedded && (
          <header className="v2-first-line">
            <Link
              className="ui-icon-btn"
              to={title ? settings : home}
              aria-label={translate(title ? '返回设置' : label)}
            >
              <Icon of={icons.back} />
            </Link>
            <h1 ref={heading} className="ui-head" tabIndex={-1}>
              <span>{translate(title ?? '设置')}</span>
              <span>{translate('设置')}</span>
            </h1>
          </header>
        )}
        {isStudent && (
          <nav className="settings-nav" aria-label={translate('设置分类')}>
            {sections.map((key) => (
              <Link key={key} to={`?section=${key}`} aria-current={key === section ? 'page' : undefined}>
                <Icon of={SECTION_ICONS[key]!} size={19} />
                <span>{translate(sectionTitle(key, true)!)}</span>
              </Link>
            ))}
          </nav>
        )}
        <section className="settings-content" aria-label={translate(title ?? '设置总览')}>
          <h2 className="ui-title">{translate(title ?? '设置总览')}</h2>
          {!data && live.error && (
            <Banner tone="bad" text={live.error}>
              <button type="button" className="ui-way" onClick={() => void live.refresh()}>
                {translate('重试')}
              </button>
            </Banner>
          )}
          {title ? <Section name={section!} hasSchool={hasSchool} /> : <Overview hasSchool={hasSchool} />}
        </section>
      </div>
    </SettingsContext>
  )
}

/**
 * Declared outside the components, because a new lazy component on each render would be mounted
 * afresh every time.
 */
const StudentProfile = lazyComponent(async () => (await import('../own/profile-editor')).StudentProfile)
const SchoolSyncPanel = lazyComponent(async () => (await import('../../signin')).SchoolSyncPanel)
const PrivacyPolicy = lazyComponent(async () => (await import('../../public')).PrivacyPolicy)

function Section({ name, hasSchool }: { name: string; hasSchool: boolean }) {
  const { account, role } = useSettings()
  // Sections made of switches are all drawn from their table, so another of that kind needs no
  // case below.
  if (Object.hasOwn(PREFERENCE_SECTIONS, name)) return <SwitchSection name={name} />
  switch (name) {
    case 'language':
      return <LanguageSection />
    case 'appearance':
      return <AppearanceSection />
    case 'campus':
      return <CampusSection />
    case 'account':
      return <AccountSection />
    case 'about':
      return <AboutSection />
    case 'school':
      // The address can name this section even where no link offers it, so the condition is
      // checked again here.
      return hasSchool && account ? (
        <RouteBoundary>
          <SchoolSyncPanel accountId={account.id} />
        </RouteBoundary>
      ) : null
    case 'help':
    case 'feedback':
      // Help and feedback use the same component in the same place; the key makes React start
      // afresh when the reader moves between them, instead of keeping the old state.
      return (
        <RouteBoundary key={name}>
          <HelpCenter compact supportOnly={name === 'feedback'} />
        </RouteBoundary>
      )
    case 'profile':
      // The editor is for students; for other roles the content stays empty.
      return role === 'student' ? (
        <RouteBoundary>
          <StudentProfile />
        </RouteBoundary>
      ) : null
    case 'policy':
      return (
        <RouteBoundary>
          <PrivacyPolicy />
        </RouteBoundary>
      )
  }
}
