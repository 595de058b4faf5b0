/*
 * Holds the one shared set of materials from which the model's surfaces are painted. Surfaces are
 * grouped under the material object itself, and other modules compare paints by identity, for
 * example to swap roof tiles for their distant colour or to leave out window bars. A paint must
 * therefore be used as it is and never copied. The pictures for tiles, leaves and painted concrete
 * are computed once, when this module is first loaded.
 */
import { paintNormalMap } from '../materials/paint'
import { leafPicture, tilePicture } from './patterns'

export interface Material {
  /** The map chooses a surface's finish and its layer by words in this name. */
  name: string
  /**
   * A hex colour. Those of grass and meadow have to stay equal to the one that grassShade divides
   * by in open-land.ts, because the shades there are quotients meant to be multiplied by it again.
   * If one changes alone, the lawns and the open land take on a wrong tone.
   */
  color: string
  /**
   * From 0 for a mirror to 1 for fully matt. The paints here range from 0.12 for library glass to
   * 1 for the hills, and plain walls leave it out.
   */
  roughness?: number
  /**
   * From 0 to 1, given for roof equipment, window bars and rails alone. A paint without it says
   * nothing about metal here.
   */
  metalness?: number
  /**
   * An encoded picture, as tilePicture and leafPicture return it. Both draw in greys, so they
   * bring light and shadow but no hue; the blue of the roof tiles comes from the colour above.
   */
  colorMap?: Uint8Array
  /**
   * Small bumps in the surface, which change how light falls on it but not its shape. The painted
   * concrete wall has one, and teachingHouse keeps that paint for near and middle views.
   */
  normalMap?: Uint8Array
  /**
   * For thin sheets that can be seen from behind, such as parasol cloth, reeds and the clear
   * pages. Other surfaces rely on the order of their corners to face the right way.
   */
  bothSides?: boolean
  /** Below 1 for what one can see through. */
  opacity?: number
  /** Light of its own. */
  emission?: string
  /** Its shades say how much of it is left at each corner. */
  fades?: boolean
}

/**
 * Hands back the same object, and exists for its types: each entry is checked as a Material, while
 * the keys stay known by name, so a misspelt paint fails to compile. A plain annotation with
 * string keys would lose that.
 */
const paintBox = <Names extends string>(paints: Record<Names, Material>) => paints

/**
 * The names are a contract, not mere labels. The model test searches for several of them, among
 * them the water surface, the pale facade edges, the library podium and crown glass, the skylight,
 * the glazing bands and the PV coverage, so rewording one of these breaks it. Near and distant
 * variants, such as the two roof tiles, are separate entries, because a level chooses between them
 * by object. The white paints for leaves, people and flowers leave their colour neutral.
 */
