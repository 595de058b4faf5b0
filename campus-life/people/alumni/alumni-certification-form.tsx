/*
 * Collects a graduate's details and proof files, sends them as one application, and shows the
 * state of the profile the account already has. The form is drawn only when there is no profile or
 * the last one was rejected, so with any other status just the state is visible. Text fields are
 * read from the form on submit, while the proofs live in state and are added to the input
 * separately. The direction select is exported because the profile form of approved alumni uses it
 * too.
 */
import { type FormEvent, useState } from 'react'
import { ALUMNI_DIRECTIONS, type AlumniDirection, FIRST_GRADUATION_YEAR } from '../../../contracts/alumni'
import type { CertificationProof } from '../../../contracts/certifications'
import {
  alumniState,
  Banner,
  ErrorLine,
  Field,
  LoadingText,
  SectionHeading,
  Select,
  TextArea,
  translate,
  useOutcome,
  useRequestId,
  useUiLanguage,
  useUnfinished,
  useUnfinishedFields,
  useWorkspace,
} from '../../core'
import { CertificationProofUploader } from '../proofs/certification-proof-uploader'
import { CertificationProofViewer } from '../proofs/certification-proof-viewer'
import { CERTIFICATION_LABELS } from './words'

/** Where graduates prove that they studied here, and see how far that has come. */
export function AlumniCertificationForm() {
  useUiLanguage()
  const live = useWorkspace()
  // The uploader changes this list through its callback. The proofs are not form entries, so
  // reading the form alone would miss them.
  const [proofs, setProofs] = useUnfinished<CertificationProof[]>('alumni proofs', [])
  const fields = useUnfinishedFields('alumni application')
  // Set by the uploader while it is busy. Sending is barred meanwhile, so an application cannot
  // leave before a file being worked on has joined the list.
  const [processing, setProcessing] = useState(false)
  const [message, setMessage] = useOutcome(live.busy)
  const requestId = useRequestId()
  const { account } = live.data ?? {}

  // All hooks stand above this early return, since React needs them called in the same order on
  // each render. An error is shown here only while there is no account to work with; later errors
  // appear next to the submit button.
  if (!account) {
    if (live.error) return <ErrorLine text={live.error} />
    return (
      <p role="status">
        <LoadingText value={translate('正在读取校友认证…')} />
      </p>
    )
  }
  // The account's own profile in any status, so a pending or rejected one is found as well.
  const profile = alumniState(live.data).profiles.find(({ owner }) => owner === account.id)

  async function apply(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    // These are the same three conditions that disable the button, checked again for a submit that
    // arrives before the button is redrawn.
    if (live.busy || processing || proofs.length === 0) return
    const entries = new FormData(event.currentTarget)
    // Looks up an entry by the name attribute of its field and trims it; a missing entry becomes
    // empty text. The names must match the fields below: the year field is called "year" but is
    // sent as graduationYear, so "2019" becomes the number 2019.
    const text = (name: string) => String(entries.get(name) ?? '').trim()
    const input = {
      name: text('name'),
      studentNumber: text('studentNumber'),
      major: text('major'),
      graduationYear: Number(text('year')),
      city: text('city'),
      direction: text('direction') as AlumniDirection,
      experience: text('experience'),
      topics: text('topics'),
      bio: text('bio'),
      evidence: text('evidence'),
      proofs,
    }
    // On failure the function stops here, so the proofs, the fields and the request id are left as
    // they were for another try.
    if (!(await live.mutate('alumni.apply', input, requestId.of(input)))) return
    // The id is renewed only after success, so that a later application does not go out under the
    // id of this one.
    requestId.renew()
    // The proofs were sent with this application, so a later one starts with an empty list and
    // needs files of its own.
    setProofs([])
    // stays Chinese: shown as it stands
    setMessage('认证申请已提交，等待管理员审核。')
  }

  // Upper limit of the graduation year field, taken from the clock of the device.
  const thisYear = new Date().getFullYear()
  // stays Chinese: the name of somebody who has none yet
  const ownName = account.name === '同学' ? '' : (account.name ?? '')
  // After a rejection the fields start from the old profile, so the applicant corrects it instead
  // of typing everything again. The name falls back to the account name when the profile has none.
  // The student number works the other way round: the account's number comes first and makes the
  // field read-only, and the profile's is used only without it.
  return (
    <section className="ui-section">
      <SectionHeading title="校友身份认证" detail="核验毕业身份，保持原账号的校园关系" />
      <Banner text={message} tone="good" />
      {profile && (
        <div className="alumni-state">
          <p>
            <span className="ui-badge" data-tone={profile.status === 'approved' ? 'good' : 'warn'}>
              {CERTIFICATION_LABELS[profile.status]}
            </span>
          </p>
          <p>
            {[profile.name, profile.major, profile.graduationYear].join(' · ')} {translate('届')}
          </p>
          <CertificationProofViewer
            proofs={profile.proofs}
            count={profile.proofCount}
            target={{ kind: 'alumni', id: profile.id }}
            revision={profile.proofSetId}
          />
          {profile.reviewNote && (
            <p>
              {translate('审核说明：')}
              {profile.reviewNote}
            </p>
          )}
        </div>
      )}
      {(!profile || profile.status === 'rejected') && (
        <form ref={fields} className="alumni-form" onSubmit={apply}>
          <Field
            label="认证姓名"
            name="name"
            required
            maxLength={40}
            autoComplete="name"
            placeholder="与毕业证明材料上的姓名一致"
            defaultValue={profile?.name || ownName}
          />
          <Field
            label="学号"
            name="studentNumber"
            required
            maxLength={100}
            readOnly={Boolean(account.studentNumber)}
            defaultValue={account.studentNumber || profile?.studentNumber}
          />
          <Field label="原专业" name="major" required maxLength={80} defaultValue={profile?.major} />
          <Field
            label="毕业年份"
            name="year"
            type="number"
            inputMode="numeric"
            required
            min={FIRST_GRADUATION_YEAR}
            max={thisYear}
            defaultValue={profile?.graduationYear}
          />
          <Field label="所在城市" name="city" required maxLength={40} defaultValue={profile?.city} />
          <DirectionField label="交流方向" value={profile?.direction} />
          <Field
            className="is-wide"
            label="当前升学或职业经历"
            name="experience"
            required
            maxLength={120}
            defaultValue={profile?.experience}
          />
          <Field
            className="is-wide"
            label="愿意分享的话题"
            name="topics"
            required
            maxLength={120}
            defaultValue={profile?.topics}
          />
          <TextArea
            className="is-wide"
            label="个人介绍"
            name="bio"
            rows={3}
            maxLength={500}
            defaultValue={profile?.bio}
          />
          <TextArea
            className="is-wide"
            label="毕业身份核验说明"
            name="evidence"
            required
            rows={3}
            maxLength={1000}
            placeholder="说明毕业学校、专业、年份及材料中的核验依据"
            defaultValue={profile?.evidence}
          />
          <div className="is-wide">
            <CertificationProofUploader proofs={proofs} onChange={setProofs} onBusyChange={setProcessing} />
          </div>
          <p className="is-wide ui-small ui-soft">
            {translate('请提供毕业证、学校出具的毕业证明或其他可核验的毕业材料；审核通过后取得校友认证。')}
          </p>
          <div className="is-wide">
            <ErrorLine text={live.error} />
            <button
              type="submit"
              className="ui-btn is-primary"
              disabled={live.busy || processing || proofs.length === 0}
            >
              {translate(live.busy ? '正在提交…' : '提交校友认证')}
            </button>
          </div>
        </form>
      )}
    </section>
  )
}

/**
 * The field name is fixed because both forms read "direction" on submit. Only the label of an
 * option is translated; its value stays the contract's own word, so what is sent does not depend
 * on the interface language.
 */
export const DirectionField = ({ label, value }: { label: string; value?: AlumniDirection }) => (
  <Select label={label} name="direction" defaultValue={value}>
    {ALUMNI_DIRECTIONS.map((one) => (
      <option key={one} value={one}>
        {translate(one)}
      </option>
    ))}
  </Select>
)
