/*
 * Takes chosen picture files, shrinks them one after another and hands the parent a new list. The
 * parent owns the proofs, while busy and error live here and busy is also reported upward.
 * Choosing and removing are disabled during the work, since add() builds its result from the list
 * it began with. After unmounting, no result or error is delivered.
 */
import { type ChangeEvent, useEffect, useRef, useState } from 'react'
import { type CertificationProof, PROOF_LIMITS } from '../../../contracts/certifications'
import { ErrorLine, Icon, icons, messageOf, translate, useUiLanguage } from '../../core'
import { shrinkProof } from './shrink-proof'
import './certification-proofs.css'

/** Adds up to three pictures to an application; its form holds them and waits while they are made smaller. */
export function CertificationProofUploader({
  proofs,
  onChange,
  onBusyChange,
}: {
  proofs: CertificationProof[]
  onChange(proofs: CertificationProof[]): void
  onBusyChange(busy: boolean): void
}) {
  useUiLanguage()
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState('')
  const isHere = useRef(true)
  const report = useRef(onBusyChange)
  // Renewed on each render, so that the cleanup below, which is created once, calls the latest
  // callback.
  report.current = onBusyChange
  useEffect(() => {
    // Set again because React's Strict Mode runs the cleanup and then the effect once more on the
    // same ref.
    isHere.current = true
    return () => {
      isHere.current = false
      // A form that outlives the uploader would otherwise go on waiting for it.
      report.current(false)
    }
  }, [])

  async function add({ target }: ChangeEvent<HTMLInputElement>) {
    const files = [...(target.files ?? [])]
    // Emptied so that choosing the same file again fires a change event. The files are copied
    // first, because clearing the input also empties its list.
    target.value = ''
    if (files.length === 0 || busy) return
    setError('')
    // The whole choice is refused, not cut down: with two held and a limit of three, two more add
    // none.
    if (proofs.length + files.length > PROOF_LIMITS.count) return setError('最多上传3张证明材料。')
    setBusy(true)
    report.current(true)
    try {
      const added: CertificationProof[] = []
      for (const file of files) added.push(await shrinkProof(file))
      // Reached only if every file succeeded; one failure discards the pictures already made
      // smaller in this choice.
      if (isHere.current) onChange([...proofs, ...added])
    } catch (failure) {
      if (isHere.current) setError(messageOf(failure, '证明材料读取失败，请重试。'))
    }
    if (!isHere.current) return
    setBusy(false)
    report.current(false)
  }

  const isFull = proofs.length >= PROOF_LIMITS.count
  return (
    <div className="proof-uploader">
      <span className="ui-small" aria-hidden="true">
        {translate('证明材料（必填）')}
      </span>
      <label className="ui-btn is-small" data-disabled={busy || isFull || undefined}>
        <Icon of={icons.image} size={18} />
        {translate('选择图片')}
        <input
          className="sr-only"
          type="file"
          multiple
          accept="image/jpeg,image/png,image/webp"
          aria-label={translate('上传证明材料')}
          disabled={busy || isFull}
          onChange={add}
        />
      </label>
      <p className="ui-help">
        {translate(
          '上传1–3张清晰图片，每张不超过5MB。材料仅供本人和审核人员查看；请遮盖与认证无关的证件号码、住址等信息。',
        )}
      </p>
      {proofs.length > 0 && (
        <ul>
          {proofs.map(({ name, data }, index) => (
            <li key={`${index} ${name}`}>
              <img src={data} alt={`${translate('材料预览')} ${index + 1}`} />
              <span className="ui-grow">{name}</span>
              <button
                type="button"
                className="ui-btn is-small"
                disabled={busy}
                onClick={() => onChange(proofs.filter((_, place) => place !== index))}
              >
                {translate('移除')}
              </button>
            </li>
          ))}
        </ul>
      )}
      {busy && (
        <p className="ui-small ui-soft" role="status">
          {translate('正在处理证明图片…')}
        </p>
      )}
      <ErrorLine text={error} />
    </div>
  )
}
