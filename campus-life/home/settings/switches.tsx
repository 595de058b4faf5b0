import { useId } from 'react'
import { Banner, Icon, icons, translate } from '../../core'
import { type AccountSwitch, PREFERENCE_SECTIONS } from './sections'
import { useSettings } from './view'

interface SwitchProps {
  title: string
  hint?: string
  checked: boolean
  disabled?: boolean
  onChange(checked: boolean): void
}

export function Switch({ title, hint, checked, disabled, onChange }: SwitchProps) {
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
        onClick={() => onChange(!checked)}
      />
    </div>
  )
}

/** A switch that is kept with the account; it shows what is stored, also after a failure. */
export function AccountPreference({ of: { key, title, hint, command } }: { of: AccountSwitch }) {
  const { live, preferences, setSaved } = useSettings()

  async function change(enabled: boolean) {
    setSaved(false)
    if (await live.mutate(command, { key, enabled })) setSaved(true)
  }

  return (
    <Switch
      title={title}
      hint={hint}
      checked={preferences[key] !== false}
      disabled={!live.data || live.busy}
      onChange={change}
    />
  )
}

export function SaveLine({ text, done }: { text: string; done: boolean }) {
  return (
    <p className={done ? 'settings-saved is-done' : 'settings-saved'} role="status">
      {done && <Icon of={icons.check} className="is-s" />}
      {translate(text)}
    </p>
  )
}

export function WorkspaceError() {
  const { live } = useSettings()
  if (!live.error || !live.data) return null
  return <Banner tone="bad" text={live.error} />
}

export function SwitchSection({ name }: { name: string }) {
  const { live, saved } = useSettings()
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
