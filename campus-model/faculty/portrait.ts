/*
 * Draws a person as an SVG string, put together from fixed paths and a stream of draws seeded by
 * the id. The ground is chosen first, then colours, hair, clothes and extras, all from that one
 * stream, so the order of the draws decides the face. Nearly every shape goes through lit, which
 * gives it a pale rim. The figure is always drawn looking to the right, and only the last step
 * scales it and may mirror it.
 */
import { chance } from '../plan/chance'

/** The light falls from where people look to, and draws a pale edge along everything. */
const light = '#f3e2c2'

/**
 * The order counts: drawPortrait uses only the first three for nine portraits in ten.
 */
const skins = ['#d9a887', '#cf9b78', '#e2b694', '#b98361', '#96664a']
const hairs = {
  young: ['#33271f', '#2b2624', '#4a3627', '#3a2c2a', '#6b4a32'],
  old: ['#a9a59a', '#c9c3b4', '#85807a', '#d9d3c6'],
}
const clothes = [
  '#5c5e50',
  '#c0715a',
  '#426467',
  '#33484d',
  '#b88a45',
  '#7b5a55',
  '#6f7f6a',
  '#d8ccb2',
  '#54607a',
  '#8d6a7a',
]
const shirts = ['#efe6d2', '#c9d6d2', '#e2c8a4', '#8fa9aa']

/**
 * Counts on through all portraits of a run, so no two clip paths in a picture share an id. The
 * number appears only in the SVG text and does not alter what is seen.
 */
let clips = 0

/** Painted twice: the light first, then the colour a little aside. */
function lit(path: string, colour: string, aside = -1.3) {
  // The coloured copy moves left by aside and down by 1 but is cut to the original outline, so the
  // light below stays visible as a thin rim on the right and upper edges. A positive aside would
  // put the rim on the left.
  const clip = `c${clips++}`
  return `<clipPath id="${clip}"><path d="${path}"/></clipPath><path d="${path}" fill="${light}"/><g clip-path="url(#${clip})"><path d="${path}" fill="${colour}" transform="translate(${aside} 1)"/></g>`
}

const strokes = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

/** A head that looks to the right; its ear is at 52, 62. */
const face =
  'M58 33c8 0 15 4 18 10 2 4 2 8 3 12 1 3 5 7 5 9 0 2-4 2-4 4 0 2 1 4 0 7-1 4-2 8-5 10-4 2-9 0-13-2-6-4-12-9-15-16-3-8-4-19 0-26 2-5 6-8 11-8z'
const neck = 'M45 66l17 17c0 8 1 14 4 21l-29 4c4-9 6-18 5-30z'

const hairstyles: Record<string, string> = {
  short: 'M75 43c-3 4-9 5-14 7-4 3-5 8-8 11-1 5-4 9-7 12-6-5-10-14-10-23 0-13 9-23 22-23 9 0 17 6 17 16z',
  swept: 'M78 41c-6 5-15 4-21 8-3 3-2 8-5 11-1 5-3 8-5 11-7-5-12-13-11-23 1-14 11-24 25-23 10 0 18 7 17 16z',
  bob: 'M76 42c-6 3-11 4-15 9-4 6-2 14-5 21-2 6-7 11-14 11-8-8-11-22-9-34 2-14 12-24 25-23 9 0 17 6 18 16z',
  long: 'M76 42c-6 3-11 4-15 9-4 6-3 14-5 21-2 10 1 22-5 36-7 3-16 1-21-3 4-18-1-38 1-54 2-15 13-26 27-25 9 0 17 6 18 16z',
  receding: 'M62 36c-3 5-8 8-9 14-1 4 0 8-2 11-1 4-3 7-5 9-6-5-10-12-10-21 0-9 7-19 16-19 5 0 9 2 10 6z',
  curly:
    'M77 43c-4 5-9 2-13 7-4 1-3 8-8 9 0 6-3 10-8 11-5 0-9-4-9-9-5-3-6-9-3-13-3-6 0-13 6-14 2-7 10-10 16-7 7-4 15 0 17 6 3 2 4 7 2 10z',
}
const extras: Record<string, string> = {
  bun: 'M39 38c-3-7-13-7-16-1-3 7 3 13 10 12 5-1 8-6 6-11z',
  tail: 'M38 40c-10 0-16 8-17 19-1 15 3 25 1 40 9-8 14-22 13-36 0-9 1-14 6-18z',
}

