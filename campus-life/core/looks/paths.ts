/** Outline icons on a grid of 24; every entry is the path of one drawing. */

export const home = 'M4 11.2 12 4.5l8 6.7M6 9.8V19h12V9.8M10 19v-5h4v5'
/**
 * A full circle takes two arcs, because an arc that ends where it starts draws nothing. The first
 * goes 17 down, twice the radius of 8.5, and the second, whose `a` is implied, comes back up.
 */
export const compass = 'M12 3.5a8.5 8.5 0 1 0 0 17 8.5 8.5 0 0 0 0-17zM15.4 8.6l-2 4.8-4.8 2 2-4.8z'
export const flag = 'M6 20.5V4M6 5c4-2 7 2 12 0v8.5c-5 2-8-2-12 0'
export const chat =
  'M4 11.6C4 7.7 7.6 4.7 12 4.7s8 3 8 6.9-3.6 6.9-8 6.9c-1 0-2-.2-2.9-.5L5 19.8l.9-3.5A6.4 6.4 0 0 1 4 11.6z'
/**
 * The `s` curve mirrors the control point before it, which keeps the shoulders smooth where the
 * halves meet at 12, 14.4. The line has no `z`, so no stroke joins its two ends.
 */
export const user =
  'M12 12a3.8 3.8 0 1 0 0-7.6 3.8 3.8 0 0 0 0 7.6zM4.8 20c.6-3.6 3.5-5.6 7.2-5.6s6.6 2 7.2 5.6'
/**
 * The second figure is just an open arc and a piece of shoulder on the right; whole outlines would
 * run through the first one.
 */
export const users =
  'M9 11.6a3.3 3.3 0 1 0 0-6.6 3.3 3.3 0 0 0 0 6.6zM2.8 19c.5-3.2 2.9-4.9 6.2-4.9s5.7 1.7 6.2 4.9M15.5 5.3a3.2 3.2 0 0 1 0 6M17.6 14.5c2 .6 3.3 2.1 3.6 4.5'
/**
 * The circle is centred on 10.8, 10.8 with a radius of 6.5. The handle begins 4.8 further along
 * both axes, about 6.8 away, so it stays outside the ring.
 */
export const search = 'M10.8 17.3a6.5 6.5 0 1 0 0-13 6.5 6.5 0 0 0 0 13zM15.6 15.6 20 20'
export const bell = 'M6 16.5V11a6 6 0 0 1 12 0v5.5l1.5 1.5h-15zM10 20.5h4'
export const plus = 'M12 5v14M5 12h14'
/**
 * The same bar as in `plus`, so it stays in place when one drawing replaces the other.
 */
export const minus = 'M5 12h14'
export const close = 'M6 6l12 12M18 6 6 18'
/**
 * Mirrors `next` about x = 12: 14.5 becomes 9.5, and 8 becomes 16. Change both together; `down`
 * and `up` are paired the same way about y = 12.
 */
export const back = 'M14.5 5 8 12l6.5 7'
export const next = 'M9.5 5 16 12l-6.5 7'
export const down = 'M5.5 9.5 12 16l6.5-6.5'
export const up = 'M5.5 14.5 12 8l6.5 6.5'
/**
 * Three real circles of radius .45, centred on 5.5, 12 and 18.5. Each starts at its left edge,
 * hence 5.05 for the first. They have an area, so they don't depend on the stroke's caps to be
 * seen.
 */
export const more =
  'M5.05 12a.45 .45 0 1 0 .9 0a.45 .45 0 1 0 -.9 0M11.55 12a.45 .45 0 1 0 .9 0a.45 .45 0 1 0 -.9 0M18.05 12a.45 .45 0 1 0 .9 0a.45 .45 0 1 0 -.9 0'
/**
 * A second decimal point starts a new number: `2.9.8` is 2.9 and .8, and `2.1.8` is 2.1 and .8.
 * Losing one of these points would shift every value after it.
 */
export const heart =
  'M12 19.5C7 16 4 13 4 9.5A4.3 4.3 0 0 1 8.3 5.2c1.6 0 2.9.8 3.7 2.1.8-1.3 2.1-2.1 3.7-2.1A4.3 4.3 0 0 1 20 9.5c0 3.5-3 6.5-8 10z'
