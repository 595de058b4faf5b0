/**
 * Line drawings of the sports in a 24 by 24 box, without any styling.
 * The first path is the figure's body; the check-in moves it by its numbers.
 */
export const REFERENCE_SPORT_GLYPHS: Readonly<Record<string, string>> = {}
