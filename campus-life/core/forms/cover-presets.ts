import { NIGHT_WALKWAY_PHOTO, photograph } from '../looks/campus-photographs'

/** Covers that everybody can take as they are; only their key is stored. */
export const COVER_PRESETS = [
  { key: 'campus', label: '绿荫校园', picture: photograph('home-background') },
  { key: 'evening', label: '黄昏水岸', picture: photograph('evening-campus') },
  { key: 'walkway', label: '夜间步道', picture: NIGHT_WALKWAY_PHOTO },
  { key: 'services', label: '校园空间', picture: photograph('campus-services') },
  { key: 'lakeside', label: '湖畔远山', picture: photograph('lakeside-pavilion') },
  { key: 'flowers', label: '花木与光', picture: photograph('flowers-and-light') },
]

/** The picture behind a stored cover, which is an image of its own or the key of a preset. */
export function resolveCoverImage(value: string, fallback = 'lakeside'): string {
  if (/^data:image\/(jpeg|png|webp);base64,/.test(value)) return value
  const picture = (key: string) => COVER_PRESETS.find((preset) => preset.key === key)?.picture
  return picture(value || fallback) ?? picture('lakeside')!
}
