/*
 * Hands MapLibre its bundled worker script once, as the module loads, and builds maps with drag
 * rotation, touch pitch and the built-in attribution control switched off.
 */
import { Map as OpenMap, type StyleSpecification, setWorkerUrl } from 'maplibre-gl'
import workerUrl from 'maplibre-gl/dist/maplibre-gl-worker.mjs?worker&url'
import 'maplibre-gl/dist/maplibre-gl.css'

setWorkerUrl(workerUrl)

export type { OpenMap }

/** The style says where the map opens. */
export const createOpenMap = (container: HTMLElement, style: object) =>
  new OpenMap({
    container,
    style: style as StyleSpecification,
    attributionControl: false,
    dragRotate: false,
    pitchWithRotate: false,
    touchPitch: false,
  })
