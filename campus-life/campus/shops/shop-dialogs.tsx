/*
 * Holds the dialogs of the shop pages: writing a review, editing a shop, and confirming an action
 * with a reason. ShopDialog picks one by the `kind` of an OpenDialog, and each sends its command
 * through `act` and closes in `onDone`, so a failed command leaves it open with the error in its
 * foot. Commands on existing records carry the version that was seen. When one is refused, the
 * page passes the dialog through `renewed`, and the next press goes out with the version from the
 * new answer.
 */
import { type FormEvent, type ReactNode, useState } from 'react'
import type { ShopContent, ShopListPage, ShopRecord, ShopReview } from '../../../contracts/shops'
import {
  ErrorLine,
  Field,
  Select,
  TextArea,
  TrappedModal,
  translate,
  useAskToClose,
  useDraft,
  useUiLanguage,
} from '../../core'
import type { Act } from './shop-page'
import { ShopPhotoPicker } from './shop-photo-picker'

/**
 * What a command needs to name a record: its id and the version the person had in view.
 */
interface Seen {
  id: string
  version: number
}

/**
 * The `kind` decides which command is sent and which further values come with it. `moderate` is
 * about a review, `visibility` about a shop, `decide` about a report.
 */
type Action =
  | (Seen & { kind: 'delete' })
  | (Seen & { kind: 'report' })
  | (Seen & { kind: 'moderate' | 'visibility'; status: 'visible' | 'hidden' })
  | (Seen & { kind: 'decide'; upheld: boolean })

export type OpenDialog =
  | Action
  /** Without a review a new one. */
  | { kind: 'review'; shop: ShopRecord; review?: ShopReview }
  /** Without a shop a new one. */
  | { kind: 'shop'; shop?: ShopRecord }

/** The same dialog about the record as it is now. A shop is written by several: there the later one looks first. */
export function renewed(dialog: OpenDialog, { shops, reviews, reports = [] }: ShopListPage): OpenDialog {
  if (dialog.kind === 'shop') return dialog
  if (dialog.kind === 'review') {
    // The text being written lives in the draft, so replacing the review brings a new version
    // without touching the words. For a new review there is no id to match, `review` stays
    // undefined and the dialog goes on creating.
    return { ...dialog, review: reviews.find(({ id }) => id === dialog.review?.id) ?? dialog.review }
  }
  // An action says nothing about the list its id comes from, so all three are searched. If the
  // record is no longer in the answer, the dialog's own version is kept.
  const records: Seen[] = [...shops, ...reviews, ...reports]
  const { version } = records.find(({ id }) => id === dialog.id) ?? dialog
  return { ...dialog, version }
}

/**
 * `onShopSaved` is called by ShopEditor as the form is submitted, before the command goes out;
 * what has to wait for success belongs in the `onDone` of `act`.
 */
interface Props {
  admin: boolean
  busy: boolean
  error: string
  act: Act
  close(): void
  onShopSaved(shopId: string): void
}

/**
 * The two editors are separated first, which leaves `dialog` narrowed to an Action for the last
 * line. A further kind of action therefore lands in ShopActionDialog by itself.
 */
export function ShopDialog({ dialog, ...props }: Props & { dialog: OpenDialog }) {
  if (dialog.kind === 'review') return <ShopReviewEditor {...dialog} {...props} />
  if (dialog.kind === 'shop') return <ShopEditor {...dialog} {...props} />
  return <ShopActionDialog action={dialog} {...props} />
}

/**
 * Also stops the browser from submitting the form itself. It has to run during the event, while
 * `currentTarget` is still the form. Without a reason field `get` gives null, which becomes an
 * empty string.
 */
function reasonOf(event: FormEvent<HTMLFormElement>) {
  event.preventDefault()
  return String(new FormData(event.currentTarget).get('reason') ?? '')
}

/** Photographs that are being made smaller, and what went wrong with them. */
function usePicker(images: string[], onChange: (images: string[]) => void) {
  const [error, setError] = useState('')
  const [isWorking, setWorking] = useState(false)
  return {
    error,
    isWorking,
    picker: { images, onChange, onError: setError, onBusy: setWorking },
  }
}

