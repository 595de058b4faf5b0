/*
 * Lets an alumnus submit an experience for review. The inputs are uncontrolled: their values are
 * read from the form on submit, sent through `act` with a request id, and reset after success. The
 * field names in the markup must match those read in `share`.
 */
import type { FormEvent } from 'react'
import type { AlumniDirection } from '../../../contracts/alumni'
import { Field, SectionHeading, TextArea, translate, useRequestId, useUnfinishedFields } from '../../core'
import { DirectionField } from './alumni-certification-form'
import type { Act } from './alumni-page'

/** An alumnus tells others of the way that was taken. */
export function ShareExperienceForm({ act, busy }: { act: Act; busy: boolean }) {
  const requestId = useRequestId()
  const fields = useUnfinishedFields('experience')

  async function share(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    // Kept before the `await`, since React clears `currentTarget` once the handler has returned
    // and the reset below would have no form to work on.
    const form = event.currentTarget
    const entries = new FormData(form)
    const input = {
      title: String(entries.get('title')),
      body: String(entries.get('body')),
      direction: entries.get('direction') as AlumniDirection,
    }
    // stays Chinese: shown as it stands
    if (!(await act('alumni.post', input, '经验分享已提交审核，通过后公开。', requestId.of(input)))) return
    // Reached after success alone. A failed attempt returns earlier, leaving both the request id
    // and the entered text for another try.
    requestId.renew()
    form.reset()
  }

  return (
    <section className="ui-section">
      <SectionHeading title="分享我的经历" />
      <form ref={fields} className="alumni-form" onSubmit={share}>
        <DirectionField label="方向" />
        <Field label="标题" name="title" required maxLength={80} pattern=".*\S.*" />
        <TextArea className="is-wide" label="正文" name="body" required maxLength={1000} rows={5} />
        <div className="is-wide">
          <button type="submit" className="ui-btn is-primary" disabled={busy}>
            {translate('提交审核')}
          </button>
        </div>
      </form>
    </section>
  )
}
