// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { createLocateControl } from './own-location'

/**
 * Either a fix, an error with its code, or an answer that the test gives by hand.
 */
type Answer = { accuracy: number; latitude?: number } | { code: number } | 'later'

let button: HTMLButtonElement
beforeEach(() => {
  // A new button per test, because the control of the test before still listens on the old one.
  button = document.createElement('button')
})

/**
 * Builds a control, presses once and returns the reported states. The answers are used up in
 * order, one per request, so a table row with two answers expects a second request.
 */
function locate(answers: Answer[], { inside = true, secure = true, service = true } = {}) {
  const states: string[] = []
  const late: (() => void)[] = []
  const geolocation = {
    getCurrentPosition(found: PositionCallback, failed?: PositionErrorCallback | null) {
      const answer = answers.shift()!
      // A code marks an error. A fix may override the default coordinates, as the row with
      // latitude 91 does.
      const give = (one: Exclude<Answer, 'later'>) =>
        'code' in one
          ? failed?.(one as GeolocationPositionError)
          : found({ coords: { latitude: 27, longitude: 151, ...one } } as unknown as GeolocationPosition)
      // The other answers arrive during the call itself, so the states are complete as soon as the
      // click returns.
      if (answer === 'later') late.push(() => give({ accuracy: 10 }))
      else give(answer)
    },
  }
  const control = createLocateControl({
    button,
    geolocation: service ? geolocation : undefined,
    secure,
    lifecycle: new EventTarget(),
    onPosition: () => inside,
    onClear() {},
    onState: ({ state, accuracy }) => states.push(accuracy === undefined ? state : `${state} ${accuracy}`),
  })
  button.click()
  return { states, late, control }
}

test.each([
  ['a good fix', [{ accuracy: 300 }], ['locating', 'located 300']],
  [
    'a coarse fix, then a better one',
    [{ accuracy: 301 }, { accuracy: 12.6 }],
    ['locating', 'refining', 'located 13'],
  ],
  [
    'the better of two fixes',
    [{ accuracy: 800 }, { accuracy: 900 }],
    ['locating', 'refining', 'located 800'],
  ],
  [
    'a coarse fix and then nothing',
    [{ accuracy: 800 }, { code: 3 }],
    ['locating', 'refining', 'located 800'],
  ],
  ['too coarse', [{ accuracy: 1001 }, { accuracy: 1001 }], ['locating', 'refining', 'imprecise']],
  ['refused', [{ code: 1 }], ['locating', 'denied']],
  ['no answer in time, twice', [{ code: 3 }, { code: 3 }], ['locating', 'refining', 'timeout']],
  ['no position', [{ code: 3 }, { code: 2 }], ['locating', 'refining', 'unavailable']],
  ['nonsense', [{ accuracy: 5, latitude: 91 }, { code: 2 }], ['locating', 'refining', 'unavailable']],
] as [string, Answer[], string[]][])('%s', (_, answers, states) => {
  // The rows sit on the limits: 300 metres is taken at once while 301 asks again, and 1001 is too
  // coarse even after the second try. 12.6 is reported as 13.
  expect(locate(answers).states).toEqual(states)
})

test('outside, without a service and on an insecure page', () => {
  expect(locate([{ accuracy: 5 }], { inside: false }).states).toEqual(['locating', 'outside'])
  // The first control is still attached to the old button and would answer the click too.
  button = document.createElement('button')
  expect(locate([], { service: false }).states).toEqual(['unsupported'])
  button = document.createElement('button')
  // Both are lacking here, which shows that the insecure page is reported before the missing
  // service.
  expect(locate([], { secure: false, service: false }).states).toEqual(['insecure'])
})

test('an answer that comes after the second press changes nothing', () => {
  const { states, late } = locate(['later'])
  button.click()
  // The answer was asked for before the second press, so it belongs to a run that has ended.
  late[0]!()
  expect(states).toEqual(['locating', 'idle'])
})