const Foot = ({ error, disabled, children }: { error: string; disabled: boolean; children: ReactNode }) => (
  <div className="ui-sheet-foot">
    <ErrorLine text={error} />
    <button type="submit" className="ui-btn is-primary is-wide" disabled={disabled}>
      {children}
    </button>
  </div>
)

/**
 * Writes a new review or changes an existing one, with the same fields. Closing doesn't forget the
 * draft; that happens after a successful command.
 */
function ShopReviewEditor({
  shop,
  review,
  busy,
  error,
  act,
  close,
}: Props & { shop: ShopRecord; review?: ShopReview }) {
  useUiLanguage()
  const { dish = '', body = '', images = [] } = review?.data ?? {}
  // The key is the id of the review when editing and that of the shop when writing a new one, so
  // the two never share a draft. The stored review supplies the first words.
  const { words, write, forget } = useDraft(`review ${review?.id ?? shop.id}`, {
    dish,
    body,
    images,
  })
  const { isWorking, error: photoError, picker } = usePicker(words.images, (images) => write({ images }))

  function save(event: FormEvent) {
    event.preventDefault()
    // Return in a field can submit as well as the button. While photographs are still being worked
    // on they are missing from `words.images`, and sending now would lose them.
    if (isWorking || busy) return
    const input = { shopId: shop.id, ...words }
    const onDone = () => {
      forget()
      close()
    }
    if (!review) return act('shop.review.create', input, onDone)
    // Read from the prop at each press, not kept in state: after a refusal the renewed review
    // arrives here and its version goes with the next attempt.
    const { id, version } = review
    act('shop.review.update', { ...input, id, version }, onDone)
  }

  const about = `点评 · ${shop.data.name}` // stays Chinese: it is named with the shop
  return (
    <TrappedModal title={review ? '编辑点评' : about} onClose={close}>
      <form onSubmit={save}>
        <div className="ui-sheet-body shop-form">
          <Field
            label="菜品名称（可选）"
            maxLength={80}
            placeholder="这次尝了什么？"
            value={words.dish}
            onChange={({ target }) => write({ dish: target.value })}
          />
          <TextArea
            label="你的体验"
            required
            maxLength={1000}
            rows={6}
            placeholder="味道、环境、服务，有哪些值得分享？"
            value={words.body}
            onChange={({ target }) => write({ body: target.value })}
          />
          <ShopPhotoPicker {...picker} />
          <p className="ui-help">{translate('最多9张图片，请上传与你本次体验相关的内容。')}</p>
        </div>
        <Foot error={error || photoError} disabled={busy || isWorking}>
          {translate(busy ? '提交中…' : review ? '保存修改' : '发布点评')}
        </Foot>
      </form>
    </TrappedModal>
  )
}

const blank: ShopContent = {
  name: '',
  scope: 'campus',
  category: '',
  address: '',
  description: '',
  sourceUrl: '',
  sourceLabel: '',
  sourceDate: '',
  images: [],
}

/**
 * `status` is taken out because it isn't part of what is edited here; it changes through the
 * `visibility` action.
 */
const contentOf = ({ status, ...content }: ShopRecord['data']): ShopContent => content

