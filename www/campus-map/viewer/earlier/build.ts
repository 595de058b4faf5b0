/**
 * True only in `campus.js`, the program as it was before: no textures in stages, no light prepared in the background.
 * The bundler writes the value, so that neither program carries what only the other one does.
 */
export const EARLIER_BUILD: boolean = import.meta.env.EARLIER_VIEWER

/**
 * Its camera sees from 1 m on, too near to tell flat layers apart from afar: each of the six around the campus lies a
 * step further back, and the ground below them a seventh.
 */
export const setBack = (steps: number) => ({ polygonOffset: true, polygonOffsetUnits: 4 * steps })
