/*
 * Lets a member review the others of a team, one person after another. The draft is held in state
 * and bound to a person; before it is used it is checked against targets, which the parent passes
 * in anew as reviews arrive. Sending goes through live.mutate with a request id, and after success
 * the draft moves on to the next person. When nobody is left, a closing message takes the place of
 * the form.
 */
import { type FormEvent, useState } from 'react'
import { ROOM_REVIEW_TAGS } from '../../../contracts/rooms'
import {
  Avatar,
  Icon,
  icons,
  type LiveWorkspace,
  NewErrorLine,
  personDisplay,
  TextArea,
  TrappedModal,
  translate,
  translateTemplate,
  useRequestId,
  useUiLanguage,
} from '../../core'
import type { RoomEntity } from './read-teams'

/**
 * An empty draft. Zero stars means that none were chosen yet and blocks sending; without a person
 * the dialog shows that all is done.
 */
const about = (person?: string) => ({ person, stars: 0, tags: [] as string[], comment: '' })

interface Props {
  room: RoomEntity
  /** Who was there and has no word of ours yet. */
  targets: string[]
  /**
   * Supplies names for the people, the busy flag that locks the submit button, and the mutation
   * itself.
   */
  live: LiveWorkspace
  onClose(): void
}

export function ReviewDialog({ room, targets, live, onClose }: Props) {
  useUiLanguage()
  // This is the draft as it was last stored, perhaps for somebody who has dropped out of targets.
  // Everything below reads review instead. Pressing a person's chip stores an empty draft, so
  // stars, tags and text don't wander from one person to another.
  const [written, setReview] = useState(() => about(targets[0]))
  const requestId = useRequestId()
  // What was said of somebody whose review has arrived after all isn't meant for the next.
  const review = written.person && targets.includes(written.person) ? written : about(targets[0])
  // The target is undefined when targets is empty, and that decides between the form and the
  // closing message.
  const { person: target, stars, tags, comment } = review

  async function send(event: FormEvent) {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault()
    // The button is disabled without stars, but the check also narrows target to a string for the
    // input below.
    if (!target || !stars) return
    const input = { id: room.id, targetId: target, stars, tags, comment: comment.trim() }
    // A refused review leaves the draft as it is and the request id unrenewed, so one can press
    // again without writing everything anew.
    if (!(await live.mutate('room.review', input, requestId.of(input)))) return
    // The next review is a request of its own and needs a new id.
    requestId.renew()
    // The person just reviewed may still be in targets, so they are skipped by hand: with A and B,
    // sending A leads to B. If there is nobody else, the draft has no person and the choice falls
    // back on targets.
    const next = about(targets.find((person) => person !== target))
    // while it was sent, somebody may have begun with another person
    setReview((now) => (now.person === target ? next : now))
  }
  // Spreads review and not written: after a draft has lost its person, the first change must store
  // the replacement that is on the screen. The star buttons and the text field do the same.
  const toggle = (tag: string) =>
    setReview({ ...review, tags: tags.includes(tag) ? tags.filter((one) => one !== tag) : [...tags, tag] })

  return (
    <TrappedModal title="评价组队伙伴" onClose={onClose}>
      {target ? (
        <form onSubmit={send}>
          <div className="ui-sheet-body review-form">
            <p className="ui-small ui-soft review-about">
              <b>{room.data.title}</b> {translate('· 只有已完成队伍的成员可以互评，每位搭子只评价一次。')}
            </p>
            <fieldset>
              <legend>{translate('评价对象')}</legend>
              <div className="review-who">
                {targets.map((person) => {
                  // The last argument is the word for somebody whom the workspace has no name for.
                  const shown = personDisplay(live.data, person, '同学')
                  return (
                    <button
                      key={person}
                      type="button"
                      className="ui-chip"
                      aria-pressed={person === target}
                      onClick={() => setReview(about(person))}
                    >
                      <Avatar {...shown} personId={person} className="is-s" />
                      {shown.name}
                    </button>
                  )
                })}
              </div>
            </fieldset>
            <fieldset>
              <legend>{translate('本次体验')}</legend>
              <fieldset className="review-stars" aria-label={translate('星级评价')}>
                {[1, 2, 3, 4, 5].map((star) => (
                  <button
                    key={star}
                    type="button"
                    aria-label={translateTemplate`${star} 星`}
                    aria-pressed={star === stars}
                    className={star <= stars ? 'is-on' : undefined}
                    onClick={() => setReview({ ...review, stars: star })}
                  >
                    <Icon of={icons.star} size={28} filled={star <= stars} />
                  </button>
                ))}
                <output>{stars ? translateTemplate`${stars} / 5 星` : translate('请选择 1 至 5 星')}</output>
              </fieldset>
            </fieldset>
            <fieldset>
              <legend>{translate('印象标签（可选）')}</legend>
              <div className="review-who">
                {ROOM_REVIEW_TAGS.map((tag) => (
                  <button
                    key={tag}
                    type="button"
                    className="ui-chip"
                    aria-pressed={tags.includes(tag)}
                    onClick={() => toggle(tag)}
                  >
                    {translate(tag)}
                  </button>
                ))}
              </div>
            </fieldset>
            <TextArea
              label="想说的话（可选）"
              rows={3}
              maxLength={300}
              placeholder="分享这次合作的真实感受"
              value={comment}
              onChange={(event) => setReview({ ...review, comment: event.target.value })}
            />
            <NewErrorLine live={live} />
          </div>
          <div className="ui-sheet-foot">
            <button type="button" className="ui-btn" onClick={onClose}>
              {translate('稍后评价')}
            </button>
            <button type="submit" className="ui-btn is-primary ui-grow" disabled={!stars || live.busy}>
              {translate('提交评价')}
            </button>
          </div>
        </form>
      ) : (
        <>
          <div className="ui-sheet-body">
            <p className="ui-head">{translate('本次评价已完成')}</p>
            <p>{translate('你已评价这支队伍中的所有其他成员。')}</p>
          </div>
          <div className="ui-sheet-foot">
            <button type="button" className="ui-btn is-primary ui-grow" onClick={onClose}>
              {translate('完成')}
            </button>
          </div>
        </>
      )}
    </TrappedModal>
  )
}
