/*
 * Shows a card for each of one's own confirmed bookings that carries a proposed slot, with buttons
 * to keep the old time or accept the new one. The cards are derived from the workspace on each
 * render and no answer is remembered here, so a card goes away when the data no longer holds the
 * proposal.
 */
import { Banner, entitiesOf, formatBeijing, translate, useNow, useUiLanguage, useWorkspace } from '../../core'
import './coffee.css'

/** What teachers propose instead of the hour that was booked: one press answers. */
export function StudentCoffeeChanges() {
  useUiLanguage()
  const live = useWorkspace()
  const now = useNow()
  const me = live.data?.account.id
  const slots = entitiesOf(live.data, 'coffeeSlot')
  const moves = entitiesOf(live.data, 'coffeeBooking').filter(
    ({ ownerId, data }) => ownerId === me && data.status === 'confirmed' && data.proposedSlotId,
  )
  // Called while rendering, it only builds the handler for one booking and one answer; the change
  // is sent on the press.
  const answer = (id: string, accept: boolean) => () => live.mutate('coffee.answer', { id, accept })
  return (
    <>
      <Banner text={live.error} tone="bad">
        <button type="button" onClick={live.refresh}>
          {translate('重试')}
        </button>
      </Banner>
      {moves.map(({ id, data: { proposedSlotId, reason } }) => {
        const slot = slots.find((one) => one.id === proposedSlotId)
        // A slot that can't be found does not count as over: accepting is then shown but disabled,
        // whereas a slot that has begun loses the button. Keeping the old time is offered in both
        // cases.
        const isOver = !!slot && Date.parse(slot.data.startAt) <= now
        const time = { month: 'long', day: 'numeric', hour: '2-digit', minute: '2-digit' } as const
        return (
          <section key={id} className="ui-card coffee-move">
            <h2 className="ui-head">{translate('老师提出 Coffee Chat 改期')}</h2>
            <p>
              {translate('新时间：')}
              {slot ? formatBeijing(slot.data.startAt, time) : translate('时段信息暂不可用')}
            </p>
            <p className="ui-soft">{reason}</p>
            <div>
              <button type="button" className="ui-btn" disabled={live.busy} onClick={answer(id, false)}>
                {translate('保留原时间')}
              </button>
              {!isOver && (
                <button
                  type="button"
                  className="ui-btn is-primary"
                  disabled={live.busy || !slot}
                  onClick={answer(id, true)}
                >
                  {translate('接受改期')}
                </button>
              )}
            </div>
          </section>
        )
      })}
    </>
  )
}
