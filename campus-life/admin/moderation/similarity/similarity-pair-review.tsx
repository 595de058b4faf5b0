// stays Chinese: as the tools
import { type FormEvent, useEffect, useState } from 'react'
import type { SimilarityCounter, SimilarityReviewItem } from '../../../../contracts/moderation'
import {
  apiRequest,
  ErrorLine,
  NoteVideo,
  orReadAgain,
  pathTo,
  runCommand,
  TextArea,
  useTask,
} from '../../../core'
import { arrive, Choice, Photos } from '../pieces'

/**
 * The keys are what is sent as `relation`; the words are only for display.
 */
const relations = {
  uncertain: '不确定',
  duplicate: '重复信息',
  distinct: '不同内容',
  novel_increment: '系列中有实质新增',
}
const sideNames = ['第一份', '第二份']

/**
 * The comma after the type parameter keeps TSX from reading it as a tag. The answer's type is the
 * caller's claim: the cast checks nothing at run time.
 */
const read = <Answer,>(query: { id?: string; pair?: string }) =>
  apiRequest(pathTo('GET /api/admin/community/similarity', { query }), undefined, {
    force: true,
  }) as Promise<Answer>

/** Two submissions beside each other, and what a person finds; or several put into one group, or apart. */
export function SimilarityPairReview({
  members,
  onSaved,
  onConflict,
  onBusyChange,
}: {
  members: SimilarityCounter[]
  /**
   * Awaited after a conflicting regroup, so that the parent's newer versions can arrive through
   * `members`.
   */
  onConflict(): Promise<void>
  onSaved(): void
  onBusyChange(busy: boolean): void
}) {
  // Empty until both submissions have been read. Two entries are the sign that the comparison form
  // may be drawn.
  const [sides, setSides] = useState<SimilarityReviewItem[]>([])
  // The revision of the pair's last known review, or 0 if there is none.
  const [revision, setRevision] = useState(0)
  const [relation, setRelation] = useState<keyof typeof relations>('uncertain')
  // One text for two fields: the explanation in the pair form and the one for regrouping show and
  // change the same words.
  const [note, setNote] = useState('')
  // Position 0 belongs to the first side and position 1 to the second, as in `sides`.
  const [evidence, setEvidence] = useState(['', ''])
  const [isReviewed, setReviewed] = useState(false)
  const { busy, error, run } = useTask()
  // Tells the parent about each change of `busy`. The cleanup also reports false when the panel is
  // removed, as happens after a save; without it the parent's boxes could stay locked.
  useEffect(() => {
    onBusyChange(busy)
    return () => onBusyChange(false)
  }, [busy, onBusyChange])

  // Opens the pair, and reads it again after a conflict. The button needs exactly two members, so
  // both ids exist.
  async function readBoth() {
    const ids = members.map(({ id }) => id)
    // Nothing is set unless all three reads succeed. The pair's key has its ids sorted, so picking
    // b then a still asks for a:b; toSorted leaves `ids` itself alone, and the sides keep their
    // order.
    const [left, right, { pairReview }] = await Promise.all([
      read<{ items: SimilarityReviewItem[] }>({ id: ids[0] }),
      read<{ items: SimilarityReviewItem[] }>({ id: ids[1] }),
      read<{ pairReview?: { pairRevision: number } }>({ pair: ids.toSorted().join(':') }),
    ])
    const both = [...left.items, ...right.items]
    // Both submissions must be there and reviewable. Otherwise the error ends the read before any
    // state changes, so a comparison that was already open stays as it was.
    if (both.length !== 2 || !both.every(({ reviewable }) => reviewable)) {
      throw new Error('原稿或媒体不可完整核对，请刷新记录。')
    }
    setSides(both)
    setRevision(pairReview?.pairRevision ?? 0)
    // The tick applied to the content read before, so it has to be given again. Relation,
    // explanation and evidence are kept, which spares the reviewer typing them twice.
    setReviewed(false)
  }
  function save(event: FormEvent) {
    event.preventDefault()
    // The form is drawn only with two sides, which the compiler can't see from the array's type.
    const [left, right] = sides as [SimilarityReviewItem, SimilarityReviewItem]
    // Gathers versions and revision as they were on screen at the moment of submitting. A re-read
    // after a conflict doesn't alter this object; the next press builds a new one from the renewed
    // state.
    const input = {
      leftId: left.id,
      leftVersion: left.version,
      rightId: right.id,
      rightVersion: right.version,
      expectedReviewRevision: revision,
      relation,
      reason: note,
      leftEvidence: evidence[0]!,
      rightEvidence: evidence[1]!,
      mediaReviewed: isReviewed,
    }
    void run(async () => {
      await orReadAgain(() => runCommand('similarity.review', input), readBoth)
      // Reached only when the command went through. Clearing the sides closes the comparison
      // before the parent drops the pick.
      setSides([])
      onSaved()
    }, '核对失败')
  }
  // Works on all picked records, without opening them. Merging needs at least two, splitting
  // accepts a single one, and both buttons wait for an explanation that isn't blank.
  const regroup = (operation: 'merge' | 'split') =>
    run(async () => {
      // Only id and version are sent, the version being the one the list last delivered.
      const chosen = members.map(({ id, version }) => ({ id, version }))
      const input = { operation, members: chosen, reason: note }
      // On a conflict the list is read again instead of the two texts. The picked ids stay the
      // same, so this panel and its explanation remain for another try.
      await orReadAgain(() => runCommand('similarity.regroup', input), onConflict)
      onSaved()
    }, '调整失败')

  // One picture or video on either side is enough to show the checkbox. Without media it isn't
  // drawn, and mediaReviewed is sent as false.
  const hasMedia = sides.some(({ images, videoUrl }) => images.length > 0 || videoUrl)
  // The error has two places but appears in one: above while no comparison is open, and next to
  // the submit button once there is one.
  return (
    <article aria-label="人工相似核对">
      <div className="mod-picked">
        <b>{`已选择 ${members.length} 条。`}</b>
        <button
          type="button"
          className="ui-btn is-small"
          disabled={busy || members.length !== 2}
          onClick={() => run(readBoth, '读取失败')}
        >
          打开两份内容核对
        </button>
      </div>
      <p className="mod-sum">合并要求所有不同内容之间均有有效重复证据；拆分只调整所选记录，不删除历史。</p>
      {sides.length !== 2 && <ErrorLine text={error} />}
      {sides.length === 2 && (
        <form ref={arrive} tabIndex={-1} aria-label="成对核对" onSubmit={save}>
          <div className="mod-sides">
            {sides.map((side, index) => (
              <section key={side.id}>
                <h3>{`${sideNames[index]}：${side.title}`}</h3>
                <small>{`原稿版本 ${side.postVersion}`}</small>
                <div>
                  <p className="mod-prose">{side.body}</p>
                  <Photos addresses={side.images} alt={() => '相似核对原图'} />
                  {side.videoUrl && <NoteVideo src={side.videoUrl} />}
                </div>
                <TextArea
                  label={`${sideNames[index]}原文证据`}
                  required
                  maxLength={1000}
                  rows={2}
                  disabled={busy}
                  value={evidence[index]}
                  onChange={({ target }) => setEvidence(evidence.with(index, target.value))}
                />
              </section>
            ))}
          </div>
          <div className="ui-stack mod-relation">
            <Choice
              label="内容关系"
              options={relations}
              value={relation}
              disabled={busy}
              onChange={setRelation}
            />
            <TextArea
              label="人工核对说明"
              required
              maxLength={2000}
              disabled={busy}
              value={note}
              onChange={({ target }) => setNote(target.value)}
            />
            {hasMedia && (
              <label className="mod-check">
                <input
                  type="checkbox"
                  className="ui-check"
                  checked={isReviewed}
                  disabled={busy}
                  onChange={({ target }) => setReviewed(target.checked)}
                />
                <span>已查看两份内容的全部媒体</span>
              </label>
            )}
            <ErrorLine text={error} />
            <button type="submit" className="ui-btn is-primary" disabled={busy}>
              保存成对核对
            </button>
          </div>
        </form>
      )}
      <div className="ui-stack mod-regroup">
        <TextArea
          label="分组调整说明"
          maxLength={2000}
          disabled={busy}
          value={note}
          onChange={({ target }) => setNote(target.value)}
        />
        <div className="mod-end">
          <button
            type="button"
            className="ui-btn"
            disabled={busy || members.length < 2 || !note.trim()}
            onClick={() => regroup('merge')}
          >
            将所选记录并为新组
          </button>
          <button
            type="button"
            className="ui-btn"
            disabled={busy || !note.trim()}
            onClick={() => regroup('split')}
          >
            将所选记录拆成独立组
          </button>
        </div>
      </div>
    </article>
  )
}
