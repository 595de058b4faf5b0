/** On a phone the panels lie above and below the map, and what they leave free is little. */
export const isSmall = () => matchMedia('(max-width: 650px)').matches
