import { HERO_PHOTO_VARIANTS } from '../../contracts/hero-photos'
import { CAMPUS_PHOTOGRAPHS } from '../core'

interface Props {
  id: string
  /** How wide it is shown, so that phones load a smaller one. */
  sizes: string
  /** Others wait until they are nearly in sight. */
  first?: boolean
  /** Tells nothing that the words around it don't say. */
  decorative?: boolean
  className?: string
}

/** A photograph of the campus in the size that the window needs. */
export function Photograph({ id, sizes, first = false, decorative = false, className }: Props) {
  const { alt, source } = CAMPUS_PHOTOGRAPHS.find((photo) => photo.id === id)!
  const variants = HERO_PHOTO_VARIANTS[id]!
  const { width, height } = variants.at(-1)!
  return (
    <img
      className={className}
      loading={first ? undefined : 'lazy'}
      fetchPriority={first ? 'high' : undefined}
      decoding="async"
      sizes={sizes}
      srcSet={variants.map((variant) => `${variant.url} ${variant.width}w`).join(', ')}
      src={source}
      width={width}
      height={height}
      alt={decorative ? '' : alt}
    />
  )
}
