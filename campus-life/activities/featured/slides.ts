import type { CarouselCanvas } from './carousel-canvas'
import type { CarouselItem } from './carousel-options'

const grey = [0.5, 0.5, 0.5]

/** A card of the strip with its picture. */
export interface CarouselSlide {
  item: CarouselItem
  texture: WebGLTexture
  /** Width by height. */
  aspect: number
  image: [width: number, height: number]
  /** Stands there until the picture does. */
  color: number[]
  loaded: boolean
  failed: boolean
  /** How far the picture has faded in. */
  ready: number
  dispose(): void
}

export function createSlide(canvas: CarouselCanvas, item: CarouselItem, changed: () => void): CarouselSlide {
  const picture = new Image()
  const slide: CarouselSlide = {
    item,
    texture: canvas.createTexture(),
    aspect: 0.8,
    image: [1, 1],
    color: grey,
    loaded: false,
    failed: false,
    ready: 0,
    dispose() {
      // A picture that arrives after this would otherwise be written into a deleted texture.
      picture.onload = picture.onerror = null
      canvas.deleteTexture(slide.texture)
    },
  }
  // Has to be set before src, since the request starts there.
  picture.crossOrigin = 'anonymous'
  picture.decoding = 'async'
  picture.onload = () => {
    canvas.fillTexture(slide.texture, picture)
    slide.image = [picture.naturalWidth || 1, picture.naturalHeight || 1]
    slide.aspect = slide.image[0] / slide.image[1]
    slide.color = meanColor(picture)
    slide.loaded = true
    changed()
  }
  picture.onerror = () => {
    slide.failed = true
    changed()
  }
  picture.src = item.src
  return slide
}

function meanColor(picture: HTMLImageElement) {
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = 8
  try {
    const context = canvas.getContext('2d', { willReadFrequently: true })!
    context.drawImage(picture, 0, 0, 8, 8)
    const { data } = context.getImageData(0, 0, 8, 8)
    return [0, 1, 2].map((channel) => {
      let sum = 0
      for (let at = channel; at < data.length; at += 4) sum += data[at]!
      // The 8 by 8 copy has 64 pixels; dividing by 255 brings the mean into 0 to 1.
      return sum / 64 / 255
    })
  } catch {
    return grey // a picture from elsewhere can't be read
  }
}