const body = 'M42 92c-16 5-26 13-31 30-4 12-5 26-5 44h98c1-20-1-39-8-51-6-10-18-18-30-22-8 4-17 4-24-1z'
const sleeve = 'M24 118c7-6 17-3 20 7 3 11 2 26 3 42H16c-1-18 0-39 8-49z'

/** What lies behind: the lake, shelves, leaves, or a wall in the evening light. */
function drawGround(kind: number, random: () => number) {
  // Rounded to one decimal, which keeps the SVG short: a draw of 0.5 between 6 and 30 gives 18.
  const between = (from: number, to: number) => Math.round((from + random() * (to - from)) * 10) / 10
  const many = (count: number, draw: (index: number) => string) =>
    Array.from({ length: count }, (_, index) => draw(index)).join('')
  if (kind === 0) {
    const glints = many(16, () => {
      const y = between(74, 152)
      const x = between(-10, 110)
      // The opacity is slipped in before the closing "/>", so this relies on strokes returning a
      // single tag that ends that way.
      return strokes(`M${x} ${y}h${between(6, 30)}`, light, 1).replace(
        '/>',
        ` opacity="${between(0.25, 0.8)}"/>`,
      )
    })
    return `<path d="M0 0h120v156H0z" fill="url(#sky)"/><path d="M0 52q22-14 46-6t40-8 34 6v26H0z" fill="#a9c1bf"/><path d="M0 62q8-8 15-3 7-8 15-1 8-9 17 0 9-6 16 0 8-9 16-1 8-7 15 0 9-8 26 1v14H0z" fill="#8aaca0"/><path d="M0 70h120v86H0z" fill="url(#lake)"/>${glints}`
  }
  if (kind === 1) {
    const bindings = ['#a4503f', '#36586e', '#c99a4a', '#d8ccb2', '#5f7a6d', '#7c3f38', '#8fb0b0']
    const shelves = many(4, (row) => {
      // Starts a little outside the left edge and adds books until 120 is passed; the view box
      // cuts off what sticks out. The shelves lie at 34, 76, 118 and 160, so of the lowest row
      // only the books show, not the board.
      let x = -2
      let books = ''
      while (x < 120) {
        const width = between(4, 8)
        const height = between(22, 33)
        const colour = bindings[Math.floor(random() * bindings.length)]
        books += `<path d="M${x} ${row * 42 + 34 - height}h${width - 0.6}v${height}h-${width - 0.6}z" fill="${colour}"/>`
        x += width
      }
      return `${books}<path d="M0 ${row * 42 + 34}h120v3H0z" fill="#e2bd85"/>`
    })
    return `<path d="M0 0h120v156H0z" fill="#6f5d49"/><g opacity=".8">${shelves}</g><path d="M0 0h120v156H0z" fill="url(#dusk)"/>`
  }
  if (kind === 2) {
    const leaves = many(15, (index) => {
      const [x, y, turn] = [between(-6, 126), between(4, 150), between(-70, 70)]
      const colour = ['#4f8a62', '#6ba06a', '#3c7058', '#8db777'][index % 4]
      // Going round by index spreads the four greens evenly, where a draw might favour one.
      return `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${between(0.8, 1.5)})">${lit('M0 16c-9-9-9-22 0-34 9 12 9 25 0 34z', colour!)}${strokes('M0 14V-14', light, 0.6)}</g>`
    })
    return `<path d="M0 0h120v156H0z" fill="url(#garden)"/>${leaves}<path d="M0 0h120v156H0z" fill="#dfe5cf" opacity=".28"/>`
  }
  // Every other kind ends here: two slanting beams, 10 apart at the top, that fall to the left.
  const beam = between(20, 70)
  return `<path d="M0 0h120v156H0z" fill="url(#wall)"/><path d="M${beam} 0h26l-40 156h-34z" fill="${light}" opacity=".3"/><path d="M${beam + 36} 0h12l-40 156h-16z" fill="${light}" opacity=".22"/>`
}

const shades = `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="#7fabb6"/><stop offset=".45" stop-color="#f6e8cb"/></linearGradient>
<linearGradient id="lake" x2="0" y2="1"><stop stop-color="#b5cfc6"/><stop offset="1" stop-color="#5b9199"/></linearGradient>
<linearGradient id="garden" x2="0" y2="1"><stop stop-color="#d6dfc2"/><stop offset="1" stop-color="#8fb39b"/></linearGradient>
<linearGradient id="wall" x2="1" y2="1"><stop stop-color="#cdb08a"/><stop offset="1" stop-color="#9c8468"/></linearGradient>
<linearGradient id="dusk" x2="1" y2="0"><stop stop-color="#5a4a39" stop-opacity=".5"/><stop offset="1" stop-color="#f6e0b4" stop-opacity=".35"/></linearGradient>
<linearGradient id="fold" x2="1" y2="0"><stop stop-color="#2c2a26" stop-opacity=".34"/><stop offset=".7" stop-color="#2c2a26" stop-opacity="0"/></linearGradient>`

