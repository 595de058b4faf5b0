const mostKept = 128
const ratios = new Map<string, number>()
const coverRatios = new Map<string, number>()

function keep(map: Map<string, number>, address: string, ratio: number) {
  map.set(address, ratio)
  if (map.size > mostKept) map.delete(map.keys().next().value!)
}

/** Width by height of a picture that was seen. */
export function rememberImageAspectRatio(address: string, ratio: number) {
  if (!Number.isFinite(ratio) || ratio <= 0) return
  keep(ratios, address, ratio)
  keep(coverRatios, address, Math.min(1.5, Math.max(0.7, ratio)))
}

export const getImageAspectRatio = (address: string) => ratios.get(address)

/** The same, but never so flat or so tall that the words beside it have no room. */
export const getCoverRatio = (address: string) => coverRatios.get(address)

export const rememberPicture = (address: string, { naturalWidth, naturalHeight }: HTMLImageElement) =>
  rememberImageAspectRatio(address, naturalWidth / naturalHeight)
