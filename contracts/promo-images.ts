// Written by `npm run campus screens`.
export interface ScreenPicture {
  /**
   * Matches the smaller variant; the larger one has twice this width for dense screens, as 376 and
   * 752.
   */
  width: number
  height: number
  /**
   * Not an upper limit for the variants: the partners screen has 56339 here, while its 752 wide
   * variant takes 60526.
   */
  originalBytes: number
  /**
   * Narrowest first and without heights; in the proportions of the entry, 752 wide means 762 × 752
   * / 376 = 1524 high.
   */
  variants: { url: string; width: number; bytes: number }[]
}
/**
 * Looked up by the path of the PNG, not by that of a variant. A path without an entry gives
 * undefined at run time, although the type promises a `ScreenPicture`.
 */
export const PROMO_IMAGE_MANIFEST: Record<string, ScreenPicture> = {
  '/promo/home.png': {
    width: 376,
    height: 762,
    originalBytes: 72087,
    variants: [
      { url: '/promo/optimized/home-376-6e3aeeb1f7e8.webp', width: 376, bytes: 23688 },
      { url: '/promo/optimized/home-752-486cc8984b87.webp', width: 752, bytes: 56466 },
    ],
  },
  '/promo/discover.png': {
    width: 376,
    height: 762,
    originalBytes: 76946,
    variants: [
      { url: '/promo/optimized/discover-376-ad881597a362.webp', width: 376, bytes: 31202 },
      { url: '/promo/optimized/discover-752-478bb2917154.webp', width: 752, bytes: 74930 },
    ],
  },
  '/promo/forum.png': {
    width: 376,
    height: 762,
    originalBytes: 71002,
    variants: [
      { url: '/promo/optimized/forum-376-4cb9c72c9ea9.webp', width: 376, bytes: 29686 },
      { url: '/promo/optimized/forum-752-23966c1aa8f4.webp', width: 752, bytes: 73536 },
    ],
  },
  '/promo/partners.png': {
    width: 376,
    height: 762,
    originalBytes: 56339,
    variants: [
      { url: '/promo/optimized/partners-376-b0cd7c5efc5f.webp', width: 376, bytes: 25288 },
      { url: '/promo/optimized/partners-752-ee05c8174cfd.webp', width: 752, bytes: 60526 },
    ],
  },
  '/promo/coffee.png': {
    width: 376,
    height: 762,
    originalBytes: 52941,
    variants: [
      { url: '/promo/optimized/coffee-376-c5c9525cbc0c.webp', width: 376, bytes: 23094 },
      { url: '/promo/optimized/coffee-752-321f1fb5fee8.webp', width: 752, bytes: 54240 },
    ],
  },
  '/promo/map.png': {
    width: 390,
    height: 790,
    originalBytes: 84431,
    variants: [
      { url: '/promo/optimized/map-390-ef592a67e798.webp', width: 390, bytes: 32402 },
      { url: '/promo/optimized/map-780-bb4e7edf15a7.webp', width: 780, bytes: 73288 },
    ],
  },
}

/**
 * Stands outside the manifest, so a lookup there doesn't find it.
 */
export const PROMO_ICON_URL = '/promo/optimized/quelmaris-app-icon-96-a50433f05d84.webp'
