/*
 * Puts the certification form first and, when a profile is passed in, adds the profile editor, the
 * time slots and the received requests below it. The page passes a profile only once it is
 * approved, so these sections need no status check of their own. Both forms here leave their
 * values in the fields until submit, then read them together and send them through act. The slot
 * list is drawn from the live workspace data, so it changes when that data does.
 */
import type { FormEvent } from 'react'
import type { AlumniDirection, AlumniProfile } from '../../../contracts/alumni'
import { alumniState, Field, SectionHeading, TextArea, translate, useRequestId } from '../../core'
import { AlumniCertificationForm, DirectionField } from './alumni-certification-form'
import type { AlumniViewProps } from './alumni-page'
import { AlumniReceivedRequests } from './alumni-received-requests'
import { shortTime } from './words'

/** The certification, and for those who have it their page, their hours and what students ask. */
export const AlumniManage = ({ live, act, profile }: AlumniViewProps & { profile?: AlumniProfile }) => (
  <div className="alumni-column">
    <AlumniCertificationForm />
    {profile && (
      <>
        <ProfileForm live={live} act={act} profile={profile} />
        <Slots live={live} act={act} profile={profile} />
        <AlumniReceivedRequests live={live} />
      </>
    )}
  </div>
)

/**
 * Edits what an approved alumnus shows to others. Name, major and graduation year are not among
 * the fields, so they cannot be changed from here.
 */
function ProfileForm({ live, act, profile }: AlumniViewProps & { profile: AlumniProfile }) {
  // The result of the command is not awaited, because nothing has to be cleared afterwards: the
  // fields keep what was typed whether saving succeeds or fails.
  function save(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    const entries = new FormData(event.currentTarget)
    const text = (name: string) => String(entries.get(name) ?? '')
    // An unticked checkbox is absent from the form data, so accepting is decided by whether the
    // entry exists, not by its value. Ticked gives true and unticked gives false, and a choice is
    // sent with each save.
    const input = {
      city: text('city'),
      direction: text('direction') as AlumniDirection,
      experience: text('experience'),
      topics: text('topics'),
      bio: text('bio'),
      accepting: entries.has('accepting'),
    }
    // stays Chinese: shown as it stands
    void act('alumni.profile', input, '校友资料已保存。')
  }
  return (
    <section className="ui-section">
      <SectionHeading title="我的校友资料" />
      <form className="alumni-form" onSubmit={save}>
        <Field label="城市" name="city" required maxLength={40} defaultValue={profile.city} />
        <DirectionField label="方向" value={profile.direction} />
        <Field
          className="is-wide"
          label="当前经历"
          name="experience"
          required
          maxLength={120}
          defaultValue={profile.experience}
        />
        <Field
          className="is-wide"
          label="可交流话题"
          name="topics"
          required
          maxLength={120}
          defaultValue={profile.topics}
        />
        <TextArea
          className="is-wide"
          label="个人介绍"
          name="bio"
          rows={3}
          maxLength={500}
          defaultValue={profile.bio}
        />
        <label className="alumni-check is-wide">
          <input type="checkbox" className="ui-check" name="accepting" defaultChecked={profile.accepting} />
          {translate('接受新的交流申请')}
        </label>
        <div className="is-wide">
          <button type="submit" className="ui-btn is-primary" disabled={live.busy}>
            {translate('保存校友资料')}
          </button>
        </div>
      </form>
    </section>
  )
}

/**
 * Lets an alumnus open times for talks and close them again. Closed slots stay in the list with
 * their label and only lose the button.
 */
function Slots({ live, act, profile }: AlumniViewProps & { profile: AlumniProfile }) {
  const requestId = useRequestId()
  // The state can hold slots of several alumni, so they are matched on the profile id, which is
  // not the account id.
  const slots = alumniState(live.data).slots.filter(({ alumniId }) => alumniId === profile.id)

  async function open(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    // Kept in a variable because the form is reset after an await, when currentTarget on the event
    // is already null.
    const form = event.currentTarget
    const entries = new FormData(form)
    // A datetime-local value carries no zone, so it is read as the device's local time and sent as
    // UTC: 14:00 typed at UTC+8 goes out as 06:00Z. An empty value would make toISOString throw,
    // which is why both time fields are required.
    const instant = (name: string) => new Date(String(entries.get(name))).toISOString()
    const input = {
      startAt: instant('start'),
      endAt: instant('end'),
      location: String(entries.get('location')),
    }
    // stays Chinese: shown as it stands
    if (!(await act('alumni.slot.create', input, '交流时段已开放。', requestId.of(input)))) return
    // Reached only after success. The next slot then gets a new request id and an empty form,
    // while a failed attempt keeps both the id and the typed times.
    requestId.renew()
    form.reset()
  }
  return (
    <section className="ui-section">
      <SectionHeading title="我的交流时段" />
      <form className="alumni-form" onSubmit={open}>
        <Field label="开始时间" name="start" type="datetime-local" required />
        <Field label="结束时间" name="end" type="datetime-local" required />
        <Field className="is-wide" label="地点或交流方式" name="location" required maxLength={120} />
        <div className="is-wide">
          <button type="submit" className="ui-btn" disabled={live.busy}>
            {translate('开放时段')}
          </button>
        </div>
      </form>
      <ul className="ui-list">
        {slots.map(({ id, startAt, endAt, location, open: isOpen }) => (
          <li key={id} className="alumni-slot">
            <span>
              <b className="ui-num">
                {shortTime(startAt)} — {shortTime(endAt)}
              </b>
              <small>
                {location} · {translate(isOpen ? '开放' : '已关闭')}
              </small>
            </span>
            {isOpen && (
              <button
                type="button"
                className="ui-btn is-small"
                disabled={live.busy}
                onClick={() => act('alumni.slot.close', { id })}
              >
                {translate('关闭时段')}
              </button>
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}