/** A person by a window, in the hand of the campus's other pictures. The same id gives the same face. */
export function drawPortrait(id: string, { isWoman, age }: { isWoman: boolean; age: number }) {
  const random = chance(`portrait ${id}`)
  const pick = <One>(list: One[]) => list[Math.floor(random() * list.length)]!
  const ground = drawGround(Math.floor(random() * 4), random)
  // A tenth of the portraits choose from all five, so the last two come up in about 2% each and
  // the first three in about 32% each.
  const skin = pick(skins.slice(0, random() < 0.9 ? 3 : 5))
  // In createPeople only full, guest, visiting and retired professors reach such an age, so all
  // others have dark or brown hair.
  const hair = pick(age > 0.62 ? hairs.old : hairs.young)
  const style = pick(
    isWoman
      ? ['bob', 'long', 'swept', 'swept', 'curly']
      : age > 0.6
        ? ['short', 'receding', 'swept']
        : ['short', 'swept', 'curly', 'short'],
  )
  // False unless a woman has swept hair, and in that case no draw is taken, so later choices
  // depend on the style as well.
  const extra = isWoman && style === 'swept' && pick(['bun', 'tail'])
  const coat = pick(clothes)
  const shirt = pick(shirts)
  const collar = pick(['shirt', 'roll', 'scarf', 'open'])
  const shade = (path: string) => `<path d="${path}" fill="url(#fold)"/>`

  // All four collars are built each time and one is kept. This takes no draws; it only moves the
  // clip counter on.
  const dress = {
    shirt: lit('M41 88l24 14 5-12 5 8-9 18-27-20z', shirt, -0.8),
    roll: lit('M41 84c8 7 17 9 26 5l3 11c-10 6-22 4-31-4z', coat, -1),
    scarf: `${lit('M37 86c9 9 22 11 33 5l4 11c-13 8-29 5-40-6z', shirt, -1)}${lit('M58 102l13-2 4 34-13 3z', shirt, -1)}`,
    open: lit('M44 92l22 3-6 26z', shirt, -0.6),
  }[collar]!
  // One lens is enough for a head turned aside, with a line back to the ear.
  const glasses =
    random() < 0.36
      ? strokes('M69 58a4.4 5.4 0 1 0 8.8 0a4.4 5.4 0 1 0-8.8 0M69 57l-16 2', '#3a302a', 1.1)
      : ''
  const beard =
    !isWoman && random() < 0.16
      ? lit('M55 68c4 4 12 5 17 4 4-1 7 0 8 2 0 6-3 13-8 14-7 1-16-8-17-20z', hair, -0.8)
      : ''

  // Later shapes cover earlier ones: a tail lies behind everything, the coat hides the foot of the
  // neck, the face overlaps the collar, and the hair comes last, over the edge of a bun.
  const person = `${extra === 'tail' ? lit(extras.tail!, hair) : ''}<path d="${neck}" fill="${skin}"/><path d="${neck}" fill="#5b3a2a" opacity=".25"/>
${lit(body, coat)}${shade(body)}${lit(sleeve, coat)}${dress}${lit(face, skin, -1.5)}
<path d="M48 62a4.5 6.5 0 1 0 9 0a4.5 6.5 0 1 0-9 0" fill="#7a4a34" opacity=".3"/>
${beard}${glasses}${extra === 'bun' ? lit(extras.bun!, hair) : ''}${lit(hairstyles[style]!, hair)}`
  const size = 0.95 + random() * 0.12
  // With -1 the figure is mirrored and measured from 116 instead of 4, so it stays in the picture,
  // and its light changes sides with it.
  const side = random() < 0.5 ? 1 : -1
  // The shift upwards makes up for the size: whatever the scale, the height 60 of the drawing,
  // about that of the ear, lands at 66, so heads stay level from one portrait to the next.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 156" width="240" height="312"><defs>${shades}</defs>${ground}<g transform="translate(${side > 0 ? 4 : 116} ${6 - (size - 1) * 60}) scale(${side * size} ${size})">${person}</g></svg>`
}
