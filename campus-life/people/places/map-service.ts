import type { MapPlace, MapServiceConfig } from '../../../contracts/places'
import { pathTo } from '../../core'

/** A pair that can lie on a map, from what answers and maps call one. */
export function normalizeLngLat(value: unknown): [number, number] | undefined {
  const record = value as { lng?: unknown; lat?: unknown } | null
  const [lng, lat] = Array.isArray(value) && value.length === 2 ? value : [record?.lng, record?.lat]
  if (typeof lng !== 'number' || typeof lat !== 'number') return
  return Math.abs(lng) <= 180 && Math.abs(lat) <= 90 ? [lng, lat] : undefined
}

/** One read of the map service. It gives up after ten seconds; what is overtaken is aborted. */
async function mapServiceFetch<Answer>(path: string, signal?: AbortSignal): Promise<Answer> {
  const question = new AbortController() // `AbortSignal.any` is missing before Safari 17.4
  const limit = setTimeout(() => question.abort(), 10_000)
  signal?.addEventListener('abort', () => question.abort())
  try {
    const response = await fetch(path, {
      credentials: 'same-origin',
      cache: 'no-store',
      signal: question.signal,
    })
    const answer = await response.json().catch(() => null)
    if (response.ok && answer) return answer
    throw new ServiceFault(answer?.message || answer?.error?.message || '地址服务暂不可用，请重试。')
  } catch (error) {
    if (error instanceof ServiceFault || signal?.aborted) throw error
    const isLate = question.signal.aborted
    throw new Error(isLate ? '地图请求超时，请重试或手动填写。' : '网络连接失败，请重试或手动填写。')
  } finally {
    clearTimeout(limit)
  }
}
class ServiceFault extends Error {}

let config: { answer: Promise<MapServiceConfig>; until: number } | undefined

/** Shared by every picker of the page and good for half a minute; `force` asks anew. */
export function loadMapConfig(force = false) {
  if (config && !force && Date.now() < config.until) return config.answer
  const started = {
    answer: mapServiceFetch<MapServiceConfig>(pathTo('GET /api/maps/config')),
    until: Number.POSITIVE_INFINITY,
  }
  config = started
  started.answer.then(
    () => {
      started.until = Date.now() + 30_000
    },
    () => {
      if (config === started) config = undefined
    },
  )
  return started.answer
}

let renderer: Promise<typeof import('./open-map')> | undefined

/** Nearly half a megabyte: loaded when somebody is about to open a map. */
export function loadMapRenderer() {
  renderer ??= import('./open-map').catch((error) => {
    renderer = undefined
    throw error
  })
  return renderer
}

export async function prewarmMapPicker() {
  try {
    if ((await loadMapConfig()).configured) await loadMapRenderer()
  } catch {
    // the picker says what is wrong
  }
}

async function readPlaces(path: string, signal: AbortSignal) {
  const { places } = await mapServiceFetch<{ places?: MapPlace[] }>(path, signal)
  if (!Array.isArray(places)) throw new Error('地址响应无效，请重试。')
  return places.flatMap((place) => {
    const coordinates = normalizeLngLat(place.coordinates)
    return coordinates && place.coordinateSystem === 'WGS84' ? [{ ...place, coordinates }] : []
  })
}

export const searchMapPlaces = (words: string, city: string, signal: AbortSignal) =>
  readPlaces(pathTo('GET /api/maps/search', { query: { q: words.trim(), city: city.trim() } }), signal)

export const placesAt = ([lng, lat]: [number, number], signal: AbortSignal) =>
  readPlaces(pathTo('GET /api/maps/reverse', { query: { lng: String(lng), lat: String(lat) } }), signal)