/** A new shop waits until it is saved; changes to another one are given up by the second press on close. */
function ShopEditor({ shop, busy, error, act, close, onShopSaved }: Props & { shop?: ShopRecord }) {
  useUiLanguage()
  // Runs for an existing shop too, since hooks can't be skipped, but its words are then unused.
  // `changed` is the switch: undefined for a new shop, otherwise a copy taken once at mounting, so
  // a later answer doesn't overwrite what is being typed.
  const fresh = useDraft('new shop', blank)
  const [changed, setChanged] = useState(shop && contentOf(shop.data))
  const words = changed ?? fresh.words
  const { askToClose, question, noteTyping } = useAskToClose(close)
  function write(change: Partial<ShopContent>) {
    if (!changed) return fresh.write(change)
    noteTyping()
    // Builds on the latest state, not on that of the render, so that two changes in quick
    // succession, such as typing and finished photographs, both survive.
    setChanged((now) => now && { ...now, ...change })
  }
  const { isWorking, error: photoError, picker } = usePicker(words.images, (images) => write({ images }))

  function save(event: FormEvent) {
    event.preventDefault()
    if (isWorking || busy) return
    if (shop) {
      noteTyping()
      onShopSaved(shop.id)
    }
    // For a new shop the spread adds nothing, and the command goes without id and version. The
    // shared draft is forgotten after success, and only when it was the one in use.
    act('shop.save', { ...(shop && { id: shop.id, version: shop.version }), ...words }, () => {
      if (!shop) fresh.forget()
      close()
    })
  }
  // Ties a text field to its key: `field('name')` reads `words.name` and writes `{ name: … }`.
  // Scope and images are excluded because they have controls of their own.
  const field = (name: Exclude<keyof ShopContent, 'scope' | 'images'>) => ({
    value: words[name],
    onChange: ({ target }: { target: { value: string } }) => write({ [name]: target.value }),
  })

  return (
    <TrappedModal title={shop ? '编辑店铺' : '新增店铺'} onClose={() => busy || askToClose()}>
      <form onSubmit={save}>
        <div className="ui-sheet-body shop-form">
          <Field label="店铺名称" {...field('name')} required maxLength={80} />
          <Select
            label="校内外"
            value={words.scope}
            onChange={({ target }) => write({ scope: target.value as ShopContent['scope'] })}
          >
            <option value="campus">{translate('校内')}</option>
            <option value="outside">{translate('校外')}</option>
          </Select>
          <Field
            label="分类"
            {...field('category')}
            required
            maxLength={30}
            placeholder="例如：食堂、咖啡、餐厅"
          />
          <Field label="详细地址" {...field('address')} required maxLength={240} />
          <TextArea label="店铺介绍" {...field('description')} maxLength={1000} rows={3} />
          <Field label="资料来源链接" {...field('sourceUrl')} type="url" maxLength={500} />
          <Field label="来源名称" {...field('sourceLabel')} maxLength={80} />
          <Field label="资料日期" {...field('sourceDate')} maxLength={40} />
          <ShopPhotoPicker {...picker} cover />
        </div>
        <Foot error={question || error || photoError} disabled={busy || isWorking}>
          {translate(busy ? '保存中…' : '保存店铺')}
        </Foot>
      </form>
    </TrappedModal>
  )
}

/**
 * The kinds left out here share the general title given in ShopActionDialog.
 */
const TITLES: Partial<Record<Action['kind'], string>> = { report: '举报点评', delete: '删除点评' }

/** Asks once more, and why. */
function ShopActionDialog({ action, admin, busy, error, act, close }: Props & { action: Action }) {
  useUiLanguage()
  const { id, version, kind } = action

  function confirm(event: FormEvent<HTMLFormElement>) {
    // A person without staff rights deletes a review without being asked why, so `reason` is then
    // empty. In the other cases the field is there and required.
    const input = { id, version, reason: reasonOf(event) }
    if (action.kind === 'delete') return act('shop.review.delete', input, close)
    if (action.kind === 'report') return act('shop.report', input, close)
    if (action.kind === 'decide') {
      return act('shop.report.decide', { ...input, upheld: action.upheld }, close)
    }
    // What remains is `moderate` or `visibility`, both with a `status`; they differ in whether a
    // review or a shop is changed.
    const name = action.kind === 'moderate' ? 'shop.review.moderate' : 'shop.visibility'
    act(name, { ...input, status: action.status }, close)
  }

  return (
    <TrappedModal title={TITLES[kind] ?? '管理处置'} onClose={close}>
      <form onSubmit={confirm}>
        <div className="ui-sheet-body shop-form">
          {kind === 'delete' && <p>{translate('确认删除这条点评？删除后不能恢复。')}</p>}
          {(kind !== 'delete' || admin) && (
            <TextArea label="原因" name="reason" required maxLength={300} rows={3} />
          )}
        </div>
        <Foot error={error} disabled={busy}>
          {/* stays Chinese: in both languages */}
          {busy ? '处理中…' : '确认'}
        </Foot>
      </form>
    </TrappedModal>
  )
}
