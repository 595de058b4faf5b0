/*
 * Loads texture sets, uploads them in small portions and hands them to the materials in stages.
 * Creating the pipeline starts the base download at once, before there is a renderer. prepare must
 * come first, because it brings the callbacks that uploading and applying need; complete then
 * installs the base if it is still outstanding and replaces or fills in the rest. Each stage
 * merges its sets into the installed library, which also decides which textures may be freed.
 * Progress is written to the stage element as JSON, and dispose stops what is still under way.
 */
import { NoColorSpace, RepeatWrapping, SRGBColorSpace, type Texture, type WebGLRenderer } from 'three'
import { inTime } from '../shared/in-time'
import { bindLibrary, boundWidths, type FinishBinding } from './bind-library'
import { type TexturePack, takePack, unpackTexturePack } from './pack'
import {
  freeTexture,
  MAP_KINDS,
  type MapKind,
  mapsOf,
  placeholderSet,
  type ScanDefinition,
  type ScanSet,
  type TextureLibrary,
  texturesOf,
  widthOf,
} from './scan-materials'

const MIB = 1024 * 1024
/**
 * Limits only the wait for the base to load, in ms; uploading and applying it come on top.
 */
const FIRST_FRAME_WAIT = 1200
const IMAGE_LIMIT = 20_000
/** Upload work in one animation frame, in ms. */
const BURST = 6
/**
 * Must be a key of the definitions, or a light device would start with placeholders alone.
 */
const BUILDINGS = 'white_plaster_02'

interface Options {
  definitions: Record<string, ScanDefinition>
  /** Light devices first dress the buildings, then the ground. */
  mobile: boolean
  basePack: string
  detailPack: string
  assetUrl(path: string): string
  loadTexture(address: string): Promise<Texture>
  solidTexture(rgba: [number, number, number, number]): Texture
  stage: HTMLElement
}

interface Diagnostics extends Record<string, unknown> {
  uploads: { ms: number; width: number; height: number }[]
  failures: string[]
  packReads: { bytes: number }[]
}

interface Callbacks {
  renderer: WebGLRenderer
  /** Dresses the materials; done when the textures have faded over. */
  apply(library: TextureLibrary): Promise<void>
  idle(): Promise<void>
  invalidate(): void
}

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))
const wait = (time: number) => new Promise<void>((resolve) => setTimeout(resolve, time))

/**
 * Brings the scanned textures to the scene in stages: a small set before the first frame if it comes in time,
 * the full one afterwards, and never during a gesture.
 */
