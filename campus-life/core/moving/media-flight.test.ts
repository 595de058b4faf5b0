// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { startMediaFlight } from './media-flight'

test('a picture flies to where it will stand, though its page still grows out of the card', async () => {
  document.body.innerHTML = `
    <article><img data-shared-media="shop:7"></article>
    <div class="shop-detail"><img data-shared-target="shop:7"></div>`
  let isGrowing = false
  const flights: Keyframe[][] = []
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as never)
  // The detail picture measures 390 wide until its page starts to animate and 160 from then on, so
  // the widths checked below tell whether the end of the flight was read before the page shrank to
  // the card.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
    const isDetail = this.closest('.shop-detail') !== null
    return new DOMRect(0, 0, isDetail && !isGrowing ? 390 : 160, 200)
  })
  Element.prototype.animate = function (this: Element, frames: Keyframe[]) {
    if (this.matches('.shop-detail')) isGrowing = true
    else flights.push(frames)
    return { finished: Promise.resolve(), cancel() {} }
  } as never

  startMediaFlight({ key: 'shop:7', update() {}, reverse: false })
  // The flight starts after a frame and a search for the target, so it isn't there yet when
  // startMediaFlight returns.
  await vi.waitFor(() => expect(flights).toHaveLength(1))
  expect(flights[0]!.map(({ width }) => width)).toEqual(['160px', '390px'])
})
