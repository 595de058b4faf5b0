/*
 * Renders one section of account switches and a line telling how saving stands. A click travels
 * from Switch to AccountPreference, which sends the entry's own command through the shared change
 * function and marks the page as saved on success. Switches hold no state: they show the stored
 * preferences from useSettings, and its busy flag holds them all back while one change is pending.
 */
import { useId } from 'react'
import { Banner, ErrorLine, Icon, icons, OutcomeLine, translate } from '../../core'
import { type AccountSwitch, PREFERENCE_SECTIONS } from './sections'
import { useSettings } from './view'

interface SwitchProps {
  title: string
  hint?: string
  checked: boolean
  disabled?: boolean
  /** While a change is on its way no other begins; the switch keeps the focus. */
  busy?: boolean
  /**
   * Receives the wanted value; the switch itself moves only once `checked` changes.
   */
  onChange(checked: boolean): void
}

/**
 * Unlike disabled, aria-disabled doesn't block clicks, so onClick has to check busy itself.
 */
export function Switch({ title, hint, checked, disabled, busy, onChange }: SwitchProps) {
  const id = useId()
  return (
    <div className="settings-switch">
      <p>
        <b id={id}>{translate(title)}</b>
        {hint && <small id={`${id}-hint`}>{translate(hint)}</small>}
      </p>
      <button
        type="button"
        className="ui-switch"
        role="switch"
        aria-checked={checked}
        aria-labelledby={id}
        aria-describedby={hint && `${id}-hint`}
        disabled={disabled}
        aria-disabled={busy || undefined}
        onClick={() => busy || onChange(!checked)}
      />
    </div>
  )
}

/** A switch that is kept with the account; it shows what is stored, also after a failure. */
export function AccountPreference({ of: { key, title, hint, command } }: { of: AccountSwitch }) {
  // Only a stored false shows as off; a preference that has no value yet counts as on.
  const { live, preferences, change, setSaved, errorOf } = useSettings()
  return (
    <>
      <Switch
        title={title}
        hint={hint}
        checked={preferences[key] !== false}
        disabled={!live.data}
        busy={live.busy}
        onChange={async (enabled) => {
          // The key also names the place of a failure, so errorOf(key) tells it under this switch.
          if (await change(key, () => live.mutate(command, { key, enabled }))) setSaved(true)
        }}
      />
      <ErrorLine text={errorOf(key)} />
    </>
  )
}

export function SaveLine({ text, done }: { text: string; done: boolean }) {
  return (
    <div className="settings-saved">
      {done ? (
        <OutcomeLine tone="good" text={text}>
          <Icon of={icons.check} className="is-s" />
        </OutcomeLine>
      ) : (
        <p role="status">{translate(text)}</p>
      )}
    </div>
  )
}

/** A failure that belongs to no change of the page. */
export function WorkspaceError() {
  const { live, errorOf } = useSettings()
  return live.data && <Banner tone="bad" text={errorOf('')} />
}

/**
 * The name must be a key of PREFERENCE_SECTIONS, or reading its switches throws.
 */
export function SwitchSection({ name }: { name: string }) {
  const { live, saved } = useSettings()
  // Busy is tested first, so a new change hides the "saved" left by the one before.
  const state = live.busy
    ? '正在保存…'
    : saved
      ? '设置已保存'
      : live.data
        ? '更改后自动保存'
        : '正在读取设置…'
  return (
    <>
      {name === 'privacy' && <p className="settings-lead">{translate('选择其他同学如何找到你、了解你。')}</p>}
      {PREFERENCE_SECTIONS[name]!.switches.map((one) => (
        <AccountPreference key={one.key} of={one} />
      ))}
      <WorkspaceError />
      <SaveLine text={state} done={saved && !live.busy} />
    </>
  )
}