export const bookmark = 'M6.5 4.5h11v15.5L12 16l-5.5 4z'
export const share = 'M12 15V4M8 7.5 12 3.8l4 3.7M5.5 12v7.5h13V12'
export const camera = 'M4 8h3.5L9 5.5h6L16.5 8H20v11H4zM12 16.3a3.2 3.2 0 1 0 0-6.4 3.2 3.2 0 0 0 0 6.4z'
/**
 * The `h.01` at the end is a line with almost no length. It shows as a dot only when the stroke
 * has round or square caps; several drawings below rely on the same thing.
 */
export const image = 'M4 5h16v14H4zM4 16l4.5-4.5 4 4 2.5-2.5 5 5M15.5 9h.01'
export const send = 'M4.5 11.5 20 4.5l-5 15.5-3.5-6.5zM11.5 13.5 20 4.5'
/**
 * The ring, centred on 12, 12 with a radius of 8.2, is repeated in `done`, `info`, `block`, `help`
 * and `basketball`. Resizing it in one makes that one stand out among the others.
 */
export const clock = 'M12 3.8a8.2 8.2 0 1 0 0 16.4 8.2 8.2 0 0 0 0-16.4zM12 7.5V12l3 2'
/**
 * The curves rise from the tip to 18.5, 10 and come back from 5.5, 10. Between them lies a half
 * circle, 13 wide for a radius of 6.5.
 */
export const pin =
  'M12 20.5c4.3-4.3 6.5-7.5 6.5-10.5a6.5 6.5 0 0 0-13 0c0 3 2.2 6.2 6.5 10.5zM12 12.2a2.3 2.3 0 1 0 0-4.6 2.3 2.3 0 0 0 0 4.6z'
export const calendar = 'M4.5 6h15v13.5h-15zM4.5 10.2h15M8.5 3.8V7.5M15.5 3.8V7.5'
export const table = 'M4 5h16v14H4zM4 9.7h16M9.3 5v14M14.7 5v14'
export const coffee =
  'M5 9h11.5v5.5a4.5 4.5 0 0 1-4.5 4.5H9.5A4.5 4.5 0 0 1 5 14.5zM16.5 10.5h1.3a2.3 2.3 0 0 1 0 4.6h-1.4M8.5 3.5c-.8 1 .8 1.7 0 3M12.5 3.5c-.8 1 .8 1.7 0 3'
export const assist = 'M4 6h16v11h-8l-4 3.2V17H4zM7.5 11.5c1.5 0 1.5-1.3 3-1.3s1.5 1.3 3 1.3 1.5-1.3 3-1.3'
export const map = 'M4 6.5 9.5 4.5l5 2 5.5-2v13l-5.5 2-5-2L4 19.5zM9.5 4.5v13M14.5 6.5v13'
/**
 * The lines break off where the knobs sit. The upper knob covers 12.8 to 17.2, and its line stops
 * at 13 and resumes at 17, so nothing crosses the inside.
 */
export const settings =
  'M4 7.5h9M17 7.5h3M4 16.5h3M11 16.5h9M15 9.7a2.2 2.2 0 1 0 0-4.4 2.2 2.2 0 0 0 0 4.4zM9 18.7a2.2 2.2 0 1 0 0-4.4 2.2 2.2 0 0 0 0 4.4z'
export const edit = 'M5 19l.8-3.8L16 5l3 3L8.8 18.2zM13.8 7.2l3 3'
export const trash = 'M5 7h14M9.5 7V4.5h5V7M6.8 7l.8 12.5h8.8L17.2 7M10.2 10.5v5.5M13.8 10.5v5.5'
export const check = 'M5 12.5 10 17.5 19.5 7'
export const done = 'M12 3.8a8.2 8.2 0 1 0 0 16.4 8.2 8.2 0 0 0 0-16.4zM8.3 12.2l2.6 2.6 4.8-5.3'
export const alert = 'M12 4.5 21 19.5H3zM12 10v4.5M12 17h.01'
export const info = 'M12 3.8a8.2 8.2 0 1 0 0 16.4 8.2 8.2 0 0 0 0-16.4zM12 11.2v4.8M12 8h.01'
/**
 * The large-arc flag of 1 takes the long way round and leaves the gap for the arrowhead. With 0
 * there would be only a short arc.
 */
export const refresh = 'M19.5 12a7.5 7.5 0 1 1-2.3-5.4M19.5 4v4h-4'
export const filter = 'M4.5 6.5h15M7.5 12h9M10.5 17.5h3'
export const sort = 'M8 5v14M4.8 15.8 8 19l3.2-3.2M16 19V5M12.8 8.2 16 5l3.2 3.2'
/**
 * The tray `M5 19.5h14` is the same in `upload`, so only the arrow differs between the two.
 */
