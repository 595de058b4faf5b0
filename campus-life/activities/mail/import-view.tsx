/*
 * Brings activities in by two routes that don't share state. A screenshot is uploaded and becomes
 * a record, whose id goes to the parent through onRead; a pasted mail is checked for empty fields
 * and sent with an optional cover in a mail.import command. Where pictures can't be read, the
 * first route is replaced by a button that leads to the paste form.
 */
import { type FormEvent, useRef, useState } from 'react'
import type { MailPicture } from '../../../contracts/school-mail'
import {
  ErrorLine,
  Field,
  LoadingText,
  OutcomeLine,
  pathTo,
  runCommand,
  SectionHeading,
  TextArea,
  translate,
  uploadFile,
  useTask,
  useUiLanguage,
  useUnfinished,
} from '../../core'
import { PictureButton } from './picture-button'
import { prepareAttachment } from './prepare-attachment'

export const IMPORTED = '活动已导入，未结束的活动将自动展示。'
const LARGEST_SCREENSHOT = 5 * 2 ** 20
const emptyMail = { messageId: '', subject: '', sender: '', body: '' }

interface Props {
  /** Activities can be read from pictures. */
  readsPictures: boolean
  canOperate: boolean
  /** The record that a picture has become. */
  onRead(recordId: string): Promise<void>
}

/** Brings activities in by hand: from a picture, or from a pasted mail. */
export function ImportView({ readsPictures, canOperate, onRead }: Props) {
  useUiLanguage()
  const { busy, error, run } = useTask()
  const [isOpen, setOpen] = useState(false)
  const paste = useRef<HTMLDetailsElement>(null)

  const read = (file: File) =>
    run(async () => {
      // The accept attribute only guides the file dialog, so type and size are checked again here.
      // WebP is refused, unlike in the cover pickers, and a file of exactly 5 * 2 ** 20 =
      // 5,242,880 bytes still passes.
      if (!/^image\/(png|jpeg)$/.test(file.type) || file.size > LARGEST_SCREENSHOT) {
        throw new Error('请选择不超过 5 MB 的 PNG 或 JPG 活动海报或通知截图。')
      }
      const form = new FormData()
      form.append('image', file)
      const { data } = await uploadFile<{ data: { id: string } }>(
        pathTo('POST /api/activity/screenshot/import'),
        form,
        { otherwise: '截图识别失败', timeout: 0 },
      )
      // Awaited inside the run, so the button stays disabled until the parent has finished with
      // the new record.
      await onRead(data.id)
    }, '截图识别失败')

  function pasteInstead() {
    if (!paste.current) return
    // Opened on the element itself and before the focus moves, since an input in a closed details
    // can't take focus. The toggle event that follows brings isOpen in line.
    paste.current.open = true
    paste.current.scrollIntoView({ block: 'start' })
    // The first input is the one for messageId. Without preventScroll the focus could scroll the
    // page again and undo the alignment from the line before.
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
            disabled={!canOperate || busy}
            onPick={read}
          />
        ) : (
          <button type="button" className="ui-btn" disabled={!canOperate} onClick={pasteInstead}>
            {translate('改用手动导入')}
          </button>
        )}
        {busy && (
          <p role="status">
            <LoadingText value={translate('正在识别截图…')} />
          </p>
        )}
        <ErrorLine text={error} />
      </section>
      <details
        ref={paste}
        className="ui-more"
        open={isOpen}
        onToggle={({ currentTarget }) => setOpen(currentTarget.open)}
      >
        <summary>{translate('粘贴邮件内容')}</summary>
        <MailForm canOperate={canOperate} />
      </details>
    </div>
  )
}

function MailForm({ canOperate }: { canOperate: boolean }) {
  // One task serves both the choice of a cover and the import, so either disables the whole
  // fieldset while it runs, and both report in the same two lines.
  const { busy, error, info, setInfo, run } = useTask()
  /** What was sent stays in the form, but needn't outlive the session. */
  const [imported, setImported] = useState({ mail: emptyMail, cover: undefined as MailPicture | undefined })
  // Both drafts start from `imported`, and their keys must differ, as the text and the cover are
  // kept apart.
  const [mail, setMail] = useUnfinished('pasted mail', imported.mail)
  const [cover, setCover] = useUnfinished('cover of the pasted mail', imported.cover)

  const chooseCover = (file: File) =>
    run(async () => {
      setCover(await prepareAttachment(file))
      setInfo('附件已选为活动封面。')
    }, '图片读取失败')

  function submit(event: FormEvent) {
    event.preventDefault()
    run(async () => {
      // The form has noValidate, so this is the check for missing text; a field with only spaces
      // counts as empty. The cover isn't part of `mail` and may be missing.
      if (Object.values(mail).some((text) => !text.trim())) {
        throw new Error('请填写邮件编号、主题、发件人和正文。')
      }
      await runCommand('mail.import', {
        ...mail,
        cover: cover?.data,
        coverName: cover?.name,
        publish: false,
      })
      // A failed import never gets here, so the baseline of the drafts moves only to values that
      // were really sent.
      setImported({ mail, cover })
      setInfo(IMPORTED)
    }, '保存失败')
  }

  // Builds the props that the four text inputs share. The name serves for reading and writing
  // alike: typing in field('body', ...) copies `mail` and replaces just its body.
  const field = (name: keyof typeof mail, label: string, maxLength: number) => ({
    label,
    maxLength,
    value: mail[name],
    onChange: ({ target }: { target: { value: string } }) => setMail({ ...mail, [name]: target.value }),
  })
  return (
    <form noValidate onSubmit={submit}>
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
              <button type="button" className="ui-btn is-small is-plain" onClick={() => setCover(undefined)}>
                {translate('移除封面')}
              </button>
            </figure>
          )}
          <PictureButton
            label="活动封面 · 选择邮件附件"
            disabled={!canOperate || busy}
            onPick={chooseCover}
          />
        </div>
        <button type="submit" className="ui-btn is-primary">
          {translate('导入活动')}
        </button>
        <div className="is-whole">
          <ErrorLine text={error} />
          <OutcomeLine text={info} />
        </div>
      </fieldset>
    </form>
  )
}