export const paints = paintBox({
  stone: { name: 'Pale stone walls', color: '#f2ead7' },
  base: { name: 'Stone base course', color: '#cfc6b2' },
  trim: { name: 'Pale stone trim', color: '#fbf7ec' },
  plaster: { name: 'Warm plaster walls', color: '#f4ecda' },
  paintedWall: { name: 'White concrete paint', color: '#f3eee2', normalMap: paintNormalMap() },
  ochre: { name: 'Photo-estimated teaching facade ochre', color: '#c4a16a' },
  concrete: { name: 'Bare concrete', color: '#c3c1b8' },
  hoarding: { name: 'Construction hoarding', color: '#8fb0b4' },

  tiles: { name: 'Roof tiles blue grey', color: '#8fb0c2', roughness: 0.8, colorMap: tilePicture() },
  distantTiles: { name: 'Distant roof tiles', color: '#7d9cae', roughness: 0.8 },
  ridge: { name: 'Roof pale ridge tiles', color: '#a9bfca' },
  eaves: { name: 'Timber eaves', color: '#b9a88c' },
  rim: { name: 'Roof edge stone', color: '#f3ecdc' },
  paleEdge: { name: 'Photo-estimated pale facade edges', color: '#f8f4ea' },
  flatRoof: { name: 'Neutral roof membrane', color: '#c3c8c2' },
  metalRoof: { name: 'Standing seam roof', color: '#9db6c2', roughness: 0.6 },
  equipment: { name: 'Roof equipment', color: '#aeb7b8', roughness: 0.5, metalness: 0.5 },
  solar: { name: 'Photo-observed PV coverage - module count unresolved', color: '#13212d', roughness: 0.3 },

  glass: { name: 'Window glass', color: '#5c8ba3', roughness: 0.2 },
  litGlass: { name: 'Window glass with light', color: '#f2c66a', roughness: 0.3 },
  distantPanes: { name: 'Distant rows of windows', color: '#9fb2b8', roughness: 0.5 },
  pane: { name: 'Distant window panes', color: '#5f8294', roughness: 0.35 },
  band: { name: 'Window glass bands', color: '#5f8da3', roughness: 0.2 },
  observedBand: {
    name: 'Photo-observed glazing bands - opaque approximation',
    color: '#6f97a8',
    roughness: 0.2,
  },
  houseGlass: { name: 'Greenhouse glass', color: '#b9d8d4', roughness: 0.15 },
  bar: { name: 'Window mullion', color: '#5b6d72', roughness: 0.4, metalness: 0.6 },

  libraryGlass: { name: 'Library podium glass', color: '#8fbfd0', roughness: 0.12 },
  libraryBar: { name: 'Library podium mullion', color: '#eef1ee', roughness: 0.4, metalness: 0.2 },
  libraryFascia: { name: 'Library podium fascia', color: '#fbf8f0' },
  crownGlass: { name: 'Library crown edge1 glass', color: '#9fcbd8', roughness: 0.12 },
  crownBar: { name: 'Library crown edge1 mullion', color: '#eef1ee', roughness: 0.4, metalness: 0.2 },
  page: { name: 'Clear sheet marker', color: '#e6f7fb', roughness: 0.3, bothSides: true, opacity: 0.5 },
  spineBlue: { name: 'Book spines blue', color: '#6fa0ad' },
  spineRed: { name: 'Book spines red', color: '#c98f78' },
  spineCream: { name: 'Book spines cream', color: '#d9cfa8' },
  pageEdge: { name: 'Clear sheet edges marker', color: '#ffffff', bothSides: true },
  warmPanel: { name: 'Lit reading rooms', color: '#ead9a0' },
  skylight: {
    name: 'Photo-observed circular skylight - flat coverage estimate',
    color: '#a9ccd6',
    roughness: 0.15,
  },

  belfry: { name: 'Belfry shade', color: '#5d7d8c' },
  interior: { name: 'Rooms behind windows', color: '#566a70' },
  clockFace: { name: 'White clock face', color: '#fffdf5' },
  clockRing: { name: 'Gilded clock ring', color: '#cfa45a' },
  clockRim: { name: 'Clock hands marker', color: '#2c3a40' },
  timber: { name: 'Timber posts', color: '#a87447' },
  door: { name: 'Timber doors', color: '#3f6470' },
  post: { name: 'Red-brown timber', color: '#a25a3c' },
  lampLight: { name: 'Lamp light marker', color: '#ffe3a1' },
  bicycleFrame: { name: 'Bicycle paint', color: '#8fc0c9', roughness: 0.5 },
  reeds: { name: 'Vegetation marker reeds', color: '#8ba65f', bothSides: true },
  rail: { name: 'Dark rail', color: '#39474c', roughness: 0.4, metalness: 0.6 },

  grass: { name: 'Vegetation grass', color: '#58654b', roughness: 0.9 },
  meadow: { name: 'Vegetation grass of the open land', color: '#58654b', roughness: 0.9, fades: true },
  hedge: { name: 'Vegetation marker hedges', color: '#6f9a55', roughness: 0.95 },
  water: { name: 'Water surface', color: '#365d50', roughness: 0.2, emission: '#0a2c38' },
  asphalt: { name: 'Asphalt road', color: '#6a7273', roughness: 0.92 },
  paving: { name: 'Paving stone', color: '#d8cfb6', roughness: 0.8 },
  gravel: { name: 'Paving marker pale gravel', color: '#e9dfc4', roughness: 0.95 },
  parasol: { name: 'Parasol cloth', color: '#ffffff', bothSides: true },
  people: { name: 'People marker', color: '#ffffff' },
  hills: { name: 'Vegetation marker hills', color: '#ffffff', roughness: 1 },
  track: { name: 'Sport track', color: '#c8735a', roughness: 0.9 },
  court: { name: 'Sport court', color: '#5b8fa3', roughness: 0.9 },
  lines: { name: 'Sport lines', color: '#f5f3ea', roughness: 0.8 },
  flowers: { name: 'Vegetation marker flower beds', color: '#ffffff', roughness: 0.95 },
  leaves: { name: 'Vegetation marker leaves', color: '#ffffff', roughness: 0.95, colorMap: leafPicture() },
  distantLeaves: { name: 'Vegetation marker distant leaves', color: '#ffffff', roughness: 0.95 },
  trunks: { name: 'Vegetation marker trunks', color: '#b79d84', roughness: 0.95 },
})