export const download = 'M12 4v11M7.8 11 12 15.2 16.2 11M5 19.5h14'
export const upload = 'M12 15.5v-11M7.8 8.5 12 4.3l4.2 4.2M5 19.5h14'
export const lock = 'M6 10.5h12v9H6zM8.5 10.5V8a3.5 3.5 0 0 1 7 0v2.5'
export const eye =
  'M3 12c2.3-4 5.3-6 9-6s6.7 2 9 6c-2.3 4-5.3 6-9 6s-6.7-2-9-6zM12 14.8a2.8 2.8 0 1 0 0-5.6 2.8 2.8 0 0 0 0 5.6z'
/**
 * Two arcs of radius 8 join the same two points, one the short way and one the long way; the
 * crescent is what lies between them.
 */
export const moon = 'M19.5 14.2A8 8 0 0 1 9.8 4.5a8 8 0 1 0 9.7 9.7z'
export const run =
  'M14.5 5.8a1.6 1.6 0 1 0 0-3.2 1.6 1.6 0 0 0 0 3.2zM7 10.5l3.3-2.7 3.7.9-2.5 4.8 3.3 2.5-.8 5M11.5 13.5 9.8 17H5.5M14 8.7l2 2.8h3.5'
/**
 * Each bend is a half circle, 6 high for a radius of 3. The opposite sweep flags turn the first to
 * the right and the second to the left.
 */
export const route =
  'M6.5 19.5a2 2 0 1 0 0-4 2 2 0 0 0 0 4zM17.5 8.5a2 2 0 1 0 0-4 2 2 0 0 0 0 4zM8.5 17.5H15a3 3 0 0 0 0-6H9a3 3 0 0 1 0-6h6.5'
export const play = 'M8 5l11 7-11 7z'
/**
 * Two open lines enclose no area, so a fill adds nothing here, unlike in `play` and `stop`.
 */
export const pause = 'M8.5 5.5v13M15.5 5.5v13'
export const stop = 'M6.5 6.5h11v11h-11z'
export const shield = 'M12 3.8 19 6.5v5.3c0 4-2.7 7-7 8.7-4.3-1.7-7-4.7-7-8.7V6.5zM8.8 12l2.3 2.3 4.2-4.6'
/**
 * Only the top sheet is closed. The lower two show just their front edges, 3.7 apart, because the
 * rest would lie behind the sheet above.
 */
export const layers = 'M12 4 20.5 8.5 12 13 3.5 8.5zM4.5 12.8 12 16.7l7.5-3.9M4.5 16.5l7.5 3.9 7.5-3.9'
export const cube = 'M12 3.5 19.5 7.7v8.6L12 20.5 4.5 16.3V7.7zM4.5 7.7 12 12l7.5-4.3M12 12v8.5'
export const ruler = 'M4 15.5 15.5 4 20 8.5 8.5 20zM7.5 12l2 2M10.5 9l2.7 2.7M13.5 6l2 2'
export const walk =
  'M12.8 5.6a1.6 1.6 0 1 0 0-3.2 1.6 1.6 0 0 0 0 3.2zM8 13l.8-4 3.7-1.5 2 3.5 3 1M12 8l-1 5.5 3 2.5 1 4.5M11 13.5 9.8 17 7 20.5'
export const building = 'M5 20V5.5h9V20M14 10h5v10M3 20h18M8 9h3M8 12.5h3M8 16h3'
export const meal =
  'M7.5 3.8v16.4M4.8 3.8v4.5a2.7 2.7 0 0 0 5.4 0V3.8M16.5 20.2V3.8c-2.5 1.4-3.7 4.2-3.5 8.7h3.5'
export const shop = 'M5 9.5h14V20H5zM4 9.5 6 4.5h12l2 5M9.5 20v-5.5h5V20'
/**
 * An outline with arms 5 wide, not two crossing strokes as in `plus`, so it can be filled.
 */
export const cross = 'M9.5 4.5h5v5h5v5h-5v5h-5v-5h-5v-5h5z'
export const book =
  'M12 6.5C10 5 7.5 4.7 4 4.8v13.7c3.5-.1 6 .2 8 1.7 2-1.5 4.5-1.8 8-1.7V4.8c-3.5-.1-6 .2-8 1.7zM12 6.5v13.7'
