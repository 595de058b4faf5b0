// Written by `npm run campus pictures`.
import type { Picture } from './pictures'
/**
 * Maps the name of each editorial photo to its full size and to the same picture scaled to several
 * widths, once as AVIF and once as WebP. Both lists of an entry run from narrow to wide with
 * matching sizes, and the last variant has the entry's own width and height. Heights are rounded
 * to whole pixels: 'lake' is 2048 by 1365, so 1024 wide gives 682.5, stored as 683. The widest
 * variant differs between photos: 'evening' ends at 1600 and 'people' at 1280. The key type is
 * plain string, so a misspelt name compiles and yields undefined at runtime.
 */
export const PROMO_EDITORIAL_PHOTOS: Record<
  string,
  { width: number; height: number; avif: Picture[]; webp: Picture[] }
> = {
  path: {
    width: 2048,
    height: 1536,
    avif: [
      { url: '/promo/editorial/path-640-a901e8787360.avif', width: 640, height: 480, bytes: 32549 },
      { url: '/promo/editorial/path-1024-c850d9b39659.avif', width: 1024, height: 768, bytes: 61649 },
      { url: '/promo/editorial/path-1600-4c77e25f81d6.avif', width: 1600, height: 1200, bytes: 112071 },
      { url: '/promo/editorial/path-2048-99e08e10c3f0.avif', width: 2048, height: 1536, bytes: 151386 },
    ],
    webp: [
      { url: '/promo/editorial/path-640-2d47343eaf69.webp', width: 640, height: 480, bytes: 41484 },
      { url: '/promo/editorial/path-1024-37a21bc66b5f.webp', width: 1024, height: 768, bytes: 79504 },
      { url: '/promo/editorial/path-1600-0042f0b32ad5.webp', width: 1600, height: 1200, bytes: 136926 },
      { url: '/promo/editorial/path-2048-06a661757940.webp', width: 2048, height: 1536, bytes: 190220 },
    ],
  },
  lake: {
    width: 2048,
    height: 1365,
    avif: [
      { url: '/promo/editorial/lake-640-338ca458082c.avif', width: 640, height: 427, bytes: 22401 },
      { url: '/promo/editorial/lake-1024-f4bd9aeb370c.avif', width: 1024, height: 683, bytes: 42485 },
      { url: '/promo/editorial/lake-1600-567a9c2b9b1e.avif', width: 1600, height: 1066, bytes: 76927 },
      { url: '/promo/editorial/lake-2048-155a493e544e.avif', width: 2048, height: 1365, bytes: 109201 },
    ],
    webp: [
      { url: '/promo/editorial/lake-640-0952f588b098.webp', width: 640, height: 427, bytes: 30374 },
      { url: '/promo/editorial/lake-1024-d631c7699639.webp', width: 1024, height: 683, bytes: 60378 },
      { url: '/promo/editorial/lake-1600-28eebfd8918a.webp', width: 1600, height: 1066, bytes: 108772 },
      { url: '/promo/editorial/lake-2048-9b7d6a806451.webp', width: 2048, height: 1365, bytes: 156506 },
    ],
  },
  flowers: {
    width: 2048,
    height: 1365,
    avif: [
      { url: '/promo/editorial/flowers-640-e5fe6cf84c13.avif', width: 640, height: 427, bytes: 26730 },
      { url: '/promo/editorial/flowers-1024-945f955bd088.avif', width: 1024, height: 683, bytes: 51344 },
      { url: '/promo/editorial/flowers-1600-73fcd3a2367c.avif', width: 1600, height: 1066, bytes: 88205 },
      { url: '/promo/editorial/flowers-2048-01800f65d545.avif', width: 2048, height: 1365, bytes: 121837 },
    ],
    webp: [
      { url: '/promo/editorial/flowers-640-69c7059ebe2c.webp', width: 640, height: 427, bytes: 35534 },
      { url: '/promo/editorial/flowers-1024-28b5d12f8b9b.webp', width: 1024, height: 683, bytes: 67754 },
      { url: '/promo/editorial/flowers-1600-ae9b5c46ea9f.webp', width: 1600, height: 1066, bytes: 118014 },
      { url: '/promo/editorial/flowers-2048-ec537fa8a5bf.webp', width: 2048, height: 1365, bytes: 162912 },
    ],
  },
  aerial: {
    width: 2048,
    height: 1152,
    avif: [
      { url: '/promo/editorial/aerial-640-6f462efcfd0e.avif', width: 640, height: 360, bytes: 25810 },
      { url: '/promo/editorial/aerial-1024-d0da90856f4b.avif', width: 1024, height: 576, bytes: 54204 },
      { url: '/promo/editorial/aerial-1600-244f058ad0e2.avif', width: 1600, height: 900, bytes: 111343 },
      { url: '/promo/editorial/aerial-2048-ca5ef07881b1.avif', width: 2048, height: 1152, bytes: 171282 },
    ],
    webp: [
      { url: '/promo/editorial/aerial-640-4b072cf4e491.webp', width: 640, height: 360, bytes: 37058 },
      { url: '/promo/editorial/aerial-1024-e51ea0e41c36.webp', width: 1024, height: 576, bytes: 74120 },
      { url: '/promo/editorial/aerial-1600-72d73bd52821.webp', width: 1600, height: 900, bytes: 150746 },
      { url: '/promo/editorial/aerial-2048-ab26b84c72ef.webp', width: 2048, height: 1152, bytes: 223752 },
    ],
  },
  evening: {
    width: 1600,
    height: 901,
    avif: [
      { url: '/promo/editorial/evening-640-a07e24fcfb9c.avif', width: 640, height: 360, bytes: 17732 },
      { url: '/promo/editorial/evening-1024-2fe272fb17d8.avif', width: 1024, height: 577, bytes: 34020 },
      { url: '/promo/editorial/evening-1600-90f0e7443bdd.avif', width: 1600, height: 901, bytes: 63812 },
    ],
    webp: [
      { url: '/promo/editorial/evening-640-7c5f73512cdf.webp', width: 640, height: 360, bytes: 24910 },
      { url: '/promo/editorial/evening-1024-506b7a575e16.webp', width: 1024, height: 577, bytes: 49208 },
      { url: '/promo/editorial/evening-1600-ff84580d8f3e.webp', width: 1600, height: 901, bytes: 93910 },
    ],
  },
  people: {
    width: 1280,
    height: 720,
    avif: [
      { url: '/promo/editorial/people-640-630a77694fac.avif', width: 640, height: 360, bytes: 25068 },
      { url: '/promo/editorial/people-1024-35744ba222f6.avif', width: 1024, height: 576, bytes: 47105 },
      { url: '/promo/editorial/people-1280-b94db82db9f6.avif', width: 1280, height: 720, bytes: 64737 },
    ],
    webp: [
      { url: '/promo/editorial/people-640-cc3bd4cecf96.webp', width: 640, height: 360, bytes: 35674 },
      { url: '/promo/editorial/people-1024-be14ed88ffee.webp', width: 1024, height: 576, bytes: 66052 },
      { url: '/promo/editorial/people-1280-8b302b95b01f.webp', width: 1280, height: 720, bytes: 89478 },
    ],
  },
}
