/*
 * Holds the language, appearance and campus sections, whose choices are mostly kept by this
 * browser. A choice is saved through useDevicePreference, which puts the outcome into the settings
 * context, and DeviceNote reads it there to say whether it was saved. The campus section mixes in
 * settings kept with the account, which take their own path through the workspace.
 */
import type { ReactNode } from 'react'
import { NIGHT_LOGIN_PHOTOS } from '../../../contracts/pictures'
import {
  CAMPUS_LAKE_PHOTOS,
  type DevicePreferences,
  ErrorLine,
  Icon,
  icons,
  saveDevicePreferences,
  translate,
  useDevicePreferences,
  useUiLanguage,
} from '../../core'
import { DailyCoursePicker } from './daily-courses'
import { RECOMMENDATIONS } from './sections'
import { AccountPreference, SaveLine, Switch, WorkspaceError } from './switches'
import { useSettings } from './view'

/**
 * The value is what gets stored, the label is the Chinese text handed to translate.
 */
type Choice = [value: string, label: string]

const languages: Choice[] = [
  ['system', '跟随系统'],
  ['zh', '简体中文'],
  ['en', 'English'],
]
const themes: Choice[] = [
  ['system', '跟随系统'],
  ['light', '浅色'],
  ['dark', '深色'],
]
const textSizes: Choice[] = [
  ['standard', '标准'],
  ['large', '大号'],
]

const day = CAMPUS_LAKE_PHOTOS[0]!.url
const night = NIGHT_LOGIN_PHOTOS[0]!.url
/**
 * Keyed by the theme values above; a new theme needs an entry here, or its picture fails to
 * render. The system theme shows both photos, as it may turn out either way.
 */
const themePictures: Record<string, string[]> = { system: [day, night], light: [day], dark: [night] }

/**
 * The result of saving becomes the page's saved flag, so these sections must stand inside the
 * settings context.
 */
function useDevicePreference() {
  const { setSaved } = useSettings()
  return (change: Partial<DevicePreferences>) => setSaved(saveDevicePreferences(change))
}

/** A choice that this browser keeps and that holds at once. */
function Choices({
  name,
  title,
  className,
  choices,
  picture,
}: {
  /**
   * Serves twice, as the name that groups the radio buttons and as the key of the preference, so
   * it must be a field of the device preferences.
   */
  name: 'language' | 'theme' | 'textSize'
  title: string
  className: string
  choices: Choice[]
  /**
   * Drawn between the button and its label; left out where the words are enough.
   */
  picture?(value: string): ReactNode
}) {
  const { preferences } = useDevicePreferences()
  const save = useDevicePreference()
  return (
    <fieldset className={className}>
      <legend>{translate(title)}</legend>
      {choices.map(([value, label]) => (
        <label key={value}>
          <input
            type="radio"
            name={name}
            value={value}
            checked={preferences[name] === value}
            onChange={() => save({ [name]: value })}
          />
          {picture?.(value)}
          <span>{translate(label)}</span>
        </label>
      ))}
    </fieldset>
  )
}

/**
 * An error from the device preferences takes the place of the saved line, so the two never show
 * together. The saved flag is cleared when the section changes, so a save made under appearance is
 * not announced under language.
 */
function DeviceNote({ section }: { section: 'campus' | 'display' }) {
  const { role, saved } = useSettings()
  const { error } = useDevicePreferences()
  // The campus text names both places of storage, because that section holds both kinds of
  // setting.
  const notes = {
    campus: '课程与推荐偏好随账号保存；显示设置保存在当前浏览器。',
    display: role === 'student' ? '这些偏好只影响当前浏览器，刷新后继续生效。' : '仅当前浏览器',
  }
  return (
    <>
      {error ? (
        <div className="settings-saved">
          <ErrorLine text="当前浏览器无法保存偏好，请检查存储权限后重试。" />
        </div>
      ) : (
        <SaveLine text={saved ? '设置已保存' : '更改后自动保存'} done={saved} />
      )}
      <p className="settings-note">{translate(notes[section])}</p>
    </>
  )
}

export function LanguageSection() {
  const { role } = useSettings()
  return (
    <>
      <Choices name="language" title="语言" className="text-choice" choices={languages} />
      {role === 'student' && (
        <p className="settings-lead">{translate('语言与显示偏好保存在当前浏览器，刷新后继续使用。')}</p>
      )}
      <DeviceNote section="display" />
    </>
  )
}

export function AppearanceSection() {
  const { role } = useSettings()
  // Needed only for the sample headline, which is worded separately in each language instead of
  // being translated.
  const isEnglish = useUiLanguage() === 'en'
  return (
    <>
      <Choices
        name="theme"
        title="主题"
        className="theme-choice"
        choices={themes}
        picture={(value) => (
          <i>
            {themePictures[value]!.map((source) => (
              <img key={source} src={source} alt="" />
            ))}
          </i>
        )}
      />
      <Choices name="textSize" title="文字大小" className="text-choice" choices={textSizes} />
      {role === 'student' && (
        <div className="settings-preview">
          <b className="ui-title">{isEnglish ? 'Campus, connected' : '校园生活，随时相伴'}</b>
          <p className="ui-read">{translate('发现校园活动，安排属于你的一天。')}</p>
        </div>
      )}
      {role === 'admin' && (
        <div className="settings-preview">
          <b className="ui-title">{translate('文字大小预览')}</b>
        </div>
      )}
      <DeviceNote section="display" />
    </>
  )
}

/**
 * Alumni get neither the course picker nor the timetable shortcut. The sidebar is not edited here:
 * the button sends an event on window, and its name must match the one the sidebar's dialog
 * listens for.
 */
export function CampusSection() {
  const { role, isAlumni } = useSettings()
  const { preferences } = useDevicePreferences()
  const save = useDevicePreference()
  // Staff see the bare titles, since an undefined hint leaves the switch without an explanation.
  const hint = (text: string) => (role === 'student' ? text : undefined)
  return (
    <>
      <WorkspaceError />
      {!isAlumni && <DailyCoursePicker />}
      <AccountPreference of={RECOMMENDATIONS} />
      <Switch
        title="首页照片自动轮播"
        hint={hint('关闭后保留当前照片，停止自动切换。')}
        checked={preferences.photoAutoplay}
        onChange={(photoAutoplay) => save({ photoAutoplay })}
      />
      {!isAlumni && (
        <Switch
          title="课表快捷入口"
          hint={hint('显示右下角课表窗口按钮。')}
          checked={preferences.timetableShortcut}
          onChange={(timetableShortcut) => save({ timetableShortcut })}
        />
      )}
      <button
        type="button"
        className="settings-entry"
        onClick={() => window.dispatchEvent(new Event('quelmaris:open-sidebar-settings'))}
      >
        <Icon of={icons.list} />
        <span className="settings-entry-copy">
          <strong>{translate('自定义侧栏')}</strong>
          <small>{translate('调整校园功能入口的顺序和显隐')}</small>
        </span>
        <Icon of={icons.next} className="is-s" />
      </button>
      <DeviceNote section="campus" />
    </>
  )
}