export const leaf = 'M5.5 18.5C4 11 9 5 19.5 4.5 20 14 14.5 19.5 7 17.5M4.5 20.5C7 16 10 13 14 10.5'
export const tool =
  'M14.5 9.5 5 19M18.5 8.2a4.3 4.3 0 0 1-5.7 2.3 4.3 4.3 0 0 1 4.7-6.3l-2.3 2.3.4 1.9 1.9.4z'
export const desk = 'M4 10.5h16M6 10.5V19M18 10.5V19M9 10.5V6h6v4.5'
export const locate =
  'M12 17.5a5.5 5.5 0 1 0 0-11 5.5 5.5 0 0 0 0 11zM12 3.5v3M12 17.5v3M3.5 12h3M17.5 12h3M12 12h.01'
export const north = 'M12 3.5 17 19.5 12 16l-5 3.5z'
export const expand = 'M9 4.5H4.5V9M15 4.5h4.5V9M9 19.5H4.5V15M15 19.5h4.5V15'
export const star = 'M12 4.2l2.4 5 5.4.7-4 3.8 1 5.4-4.8-2.7-4.8 2.7 1-5.4-4-3.8 5.4-.7z'
export const phone = 'M5 4.8h3.8l1.5 4-2 1.5a11 11 0 0 0 5.4 5.4l1.5-2 4 1.5V19c-8 1-15-6-14.2-14.2z'
export const exit = 'M13.5 4.5H5.5v15h8M10 12h10M16.5 8.5 20 12l-3.5 3.5'
export const inbox = 'M4 13.5 6.5 5h11L20 13.5v6H4zM4 13.5h4.5l1 2.5h5l1-2.5H20'
export const grid = 'M4.5 4.5h6v6h-6zM13.5 4.5h6v6h-6zM4.5 13.5h6v6h-6zM13.5 13.5h6v6h-6z'
export const list = 'M8.5 6.5h11M8.5 12h11M8.5 17.5h11M4.5 6.5h.01M4.5 12h.01M4.5 17.5h.01'
export const menu = 'M4 7h16M4 12h16M4 17h16'
export const offline =
  'M4 4l16 16M8.2 13.2A6 6 0 0 1 12 12M5 10a10.5 10.5 0 0 1 4-2.4M12.5 7A10.5 10.5 0 0 1 19 10M12 17.5h.01'
export const chart = 'M5 19.5V11M10 19.5V5M15 19.5v-6M20 19.5V8.5'
export const medal = 'M12 20.5a5 5 0 1 0 0-10 5 5 0 0 0 0 10zM8.5 11.8 5 4h4.5L12 9l2.5-5H19l-3.5 7.8'
export const heartbeat = 'M3.5 12.5h4l2-5 4 9.5 2.3-4.5h4.7'
export const flame = 'M12 20.5c-3.6 0-6-2.4-6-5.7 0-4 4-5.3 4.2-11 4 2 7.8 6 7.8 11 0 3.3-2.4 5.7-6 5.7z'
export const sun =
  'M12 16a4 4 0 1 0 0-8 4 4 0 0 0 0 8zM12 3v1.5M12 19.5V21M3 12h1.5M19.5 12H21M5.6 5.6l1.1 1.1M17.3 17.3l1.1 1.1M5.6 18.4l1.1-1.1M17.3 6.7l1.1-1.1'
/**
 * The outer figures mirror each other about x = 12, from 5.6 to 18.4. Mirroring an arc also flips
 * its sweep flag, which is why one has 1 and the other 0.
 */
export const group =
  'M12 11a3 3 0 1 0 0-6 3 3 0 0 0 0 6zM6.5 19c.4-3 2.6-4.8 5.5-4.8s5.1 1.8 5.5 4.8M5.6 11.5a2.3 2.3 0 1 1 .9-4.4M18.4 11.5a2.3 2.3 0 1 0-.9-4.4M3 17c.2-1.7 1.1-2.9 2.5-3.4M21 17c-.2-1.7-1.1-2.9-2.5-3.4'
/**
 * The right shoulder stops at 14.9, 15.8 to leave room for the plus sign centred on 18, 12.
 */
export const follow =
  'M10 11.6a3.4 3.4 0 1 0 0-6.8 3.4 3.4 0 0 0 0 6.8zM3.5 19.2c.5-3.3 3-5.1 6.5-5.1 2 0 3.7.6 4.9 1.7M18 9v6M15 12h6'
