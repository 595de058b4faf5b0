// stays Chinese: drawn rather than read
/** Words in a hand of their own. The face is cut to exactly these characters when the pages are built. */
export const HAND_WRITTEN = {
  mark: '澜',
  headline: '自然发生。',
  slogan: ['From Campus', 'to a Bigger You.'],
}
