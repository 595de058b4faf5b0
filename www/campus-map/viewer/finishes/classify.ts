/** What a surface is made of; the order gives the shader its numbers. */
export const FINISHES = [
  'stone',
  'glass',
  'metal',
  'asphalt',
  'paving',
  'grass',
  'water',
  'datum',
  'roof',
  'marker',
  'cladding',
  'solar',
  'sport',
  'ceramic',
] as const
/**
 * Follows the list by itself. A new finish belongs at its end, because one in the middle would
 * shift the numbers behind it.
 */
export type Finish = (typeof FINISHES)[number]

/**
 * Splits what the frame rule catches: 'window mullion' becomes metal, 'window frame' stone.
 */
const isMetalPart = /mullion|rail|fence|lattice|equipment/

/** The first rule that fits the lower-case name decides. */
const rules: [RegExp, Finish | ((name: string) => Finish)][] = [
  [/water surface/, 'water'],
  [/^photo-estimated teaching facade ochre$/, 'ceramic'],
  [/unknown|construction|marker/, 'marker'],
  [
    /frame|mullion|rail|fence|lattice|border|roof equipment/,
    (name) => (isMetalPart.test(name) ? 'metal' : 'stone'),
  ],
  [/\bpv\b/, 'solar'],
  [/glass|glazing|skylight|admin se bands|hall circular roof band/, 'glass'],
  [/asphalt|parking/, 'asphalt'],
  [/paving|terrace.*finish/, 'paving'],
  [/vegetat|planting|lawn/, 'grass'],
  [/datum/, 'datum'],
  [/\b(sports?|track|courts?|markings?|lines)\b/, 'sport'],
  [/roof pale|roof green surround|roof (edge|rim)/, 'stone'],
  [/roof/, 'roof'],
  [/^(?!.*seams).*cladding/, 'cladding'],
]

/**
 * The order of the rules matters: 'Glass Roof' is glass because that rule stands before the one
 * for roofs, and 'Roof Edge' is stone for the same reason. A name that fits no rule is stone.
 */
export function classifyFinish(materialName: string): Finish {
  const name = materialName.toLowerCase()
  const finish = rules.find(([pattern]) => pattern.test(name))?.[1] ?? 'stone'
  return typeof finish === 'function' ? finish(name) : finish
}