export const cap =
  'M2.5 9.5 12 5l9.5 4.5L12 14zM6.5 11.5v4.7c1.5 1.5 3.4 2.3 5.5 2.3s4-.8 5.5-2.3v-4.7M21.5 9.5v5'
export const font = 'M5 19 11.5 5h1L19 19M7.5 14h9'
export const system = 'M4 5.5h16v10.5H4zM9 19.5h6M12 16v3.5'
export const fold = 'M4.5 5h15v14h-15zM9.5 5v14M15.5 9.8 13.3 12l2.2 2.2'
export const panel = 'M4 5.5h16v13H4zM9.5 5.5v13'
/**
 * The slash runs from 6.3 to 17.7 on both axes. Its ends lie about 8.1 from the centre, just
 * within the ring of 8.2.
 */
export const block = 'M12 3.8a8.2 8.2 0 1 0 0 16.4 8.2 8.2 0 0 0 0-16.4zM6.3 6.3l11.4 11.4'
export const help =
  'M12 3.8a8.2 8.2 0 1 0 0 16.4 8.2 8.2 0 0 0 0-16.4zM9.7 9.9a2.4 2.4 0 1 1 3.6 2.1c-.9.5-1.3 1-1.3 1.9M12 16.5h.01'
export const arrow = 'M5 12h14M13.5 6.5 19 12l-5.5 5.5'
/**
 * This is `arrow` with x and y exchanged, so a change to one head belongs in the other as well.
 */
export const arrowDown = 'M12 5v14M6.5 13.5 12 19l5.5-5.5'
export const arrowOut = 'M7 17 17 7M8.5 7H17v8.5'
export const external = 'M9 5.5H5.5v13h13V15M13 5h6v6M19 5l-8.5 8.5'
export const reply = 'M9.5 6 4.5 11l5 5M4.5 11H14a5.5 5.5 0 0 1 5.5 5.5V18'
export const compose = 'M19.5 12.5v6h-14v-13h6M10 14l.6-2.8 7-7 2.2 2.2-7 7z'
/**
 * The rear sheet has only its top and right edges; the front one is closed and would cover the
 * rest.
 */
export const copy = 'M8 4.5h11.5V16M4.5 8H16v11.5H4.5z'
export const clip = 'M8.5 5.5h-3V20h13V5.5h-3M8.5 3.8h7v3.5h-7zM8.8 13.3l2.3 2.3 4.2-4.6'
export const file = 'M6.5 3.8h7.5l4 4v12.4h-11.5zM13.5 4v4.2H18M9.5 12.5h5.5M9.5 16h5.5'
export const bill = 'M6 4h12v16l-2-1.3L14 20l-2-1.3L10 20l-2-1.3L6 20zM9 8.5h6M9 12h6M9 15h3.5'
export const mail = 'M3.5 6h17v12.5h-17zM4 6.8l8 6.2 8-6.2'
export const hash = 'M9.5 4.5 7.5 19.5M16.5 4.5l-2 15M5 9.3h14.5M4.5 14.7H19'
/**
 * Six circles built like those of `more`, in columns at 9 and 15 and rows at 6.5, 12 and 17.5.
 */
export const grip =
  'M8.55 6.5a.45 .45 0 1 0 .9 0a.45 .45 0 1 0 -.9 0M14.55 6.5a.45 .45 0 1 0 .9 0a.45 .45 0 1 0 -.9 0M8.55 12a.45 .45 0 1 0 .9 0a.45 .45 0 1 0 -.9 0M14.55 12a.45 .45 0 1 0 .9 0a.45 .45 0 1 0 -.9 0M8.55 17.5a.45 .45 0 1 0 .9 0a.45 .45 0 1 0 -.9 0M14.55 17.5a.45 .45 0 1 0 .9 0a.45 .45 0 1 0 -.9 0'
export const cloud = 'M7.2 18.5h9.6a3.9 3.9 0 0 0 .7-7.7A5.7 5.7 0 0 0 6.6 10.2 4.2 4.2 0 0 0 7.2 18.5z'
export const video = 'M3.5 6.5h11.5v11H3.5zM15 10.5l5.5-3v9l-5.5-3'
export const qr =
  'M4.5 4.5H10V10H4.5zM14 4.5h5.5V10H14zM4.5 14H10v5.5H4.5zM14 14h2.5v2.5M19.5 14v5.5H17M14 19.5h.01'