export function createTexturePipeline({
  definitions,
  mobile,
  basePack,
  detailPack,
  assetUrl,
  loadTexture,
  solidTexture,
  stage,
}: Options) {
  const diagnostics: Diagnostics = {
    version: 2,
    tier: 'loading',
    uploads: [],
    failures: [],
    packReads: [],
    buildingFirst: mobile,
    baseResolution: 512,
    baseSurfaceResolution: mobile ? 512 : 256,
    finalResolution: 1024,
    estimatedTextureBytes: 0,
  }
  const publish = (news: object = {}) => {
    Object.assign(diagnostics, news)
    stage.dataset.texturePipeline = JSON.stringify(diagnostics)
  }
  // Keeps the last eight failures, cut to 180 characters, so that the JSON on the stage stays
  // short.
  function record(failure: unknown) {
    const text = failure instanceof Error ? failure.message : String(failure)
    diagnostics.failures = [...diagnostics.failures, text.slice(0, 180)].slice(-8)
    publish()
  }

  let callbacks: Callbacks | undefined
  let base: TextureLibrary | undefined
  // What the materials wear now. It is replaced only after a library was applied, so a failed
  // stage leaves it as it was.
  let installed: TextureLibrary | undefined
  let baseInstalled = false
  let detailInstalled = false
  let disposed = false
  let refreshedAt = Number.NEGATIVE_INFINITY
  /** Marks that the next drawn frame writes on the stage. */
  const news = new Set<string>()
  const downloads = new Set<AbortController>()
  // Every install passes a whole library; this keeps textures from being uploaded again, without
  // holding on to freed ones.
  const uploaded = new WeakSet<Texture>()
  const refuseWhenDisposed = () => {
    if (disposed) throw new Error('Viewer disposed')
  }
  const given = () => {
    if (!callbacks) throw new Error('The texture pipeline has no renderer yet')
    return callbacks
  }

  // A pack only saves requests: when it fails or is damaged, the failure is recorded and the
  // undefined result makes loadMap fetch each image by itself.
  async function readPack(address: string, priority: RequestPriority): Promise<TexturePack | undefined> {
    try {
      refuseWhenDisposed()
      const { bytes, handle } = takePack(address, priority)
      downloads.add(handle)
      const pack = await bytes.finally(() => downloads.delete(handle))
      publish({ packReads: [...diagnostics.packReads, { bytes: pack.byteLength }] })
      return unpackTexturePack(pack)
    } catch (failure) {
      record(failure)
    }
  }

  async function loadMap(id: string, kind: MapKind, small: boolean, pack?: TexturePack) {
    const packed = pack?.[`${id}-${kind}.webp`]
    const source = small ? `mobile/${id}-${kind}.webp` : `${id}-${kind}.jpg`
    const address = packed
      ? URL.createObjectURL(new Blob([packed], { type: 'image/webp' }))
      : assetUrl(`/campus-map/data/materials/${source}`)
    // Set when the wait below ends. A texture that arrives after the time limit is then freed, as
    // nobody would own it. In the good case the texture has already been passed on, and the flag
    // changes nothing.
    let expired = false
    const image = loadTexture(address)
      .then((texture) => {
        if (!disposed && !expired) return texture
        freeTexture(texture)
        throw new Error('Viewer disposed or image expired')
      })
      .finally(() => packed && URL.revokeObjectURL(address))
    const texture = await inTime(image, IMAGE_LIMIT, 'Texture image timeout').finally(() => {
      expired = true
    })
    texture.wrapS = texture.wrapT = RepeatWrapping
    // Only the colour map is in sRGB. The normal and roughness maps hold plain numbers, which a
    // colour conversion would distort.
    texture.colorSpace = kind === 'Diffuse' ? SRGBColorSpace : NoColorSpace
    return texture
  }

  async function loadScanSet(id: string, small: boolean, pack?: TexturePack): Promise<ScanSet> {
    const maps = await all(
      MAP_KINDS.map((kind) => loadMap(id, kind, small, pack)),
      freeTexture,
    )
    // The results keep the order of the requests, so this relies on MAP_KINDS listing Diffuse,
    // nor_gl and Rough in that order.
    const [Diffuse, nor_gl, Rough] = maps as [Texture, Texture, Texture]
    return { ...definitions[id]!, Diffuse, nor_gl, Rough }
  }

  // Failures end as undefined instead of a rejection, so prepare, installBase and the detail
  // download can all wait for the same promise.
  async function loadBase() {
    const pack = await readPack(basePack, 'high')
    try {
      const sets = await all(
        Object.entries(definitions).map(([id, definition]) =>
          mobile && id !== BUILDINGS ? placeholderSet(definition, solidTexture) : loadScanSet(id, true, pack),
        ),
        (set) => mapsOf(set).forEach(freeTexture),
      )
      base = Object.fromEntries(Object.keys(definitions).map((id, index) => [id, sets[index]!]))
      publish({ baseDecodedMs: Math.round(performance.now()) })
      return base
    } catch (failure) {
      record(failure)
    }
  }
  const baseStage = loadBase()
  // Asked for only once the base has ended, so that the two do not compete for the line.
  const detail = mobile ? baseStage.then(() => readPack(detailPack, 'low')) : undefined

  // Sends textures to the device ahead of their first use, which would otherwise stall the frame
  // that draws them. It lets idle finish before each one.
  async function upload(textures: Iterable<Texture>) {
    const { renderer, idle } = given()
    const anisotropy = Math.min(8, renderer.capabilities.getMaxAnisotropy())
    let burst = performance.now()
    for (const texture of textures) {
      if (uploaded.has(texture)) continue
      refuseWhenDisposed()
      await idle()
      const start = performance.now()
      // Has to be set before initTexture, which reads it during the upload.
      texture.anisotropy = anisotropy
      renderer.initTexture(texture)
      uploaded.add(texture)
      const { width = 0, height = 0 } = (texture.image ?? {}) as { width?: number; height?: number }
      const ms = Number((performance.now() - start).toFixed(2))
      diagnostics.uploads = [...diagnostics.uploads, { ms, width, height }].slice(-24)
      // The burst runs on until it exceeds the limit: with uploads of 2, 3 and 2 ms the third
      // still starts at 5 ms, and the pause follows at 7. Time spent in idle counts too.
      if (performance.now() - burst <= BURST) continue
      await nextFrame()
      burst = performance.now()
    }
  }

  async function install(library: TextureLibrary) {
    const { idle, apply } = given()
    await upload(texturesOf(library))
    await idle()
    await apply(library)
    installed = library
  }

  // Called by both prepare and complete; the flag makes the second call cheap. A base that was too
  // late for prepare is awaited here without the first-frame limit.
  async function installBase() {
    if (baseInstalled) return true
    const library = await baseStage
    if (!library || disposed) return false
    await install(library)
    baseInstalled = true
    news.add('finishes')
    if (mobile) news.add('buildingTextures')
    publish({ tier: mobile ? 'buildings-512' : 'base', estimatedTextureBytes: (mobile ? 4 : 6) * MIB })
    given().invalidate()
    return true
  }

  // Skips whatever is on show, so callers may pass whole libraries that share textures with the
  // installed one.
  const free = (textures: Iterable<Texture>) => {
    const shown = texturesOf(installed)
    for (const texture of textures) if (!shown.has(texture)) freeTexture(texture)
  }

  /** Loads what a stage needs and installs it; a failure frees what isn't shown. */
  async function stageOf(sets: () => Promise<TextureLibrary>) {
    let loaded: TextureLibrary = {}
    try {
      loaded = await sets()
      // New sets replace those with the same id; the others stay as they are.
      await install({ ...installed, ...loaded })
    } catch (failure) {
      free(texturesOf(loaded))
      record(failure)
      throw failure
    }
    given().invalidate()
  }

  // Loads the sets one after another, so at most three large images are under way here. If one set
  // fails, those before it are freed.
  const fullSets = async (ids: string[]) => {
    const library: TextureLibrary = {}
    try {
      for (const id of ids) library[id] = await loadScanSet(id, false)
      return library
    } catch (failure) {
      texturesOf(library).forEach(freeTexture)
      throw failure
    }
  }

  // All ground sets go on in one step. Without the pack their small images are fetched singly.
  async function installGround() {
    const pack = await detail
    const ids = Object.keys(definitions).filter((id) => id !== BUILDINGS)
    await stageOf(async () => {
      const sets = await all(
        ids.map((id) => loadScanSet(id, true, pack)),
        (set) => mapsOf(set).forEach(freeTexture),
      )
      return Object.fromEntries(ids.map((id, index) => [id, sets[index]!]))
    })
  }

  return {
    diagnostics,
    get baseInstalled() {
      return baseInstalled
    },
    get detailInstalled() {
      return detailInstalled
    },
    /** Gives the first set its chance before the first frame; true when it is in place. */
    async prepare(options: Callbacks) {
      callbacks = options
      try {
        // Losing the race cancels nothing: the base goes on loading for complete. A base that has
        // failed answers false at once, without using up the wait.
        const isInTime = await Promise.race([
          baseStage.then((library) => library !== undefined),
          wait(FIRST_FRAME_WAIT).then(() => false),
        ])
        return isInTime && (await installBase())
      } catch (failure) {
        record(failure)
        return false
      }
    },
    /** After the first frame: everything at full size. */
    async complete() {
      const hasBase = await installBase()
      if (!hasBase) {
        // With nothing to show yet, all sets are loaded before any is applied.
        await stageOf(() => fullSets(Object.keys(definitions)))
        baseInstalled = true
        news.add('finishes')
      }
      const isSmall = mobile && hasBase
      if (isSmall) {
        await installGround()
      } else {
        // One set per stage, so a failure keeps the sets already replaced. The width check passes
        // over those, and a repeated call takes up where the last one stopped.
        for (const id of Object.keys(definitions)) {
          if (widthOf(installed![id]!.Diffuse) < 1024) await stageOf(() => fullSets([id]))
        }
      }
      // Only now is the base let go, except for textures still worn, such as the buildings of a
      // light device.
      free(texturesOf(base))
      detailInstalled = true
      news.add('fullTextures')
      publish({
        tier: isSmall ? 'complete-512' : 'complete-1024',
        finalResolution: isSmall ? 512 : 1024,
        estimatedTextureBytes: (isSmall ? 12 : 48) * MIB,
      })
      given().invalidate()
    },
    async applyLibrary(library: TextureLibrary, binding: FinishBinding) {
      // The false after dispose ends a running fade in bindLibrary.
      const paint = async () => {
        callbacks?.invalidate()
        await nextFrame()
        return !disposed
      }
      await bindLibrary(library, binding, paint)
      publish(boundWidths(binding))
      callbacks?.invalidate()
    },
    // Silent until the base is in place. News is published with the next call; otherwise the
    // figures are renewed only when more than 500 ms have passed, since each time all diagnostics
    // are turned into JSON.
    didRender() {
      if (!baseInstalled || !callbacks) return
      const now = performance.now()
      if (news.size === 0 && now - refreshedAt <= 500) return
      const at = String(Math.round(now))
      // The name becomes part of the key: finishes gives finishesReadyMs.
      for (const name of news) stage.dataset[`${name}ReadyMs`] = at
      if (news.has('finishes')) {
        stage.dataset.finishesReady = 'true'
        stage.dataset.criticalTexturesReadyMs = at
      }
      news.clear()
      refreshedAt = now
      const { memory, programs, render } = callbacks.renderer.info
      publish({
        materialWidths: Object.fromEntries(
          Object.entries(installed ?? {}).map(([id, set]) => [
            id,
            Object.fromEntries(MAP_KINDS.map((kind) => [kind, widthOf(set[kind])])),
          ]),
        ),
        gpuTextures: memory.textures,
        gpuGeometries: memory.geometries,
        programs: programs?.length ?? 0,
        drawCalls: render.calls,
        triangles: render.triangles,
      })
    },
    dispose() {
      disposed = true
      // Stops the pack downloads. Single images cannot be aborted here; loadMap frees them when
      // they arrive.
      for (const download of downloads) download.abort()
      // The installed library and the base can share textures; the set frees each once.
      for (const texture of new Set([...texturesOf(installed), ...texturesOf(base)])) freeTexture(texture)
    },
  }
}

export type TexturePipeline = ReturnType<typeof createTexturePipeline>

/** Everything, or the first failure once all have ended and what did arrive is freed. */
async function all<Result>(loads: (Result | Promise<Result>)[], release: (result: Result) => void) {
  // Waits for every load, because with Promise.all a texture arriving after the first failure
  // would never be released. Plain values, such as placeholder sets, count as fulfilled.
  const results = await Promise.allSettled(loads)
  const failed = results.find((result) => result.status === 'rejected')
  if (!failed) return results.map((result) => (result as PromiseFulfilledResult<Result>).value)
  for (const result of results) if (result.status === 'fulfilled') release(result.value)
  throw failed.reason
}
