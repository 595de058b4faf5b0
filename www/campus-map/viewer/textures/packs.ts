import { assetUrl } from '../data/asset-url'

const FOLDER = '/campus-map/data/materials/'

/** The page fetches the first pack before anything else has started. */
export const packAddresses = (mobile: boolean) => ({
  basePack: assetUrl(`${FOLDER}${mobile ? 'mobile-buildings' : 'startup-finishes'}.bin`),
  detailPack: assetUrl(`${FOLDER}mobile-terrain.bin`),
})