export const keyboard =
  'M3.5 6.5h17v11h-17zM7 10h.01M10.3 10h.01M13.7 10h.01M17 10h.01M7 14h.01M17 14h.01M10 14h4'
export const wifi = 'M4 10a11.5 11.5 0 0 1 16 0M7 13.3a7.2 7.2 0 0 1 10 0M12 17.5h.01'
export const car =
  'M5 12.2 6.7 7.2A2 2 0 0 1 8.6 5.8h6.8a2 2 0 0 1 1.9 1.4L19 12.2M4 18v-3.8a2 2 0 0 1 2-2h12a2 2 0 0 1 2 2V18zM6 18v1.8M18 18v1.8M7.3 15.1h1.2M15.5 15.1h1.2'
export const dumbbell = 'M9 12h6M5.8 7.2H9v9.6H5.8zM15 7.2h3.2v9.6H15zM3 10.2v3.6M21 10.2v3.6'
export const clapper = 'M4.5 10.5h15v9h-15zM4.5 10.5l-.8-3.3 14.6-3.3.8 3.3zM8.2 6.2l2.4 2.9M13 5.1l2.4 2.9'
export const palette =
  'M12 4a8.2 8.2 0 0 0 0 16.4c1.4 0 1.9-1 1.5-2.1-.5-1.5.3-2.7 1.9-2.7h1.8c2 0 3.2-1.4 3.2-3.4C20.4 7.5 16.8 4 12 4zM8 12.6h.01M9.7 8.7h.01M14 8.1h.01'
export const care =
  'M12 11.8c-2.6-1.7-4-3.1-4-4.9a2.1 2.1 0 0 1 4-1 2.1 2.1 0 0 1 4 1c0 1.8-1.4 3.2-4 4.9zM3.5 14.5h3.7l3.3 2h3a1.5 1.5 0 0 1 0 3H10M14.8 16.7l3.7-1.9a1.5 1.5 0 0 1 1.5 2.5l-6 3.4-10.5-.4'
export const shapes = 'M12 4 16 10.5H8zM5 14h5.5v5.5H5zM16.5 19.7a3 3 0 1 0 0-6 3 3 0 0 0 0 6z'
export const badminton =
  'M8.4 11.5 5 14.9a2.9 2.9 0 0 0 4.1 4.1l3.4-3.4M8.4 11.5l4.1 4.1M8.4 11.5l2-7 3 1.3 2.2 2.6 2.6 2.2 1.3 3-7 2M10.1 13.2l5.5-4.8M13.4 5.8l-3.3 7.4 8.1-2.6'
/**
 * The side seams end on the ring: 6.1, 6.3 is 5.9 across and 5.7 up from the centre, which makes
 * 8.2.
 */
export const basketball =
  'M12 3.8a8.2 8.2 0 1 0 0 16.4 8.2 8.2 0 0 0 0-16.4zM3.8 12h16.4M12 3.8v16.4M6.1 6.3c2.5 3.3 2.5 8.1 0 11.4M17.9 6.3c-2.5 3.3-2.5 8.1 0 11.4'
/**
 * The wave is six pieces of 3 each, from 3 to 21. They alternately fall and rise by 1.3, so it
 * ends at the height where it began.
 */
export const swimming =
  'M15.6 9.3a1.7 1.7 0 1 0 3.4 0a1.7 1.7 0 1 0 -3.4 0M6.5 6.7l4.5-1.5 3.7 7.3M4 14.2l7.6-4.6M3 16.8c1.5 0 1.5 1.3 3 1.3s1.5-1.3 3-1.3 1.5 1.3 3 1.3 1.5-1.3 3-1.3 1.5 1.3 3 1.3 1.5-1.3 3-1.3'
/**
 * Both wheels start at their left edge, so 2.7 and 14.7 with a radius of 3.3 put the centres at 6
 * and 18, evenly about the middle.
 */
export const cycling =
  'M2.7 16.3a3.3 3.3 0 1 0 6.6 0a3.3 3.3 0 1 0 -6.6 0M14.7 16.3a3.3 3.3 0 1 0 6.6 0a3.3 3.3 0 1 0 -6.6 0M13.7 5.2a1.6 1.6 0 1 0 3.2 0a1.6 1.6 0 1 0 -3.2 0M12.2 17v-3.6l-3.4-2.8 3.6-3.2 2.2 2.9h3'
