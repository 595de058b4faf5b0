export interface Material {
  /** The map chooses a surface's finish and its layer by words in this name. */
  name: string
  color: string
  roughness?: number
  metalness?: number
  normalMap?: Uint8Array
  bothSides?: boolean
}

const paintBox = <Names extends string>(paints: Record<Names, Material>) => paints

export const paints = paintBox({
  stone: { name: 'Pale stone walls', color: '#efe7d3' },
  trim: { name: 'Pale stone trim', color: '#f8f3e6' },
  plaster: { name: 'Warm plaster walls', color: '#f1e8d4' },
  tiles: { name: 'Roof tiles blue grey', color: '#7f9bab', roughness: 0.8 },
  flatRoof: { name: 'Neutral roof membrane', color: '#b9beb8' },
  glass: { name: 'Window glass', color: '#6f97a8', roughness: 0.2 },
  wood: { name: 'Timber posts and doors', color: '#8a6242' },
  rail: { name: 'Dark rail', color: '#39474c', roughness: 0.4, metalness: 0.6 },
  lawn: { name: 'Vegetation lawn', color: '#7fa25c', roughness: 0.95 },
  water: { name: 'Water surface', color: '#365d50', roughness: 0.2 },
  asphalt: { name: 'Asphalt road', color: '#6a7273', roughness: 0.92 },
  paving: { name: 'Paving stone', color: '#d8cfb6', roughness: 0.8 },
  track: { name: 'Sport track', color: '#b5654b', roughness: 0.9 },
  court: { name: 'Sport court', color: '#5b8fa3', roughness: 0.9 },
  lines: { name: 'Sport lines', color: '#f5f3ea', roughness: 0.8 },
  beds: { name: 'Vegetation marker flower beds', color: '#6c8f53' },
  leaves: { name: 'Vegetation marker leaves', color: '#ffffff', roughness: 0.95 },
  trunks: { name: 'Vegetation marker trunks', color: '#7a6350', roughness: 0.95 },
})
