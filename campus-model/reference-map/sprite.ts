/*
 * Draws the place marks as one SVG row and turns it into a PNG at the wanted pixel ratio. Picture
 * and list both follow the key order of `marks`, which is what ties a name to its drawing.
 */
import {
  mdiBank,
  mdiBriefcase,
  mdiBus,
  mdiDoorOpen,
  mdiMapMarker,
  mdiMedicalBag,
  mdiPineTree,
  mdiShopping,
  mdiSilverwareForkKnife,
  mdiToolbox,
} from '@mdi/js'
import sharp from 'sharp'

/** The mark of each kind of place, white on its colour; `marker` stands for whatever has none. */
const marks: Record<string, [colour: string, drawing: string]> = {
  marker: ['#5f7770', mdiMapMarker],
  dining: ['#c38253', mdiSilverwareForkKnife],
  shop: ['#8974a2', mdiShopping],
  transport: ['#357564', mdiBus],
  health: ['#ae5665', mdiMedicalBag],
  facility: ['#357564', mdiToolbox],
  office: ['#54758c', mdiBriefcase],
  leisure: ['#5b8a55', mdiPineTree],
  culture: ['#487f91', mdiBank],
  entrance: ['#357564', mdiDoorOpen],
  other: ['#5f7770', mdiMapMarker],
}
const size = 20

/**
 * The icons are drawn on a 24-unit grid: scaled by .45 they are 10.8 wide, and an offset of 4.6
 * centres them in the cell of 20. The circle with half its stroke reaches 9.3 from the middle, so
 * neighbours don't touch.
 */
const mark = ([colour, drawing]: (typeof marks)[string], index: number) => `
  <g transform="translate(${index * size})">
    <circle cx="10" cy="10" r="8.6" fill="${colour}" stroke="#fdfdf8" stroke-width="1.4"/>
    <path transform="translate(4.6 4.6) scale(.45)" fill="#ffffff" d="${drawing}"/>
  </g>`

/** All marks in one row, as a picture and a list of where each stands. */
export async function drawSprite(pixelRatio: 1 | 2) {
  const names = Object.keys(marks)
  const [width, height] = [names.length * size, size]
  // The `viewBox` stays the same while the size grows: eleven marks give 220 by 20 pixels, or 440
  // by 40 at ratio 2.
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}"
    width="${width * pixelRatio}" height="${height * pixelRatio}">${Object.values(marks).map(mark).join('')}</svg>`
  const side = size * pixelRatio
  // Positions are in pixels of the finished picture, so at ratio 2 the third mark starts at 80.
  const list = names.map((name, index) => [
    name,
    { x: index * side, y: 0, width: side, height: side, pixelRatio },
  ])
  return {
    picture: await sharp(Buffer.from(drawing)).png({ compressionLevel: 9 }).toBuffer(),
    list: Object.fromEntries(list),
  }
}
