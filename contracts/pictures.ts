// Written by `npm run campus pictures`.
export interface Picture {
  /**
   * The file name carries the width, and the AVIF and WebP of one size have different paths, so
   * take the address from the entry instead of building it.
   */
  url: string
  width: number
  /**
   * Listed for each size instead of worked out from the width, because rounding shifts it: 1600
   * wide at three to two would be 1066.67, and the entry says 1066.
   */
  height: number
  bytes: number
}
/**
 * The same four sizes as `HOME_PHOTOS`, narrowest first, and each lighter than its WebP twin:
 * 16770 bytes against 22152 at 480 wide, 87258 against 113784 at 1600. A change of sizes in one
 * list has to be made in the other for the pairs to hold.
 */
export const HOME_AVIF_PHOTOS: Picture[] = [
  { url: '/app-media/home-bicycles-480-c1df5db9b08b.avif', width: 480, height: 320, bytes: 16770 },
  { url: '/app-media/home-bicycles-960-5a21509c22a5.avif', width: 960, height: 640, bytes: 46324 },
  { url: '/app-media/home-bicycles-1200-56b77539c877.avif', width: 1200, height: 800, bytes: 61322 },
  { url: '/app-media/home-bicycles-1600-64fd7fccae37.avif', width: 1600, height: 1066, bytes: 87258 },
]

/**
 * The WebP counterpart of `HOME_AVIF_PHOTOS`, for browsers that can't show AVIF.
 */
export const HOME_PHOTOS: Picture[] = [
  { url: '/app-media/home-bicycles-480-a9deff126998.webp', width: 480, height: 320, bytes: 22152 },
  { url: '/app-media/home-bicycles-960-1bc07dc136a2.webp', width: 960, height: 640, bytes: 58880 },
  { url: '/app-media/home-bicycles-1200-dee192014ec1.webp', width: 1200, height: 800, bytes: 78512 },
  { url: '/app-media/home-bicycles-1600-9fff7ba4c026.webp', width: 1600, height: 1066, bytes: 113784 },
]

/**
 * Exactly sixteen to nine at every width, as 480 by 270 and 1600 by 900, so changing between sizes
 * doesn't alter the shape.
 */
export const CAMPUS_LAKE_PHOTOS: Picture[] = [
  { url: '/app-media/campus-lake-480-44673e1ccdcb.webp', width: 480, height: 270, bytes: 13316 },
  { url: '/app-media/campus-lake-960-e3956db6aefa.webp', width: 960, height: 540, bytes: 38846 },
  { url: '/app-media/campus-lake-1200-1aebbcfc50bd.webp', width: 1200, height: 675, bytes: 54768 },
  { url: '/app-media/campus-lake-1600-ad396c40490d.webp', width: 1600, height: 900, bytes: 82832 },
]

/**
 * Upright, unlike the home and lake pictures, and its widest size is 1440, not 1600. The
 * proportions differ by a pixel between sizes: 480 by 721, but 960 by 1440.
 */
export const NIGHT_LOGIN_PHOTOS: Picture[] = [
  { url: '/app-media/campus-night-480-69f58ca1f12c.webp', width: 480, height: 721, bytes: 23990 },
  { url: '/app-media/campus-night-960-3093991426ce.webp', width: 960, height: 1440, bytes: 64426 },
  { url: '/app-media/campus-night-1440-78b4e5b588f1.webp', width: 1440, height: 2161, bytes: 112970 },
]

/**
 * A bare address without size or bytes. `TOUCH_ICONS` has a PNG of the same width under another
 * path.
 */
export const BRAND_ICON_URL = '/app-media/brand-192-c1f33e045de3.webp'

/** For home screens, which want PNG: 192 and 512 px. */
export const TOUCH_ICONS: Picture[] = [
  { url: '/app-media/brand-192-199e4c24b632.png', width: 192, height: 192, bytes: 11750 },
  { url: '/app-media/brand-512-5d9655ddc841.png', width: 512, height: 512, bytes: 33818 },
]

/** `position` keeps the subject in view when a screen crops the picture. */
export const CAMPUS_PHOTOGRAPHS: { id: string; source: string; alt: string; position: string }[] = [
  {
    id: 'home-background',
    source: '/assets/home-background-a8ab448b.jpg',
    alt: '树荫下的校园建筑',
    position: '50% 48%',
  },
  {
    id: 'evening-campus',
    source: '/assets/evening-campus-0fb73159.jpg',
    alt: '黄昏时的校园与水面',
    position: '50% 48%',
  },
  {
    id: 'campus-services',
    source: '/assets/campus-services-1965d009.jpg',
    alt: '校园公共空间与建筑',
    position: '50% 48%',
  },
  {
    id: 'lakeside-pavilion',
    source: '/assets/lakeside-pavilion-9b7d6a80.webp',
    alt: '湖畔建筑与远山',
    position: '50% 52%',
  },
  {
    id: 'flowers-and-light',
    source: '/assets/flowers-and-light-ec537fa8.webp',
    alt: '花木掩映的校园空间',
    position: '50% 50%',
  },
  {
    id: 'bicycle-gallery',
    source: '/assets/bicycle-gallery-aed13f0c.webp',
    alt: '树荫下的自行车长廊',
    position: '50% 58%',
  },
  {
    id: 'blue-sky-reflection',
    source: '/assets/blue-sky-reflection-f81d9a4e.webp',
    alt: '蓝天下的建筑与湖面倒影',
    position: '50% 52%',
  },
  {
    id: 'twilight-garden',
    source: '/assets/twilight-garden-37d35f07.webp',
    alt: '暮色中的校园花园与灯光',
    position: '50% 55%',
  },
  {
    id: 'tree-lined-path',
    source: '/assets/tree-lined-path-06a66175.webp',
    alt: '蓝天与树荫下的校园步道',
    position: '50% 52%',
  },
  {
    id: 'flowering-facade',
    source: '/assets/flowering-facade-08b9d4ab.webp',
    alt: '花枝掩映的校园楼宇',
    position: '50% 45%',
  },
  {
    id: 'morning-campus',
    source: '/assets/morning-campus-5b0d8f6b.webp',
    alt: '晨光中的校园全景',
    position: '50% 55%',
  },
  {
    id: 'campus-clock',
    source: '/assets/campus-clock-27a94923.webp',
    alt: '绿叶与蓝天之间的校园钟楼',
    position: '50% 45%',
  },
]

/**
 * A single JPEG address without widths, so there is no smaller size to choose for a narrow screen.
 */
export const NIGHT_WALKWAY_PHOTO = '/assets/night-walkway-77740a7d.jpg'
