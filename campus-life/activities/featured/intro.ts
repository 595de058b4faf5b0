import { clamp01, easeInOutCubic, easeOutCubic, easeOutQuint } from './easing'

/** How the strip comes in, and for how many seconds. */
export const INTRO_DURATIONS = { rise: 2.1, bloom: 1.6, spin: 2.2, deal: 1.5, fade: 0.35 }
export type Intro = keyof typeof INTRO_DURATIONS

export interface CardMove {
  alpha: number
  x: number
  y: number
  scale: number
}

export interface IntroView {
  /** Of the whole strip. */
  alpha: number
  /** How much the lens bends already. */
  strength: number
  /** What a card does on its way, by its distance from the middle; in its place when left out. */
  card?: (distance: number) => CardMove
}

const arrived: IntroView = { alpha: 1, strength: 1 }

/** The strip at a moment of its way in, from 0 to 1. */
export function introView(intro: Intro, time: number, width: number, height: number): IntroView {
  if (time >= 1) return arrived
  /** Cards further out come later. */
  const delay = (distance: number, most: number) => Math.min(Math.abs(distance) / (0.6 * width), 1) * most
  if (intro === 'rise') {
    return {
      alpha: 1,
      strength: easeInOutCubic((time - 0.3) / 0.65),
      card(distance) {
        const own = clamp01((time - delay(distance, 0.34)) / 0.6)
        return {
          alpha: clamp01(4 * own),
          x: 0,
          y: (1 - easeOutQuint(own)) * 0.62 * height,
          scale: 0.5 + 0.5 * easeInOutCubic((own - 0.18) / 0.82),
        }
      },
    }
  }
  if (intro === 'bloom') {
    return {
      alpha: 1,
      strength: easeInOutCubic((time - 0.2) / 0.8),
      card(distance) {
        const own = easeOutCubic((time - delay(distance, 0.25)) / 0.55)
        return { alpha: own, x: 0, y: 0, scale: 0.92 + 0.08 * own }
      },
    }
  }
  if (intro === 'deal') {
    return {
      alpha: 1,
      strength: easeOutCubic((time - 0.45) / 0.5),
      card(distance) {
        const late = delay(distance, 0.3)
        const own = easeOutCubic((time - 0.12 - late) / 0.5)
        return { alpha: easeOutCubic((time - late) / 0.12), x: -distance * (1 - own), y: 0, scale: 1 }
      },
    }
  }
  if (intro === 'spin') {
    return { alpha: easeOutCubic(time / 0.25), strength: easeOutCubic((time - 0.55) / 0.45) }
  }
  return { alpha: easeOutCubic(time), strength: easeOutCubic(time) }
}
