/** One photograph in the editor. */
export interface ComposerImage {
  id: string
  /** The chosen file at first; then what is saved: a data address, or the address that a stored picture has. */
  src: string
  /** Where a stored picture is shown from, once it has come. */
  shown?: string
  file?: File
  status: 'queued' | 'processing' | 'ready' | 'error'
  error?: string
}

export const MOST_PHOTOS = 9
export const PHOTO_TYPES = ['image/jpeg', 'image/png', 'image/webp']

/** What speaks against a choice of files: one bad file keeps all of them out. */
export function refusePhotos(files: readonly Pick<File, 'type' | 'size'>[], present: number) {
  if (present + files.length > MOST_PHOTOS) return '最多添加 9 张图片'
  if (files.some(({ type }) => !PHOTO_TYPES.includes(type))) return '请选择 JPG、PNG 或 WebP 图片。'
  if (files.some(({ size }) => size > 20 * 2 ** 20)) return '单张图片不能超过20MB'
  return ''
}

/** Puts one photograph where another one stands. */
export function moveImage<Image extends { id: string }>(images: readonly Image[], id: string, onto: string) {
  const from = images.findIndex((image) => image.id === id)
  const to = images.findIndex((image) => image.id === onto)
  if (from < 0 || to < 0) return images
  const others = images.filter((image) => image.id !== id)
  return [...others.slice(0, to), images[from]!, ...others.slice(to)]
}
