/*
 * Shows the state of a student's club certifications and takes new applications.
 * summarizeCertifications supplies the records and the right to start activities, which decides
 * the banner. The button opens the Application dialog, which gathers proofs and two texts, sends
 * them through the live workspace, and on success closes and moves the address to the verification
 * tab. While sending or adding proofs is in progress, the dialog can't be closed or submitted.
 */
import { type FormEvent, useState } from 'react'
import { useSearchParams } from 'react-router'
import type { CertificationProof } from '../../../contracts/certifications'
import {
  Field,
  type LiveWorkspace,
  NewErrorLine,
  RouteBoundary,
  SectionHeading,
  TextArea,
  TrappedModal,
  translate,
  useRequestId,
  useUnfinished,
  useUnfinishedFields,
} from '../../core'
import { CertificationProofUploader, CertificationProofViewer } from '../../people'
import { summarizeCertifications } from './certification-summary'

/**
 * A status missing here gives undefined, and React then leaves the attribute out, so the label
 * appears without a tone.
 */
const tones: Record<string, string> = { pending: 'info', approved: 'good', rejected: 'bad' }

/** Through a confirmed membership a student may start activities. */
export function CertificationTab({ live, embedded }: { live: LiveWorkspace; embedded: boolean }) {
  const { data } = live
  const [isOpen, setOpen] = useState(false)
  // Worked out anew at each render, so the banner and the list come from the same snapshot.
  const { records, canPublishActivity } = summarizeCertifications(data)
  // Other kinds stay out of this list. A student with only a student record therefore sees the
  // message that there is none yet.
  const clubs = records.filter(({ kind }) => kind === 'club')
  return (
    <section className="certification">
      <SectionHeading
        title="社团成员认证"
        hideTitle={embedded}
        detail="学生登录后直接开通；社团成员资格提交材料审核"
      />
      {data && (
        <p className="ui-banner" data-tone={canPublishActivity ? 'good' : 'info'}>
          {translate(
            canPublishActivity
              ? '已有有效学生社团成员认证，可按活动规则发起活动。'
              : '当前没有有效学生社团成员认证，暂不能发起活动。',
          )}
        </p>
      )}
      <ul>
        {clubs.map((record) => (
          <li key={record.id}>
            <h3>
              {translate(record.kindLabel)} ·{' '}
              <span data-tone={tones[record.status]}>{translate(record.statusLabel)}</span>
            </h3>
            <p>{[record.organization, record.note].filter(Boolean).join(' · ')}</p>
            {record.reviewNote && (
              <p>
                {translate('审核备注：')}
                {record.reviewNote}
              </p>
            )}
            <RouteBoundary>
              <CertificationProofViewer
                proofs={record.proofs}
                count={record.proofCount}
                target={{ kind: 'club', id: record.id }}
                revision={record.proofSetId}
              />
            </RouteBoundary>
          </li>
        ))}
      </ul>
      {data && !clubs.length && (
        <div className="ref-empty">
          <b>{translate('尚无认证记录')}</b>
          <p>{translate('提交身份资料后，由有审核职责的管理员处理。')}</p>
        </div>
      )}
      <button type="button" className="ui-btn is-primary" disabled={!data} onClick={() => setOpen(true)}>
        {translate('提交认证申请')}
      </button>
      {isOpen && <Application live={live} onClose={() => setOpen(false)} />}
    </section>
  )
}

function Application({ live, onClose }: { live: LiveWorkspace; onClose(): void }) {
  const [, setQuery] = useSearchParams()
  // The proofs aren't a form field, so FormData wouldn't contain them. They are held apart from
  // the texts, under a key of their own, and joined with them on sending.
  const [proofs, setProofs] = useUnfinished<CertificationProof[]>('club proofs', [])
  const [isAdding, setAdding] = useState(false)
  const requestId = useRequestId()
  const fields = useUnfinishedFields('club application')
  // Covers both waits: the request under way and proofs still being added. Submitting also needs
  // at least one proof, so an application can't leave halfway through an upload.
  const locked = live.busy || isAdding

  async function send(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    // React clears currentTarget once the handler has yielded, so the form is kept here for the
    // check after the await.
    const form = event.currentTarget
    const entry = new FormData(form)
    // An absent field becomes an empty string, and spaces at the ends are removed. The browser's
    // own check for required fields sees the text before trimming.
    const text = (name: string) => String(entry.get(name) ?? '').trim()
    const input = { kind: 'club' as const, proofs, organization: text('organization'), note: text('note') }
    // A refusal leaves the dialog open with texts and proofs in place, and NewErrorLine is there
    // to show the message.
    if (!(await live.mutate('certification.apply', input, requestId.of(input)))) return
    // If the form has left the page during the wait, the student has moved on, and changing the
    // address now would pull them back.
    if (!form.isConnected) return
    onClose()
    // The object replaces the whole query, so other parameters are dropped along with the former
    // tab.
    setQuery({ tab: 'verification' })
  }

  return (
    <TrappedModal title="申请社团成员认证" onClose={() => locked || onClose()}>
      <form ref={fields} className="ui-sheet-body ui-stack" onSubmit={send}>
        <Field
          label="社团名称"
          name="organization"
          required
          maxLength={120}
          placeholder="填写证明材料上的社团全称"
        />
        <TextArea
          label="申请说明"
          name="note"
          required
          rows={4}
          maxLength={1000}
          placeholder="说明所属社团、成员身份及材料依据"
        />
        <RouteBoundary>
          <CertificationProofUploader proofs={proofs} onChange={setProofs} onBusyChange={setAdding} />
        </RouteBoundary>
        <NewErrorLine live={live} />
        <div className="certification-acts">
          <button type="button" className="ui-btn" disabled={locked} onClick={onClose}>
            {translate('取消')}
          </button>
          <button type="submit" className="ui-btn is-primary" disabled={locked || !proofs.length}>
            {translate('提交社团成员认证')}
          </button>
        </div>
      </form>
    </TrappedModal>
  )
}
