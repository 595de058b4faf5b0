import type { ComponentProps, SyntheticEvent } from 'react'
import { PROMO_EDITORIAL_PHOTOS } from '../../contracts/editorial-photos'
import { PROMO_IMAGE_MANIFEST } from '../../contracts/promo-images'

const candidates = (files: { url: string; width: number }[]) =>
  files.map(({ url, width }) => `${url} ${width}w`).join(', ')

/** A picture whose small copies are missing shows the unconverted one, which is asked for only once. */
function showOriginal(image: HTMLImageElement, source: string) {
  if (image.dataset.originalFallback) return
  image.dataset.originalFallback = 'true'
  image.removeAttribute('srcset')
  image.src = source
}

type ManifestImageProps = ComponentProps<'img'> & { src: string }

/** A screen of the product, by its path in the manifest. */
export function ManifestImage({ src, sizes = '390px', loading = 'lazy', ...more }: ManifestImageProps) {
  const variants = PROMO_IMAGE_MANIFEST[src]?.variants
  const known = variants && {
    srcSet: candidates(variants),
    onError: ({ currentTarget }: SyntheticEvent<HTMLImageElement>) => showOriginal(currentTarget, src),
  }
  return (
    // biome-ignore lint/a11y/useAltText: comes with the further attributes
    <img
      {...more}
      {...known}
      sizes={sizes}
      loading={loading}
      decoding="async"
      src={variants?.at(-1)?.url ?? src}
    />
  )
}

interface EditorialPictureProps {
  name: string
  alt: string
  sizes?: string
  priority?: boolean
}

export function EditorialPicture({ name, alt, sizes = '100vw', priority = false }: EditorialPictureProps) {
  const { width, height, avif, webp } = PROMO_EDITORIAL_PHOTOS[name]!
  return (
    <picture>
      <source type="image/avif" srcSet={candidates(avif)} sizes={sizes} />
      <img
        srcSet={candidates(webp)}
        sizes={sizes}
        width={width}
        height={height}
        alt={alt}
        decoding="async"
        loading={priority ? 'eager' : 'lazy'}
        fetchPriority={priority ? 'high' : undefined}
        src={webp.at(-1)!.url}
      />
    </picture>
  )
}

const started = new Set<string>()

/** Fetches a screen before it is shown, once in a page view; a failed load may be tried again. */
export function preloadPromoImage(path: string, sizes = '390px') {
  if (started.has(path)) return
  started.add(path)
  const { variants } = PROMO_IMAGE_MANIFEST[path]!
  const image = new Image()
  image.decoding = 'async'
  image.onerror = () => started.delete(path)
  image.sizes = sizes
  image.srcset = candidates(variants)
  image.src = variants.at(-1)!.url
}
