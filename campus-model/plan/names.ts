/** Names that rules elsewhere look for in a text. */
export const names = {
  lakes: ['澜湖', '星汀湖'],
  village: '芦岸村',
} as const
