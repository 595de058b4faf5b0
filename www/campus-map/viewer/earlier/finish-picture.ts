/*
 * Loads the scanned textures of all surfaces together and puts them on in one step.
 * finishEarlierPicture waits for the textures and the light side by side, and then asks for new
 * shadows and a new environment. With mobile textures one pack is tried first; maps it lacks are
 * fetched singly, as all are when the pack fails.
 */
import {
  NoColorSpace,
  RepeatWrapping,
  SRGBColorSpace,
  type Texture,
  TextureLoader,
  type WebGLRenderer,
} from 'three'
import { assetUrl } from '../data/asset-url'
import { waitForQuiet } from '../scene/quiet'
import { mark } from '../start'
import { invalidate, viewer } from '../state'
import { type TexturePack, unpackTexturePack } from '../textures/pack'
import {
  MAP_KINDS,
  type MapKind,
  SCAN_DEFINITIONS,
  type ScanMaps,
  type TextureLibrary,
} from '../textures/scan-materials'

const FOLDER = '/campus-map/data/materials/'

async function readPack(): Promise<TexturePack> {
  try {
    const answer = await fetch(assetUrl(`${FOLDER}mobile/finishes.bin`))
    if (!answer.ok) throw new Error('Texture pack unavailable')
    return unpackTexturePack(await answer.arrayBuffer())
  } catch {
    return {} // each map also lies in a file of its own
  }
}

/** All surfaces in one library. One whose maps can't be had is missing in it, and stays as it is drawn. */
async function loadOlderFinishTextures({ capabilities }: WebGLRenderer, { mobile }: { mobile: boolean }) {
  const pack = mobile ? await readPack() : {}
  const loader = new TextureLoader()

  async function loadMap(id: string, kind: MapKind): Promise<[MapKind, Texture]> {
    const packed = pack[`${id}-${kind}.webp`]
    const file = mobile ? `mobile/${id}-${kind}.webp` : `${id}-${kind}.jpg`
    const address = packed
      ? URL.createObjectURL(new Blob([packed], { type: 'image/webp' }))
      : assetUrl(FOLDER + file)
    // The object URL has to live until the image is read, and is given up on success and failure
    // alike. Fetched files have no such URL to revoke.
    const texture = await loader.loadAsync(address).finally(() => packed && URL.revokeObjectURL(address))
    texture.wrapS = texture.wrapT = RepeatWrapping
    // Only the Diffuse map holds colours. The others hold measurements, which decoding from sRGB
    // would distort.
    texture.colorSpace = kind === 'Diffuse' ? SRGBColorSpace : NoColorSpace
    texture.anisotropy = Math.min(8, capabilities.getMaxAnisotropy())
    return [kind, texture]
  }

  const library: TextureLibrary = {}
  await Promise.all(
    Object.entries(SCAN_DEFINITIONS).map(async ([id, definition]) => {
      try {
        // One missing map drops its whole surface, since library[id] is set only with the full
        // set. The catch inside the loop lets the other surfaces go on.
        const maps = await Promise.all(MAP_KINDS.map((kind) => loadMap(id, kind)))
        library[id] = { ...definition, ...(Object.fromEntries(maps) as ScanMaps) }
      } catch {
        console.warn('表面贴图未载入，保留程序材质：', id)
      }
    }),
  )
  return library
}

async function wearTextures() {
  const { renderer, deviceProfile } = viewer
  const library = await loadOlderFinishTextures(renderer, { mobile: deviceProfile.mobileTextures })
  // The downloads are over; putting them on waits until it doesn't disturb the visitor.
  await waitForQuiet()
  await viewer.finishFactory.setTextureLibrary(library)
  invalidate()
}

/** Textures and light, each in one step. */
export async function finishEarlierPicture(light: Promise<void>) {
  const { renderer, visuals, stage } = viewer
  await Promise.all([wearTextures(), light])
  renderer.shadowMap.needsUpdate = true
  visuals.invalidateEnvironment()
  invalidate()
  stage.dataset.finishesReady = 'true'
  mark('finishesReadyMs')
}
