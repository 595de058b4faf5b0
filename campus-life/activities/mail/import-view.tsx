import { type FormEvent, useRef, useState } from 'react'
import type { MailPicture } from '../../../contracts/school-mail'
import { Field, LoadingText, SectionHeading, TextArea, translate, useUiLanguage } from '../../core'
import { PictureButton } from './picture-button'

export interface ImportedMail {
  messageId: string
  subject: string
  sender: string
  body: string
}

export interface ImportViewProps {
  /** Activities can be read from pictures. */
  readsPictures: boolean
  canOperate: boolean
  busy: boolean
  /** A picture is being read. */
  isReading: boolean
  isPreparing: boolean
  /** Kept by the page, so that another tab doesn't empty the form. */
  mail: ImportedMail
  cover: MailPicture | undefined
  onChange(mail: ImportedMail): void
  onScreenshot(file: File): void
  onCover(file: File): void
  onCoverRemoved(): void
  onImport(): void
}

export function ImportView(props: ImportViewProps) {
  useUiLanguage()
  const { readsPictures, canOperate, isReading } = props
  const [isOpen, setOpen] = useState(false)
  const paste = useRef<HTMLDetailsElement>(null)

  function pasteInstead() {
    if (!paste.current) return
    paste.current.open = true
    paste.current.scrollIntoView({ block: 'start' })
    paste.current.querySelector('input')?.focus({ preventScroll: true })
  }

  return (
    <div className="intake-import">
      <section>
        <SectionHeading
          title="图片导入"
          detail={
            readsPictures
              ? '上传 PNG 或 JPG 图片，系统提取文字和活动字段。'
              : '图片识别暂不可用，可展开下方的手动导入邮件。'
          }
        />
        {readsPictures ? (
          <PictureButton
            label="上传截图"
            accept="image/png,image/jpeg"
            disabled={!canOperate || isReading}
            onPick={props.onScreenshot}
          />
        ) : (
          <button type="button" className="ui-btn" disabled={!canOperate} onClick={pasteInstead}>
            {translate('改用手动导入')}
          </button>
        )}
        {isReading && (
          <p role="status">
            <LoadingText value={translate('正在识别截图…')} />
          </p>
        )}
      </section>
      <details
        ref={paste}
        className="ui-more"
        open={isOpen}
        onToggle={({ currentTarget }) => setOpen(currentTarget.open)}
      >
        <summary>{translate('粘贴邮件内容')}</summary>
        <MailForm {...props} />
      </details>
    </div>
  )
}

function MailForm({
  canOperate,
  busy,
  isPreparing,
  mail,
  cover,
  onChange,
  onCover,
  onCoverRemoved,
  onImport,
}: ImportViewProps) {
  const field = (name: keyof ImportedMail, label: string, maxLength: number) => ({
    label,
    maxLength,
    value: mail[name],
    onChange: ({ target }: { target: { value: string } }) => onChange({ ...mail, [name]: target.value }),
  })
  return (
    <form
      noValidate
      onSubmit={(event: FormEvent) => {
        event.preventDefault()
        onImport()
      }}
    >
      <fieldset disabled={!canOperate || busy}>
        <Field {...field('messageId', '邮件标识', 200)} placeholder="原邮件 Message-ID，用于防止重复" />
        <Field {...field('sender', '发件人', 200)} />
        <Field {...field('subject', '邮件主题', 300)} className="is-whole" />
        <TextArea {...field('body', '邮件原文', 30_000)} className="is-whole" rows={9} />
        <details className="ui-more is-whole">
          <summary>{translate('字段格式')}</summary>
          <p className="ui-help">
            {translate(
              '手动导入格式：每行“字段名：内容”。支持活动名称、活动介绍、活动开始时间、活动结束时间、活动地点、主办方、参与条件。时间为北京时间 YYYY-MM-DD HH:mm。自然语言邮件可先导入待核实，再填写结构化信息。',
            )}
          </p>
        </details>
        <div className="intake-form-cover is-whole">
          {cover && (
            <figure>
              <img src={cover.data} alt={translate('邮件附件封面预览')} />
              <figcaption className="ui-clip">{cover.name}</figcaption>
              <button type="button" className="ui-btn is-small is-plain" onClick={onCoverRemoved}>
                {translate('移除封面')}
              </button>
            </figure>
          )}
          <PictureButton
            label="活动封面 · 选择邮件附件"
            disabled={!canOperate || busy || isPreparing}
            onPick={onCover}
          />
        </div>
        <button type="submit" className="ui-btn is-primary" disabled={isPreparing}>
          {translate('导入活动')}
        </button>
      </fieldset>
    </form>
  )
}
