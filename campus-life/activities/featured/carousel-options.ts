import type { CSSProperties } from 'react'
import type { Intro } from './intro'

export interface CarouselItem {
  src: string
  alt?: string
  title?: string
  subtitle?: string
}

/** The lens through which the strip is seen: flat inside, bent outside. */
export interface Lens {
  /** Half the lens, as a part of half the carousel's width. */
  lensWidth: number
  lensHeight: number
  /** In degrees. */
  tilt: number
  /** 1 is an ellipse, 0 nearly a rectangle. */
  roundness: number
  bend: number
  /** Width of the band between flat and bent. */
  reach: number
  curl: 'twist' | 'rise' | 'fall'
  /** How far the colours part in that band. */
  dispersion: number
  /** How much the lens wobbles when the strip moves. */
  liquid: number
  followCursor: boolean
}

export const LENS_PRESETS = {
  liquid: {
    lensWidth: 0.74,
    lensHeight: 1.18,
    tilt: 62,
    roundness: 1,
    bend: 0.34,
    reach: 0.38,
    curl: 'twist',
    dispersion: 0.45,
    liquid: 0,
    followCursor: false,
  },
  ribbon: {
    lensWidth: 0.8,
    lensHeight: 0.8,
    tilt: 0,
    roundness: 1,
    bend: 0.34,
    reach: 0.34,
    curl: 'twist',
    dispersion: 0.4,
    liquid: 0,
    followCursor: false,
  },
  vortex: {
    lensWidth: 0.7,
    lensHeight: 0.95,
    tilt: 30,
    roundness: 1,
    bend: 0.46,
    reach: 0.3,
    curl: 'twist',
    dispersion: 0.5,
    liquid: 0,
    followCursor: false,
  },
  arch: {
    lensWidth: 0.8,
    lensHeight: 0.8,
    tilt: 0,
    roundness: 1,
    bend: 0.3,
    reach: 0.36,
    curl: 'rise',
    dispersion: 0.4,
    liquid: 0,
    followCursor: false,
  },
} satisfies Record<string, Lens>

/** Width by height of a card; every other fit takes that of its picture. */
export const CARD_FITS = { portrait: 0.75, square: 1, landscape: 4 / 3 }

export interface CarouselOptions {
  preset: string
  intro: Intro | 'none' | (string & {})
  /** As a part of the carousel's height. */
  cardHeight: number
  gap: number
  radius: number
  fit: keyof typeof CARD_FITS | 'natural' | (string & {})
  /** By how much the cards shrink at full speed. */
  squeeze: number
  focusOnClick: boolean
  /** Resting the mouse on a card focuses it. */
  focusOnHover: boolean
  focusScale: number
  autoplay: boolean
  /** Seconds between the steps of `autoplay`. */
  interval: number
  captions: boolean
  /** A vertical wheel moves the strip too. */
  captureWheel: boolean
  /** Another card stands in the middle. */
  onChange?: (index: number, item: CarouselItem) => void
  /** The card in the middle was pressed. */
  onSelect?: (index: number, item: CarouselItem) => void
}

export const usualOptions: CarouselOptions = {
  preset: 'liquid',
  intro: 'rise',
  cardHeight: 0.5,
  gap: 12,
  radius: 0,
  fit: 'natural',
  squeeze: 0.2,
  focusOnClick: true,
  focusOnHover: false,
  focusScale: 1.3,
  autoplay: false,
  interval: 4,
  captions: true,
  captureWheel: true,
}

export type FlexCarouselProps = Partial<CarouselOptions> & {
  [Part in keyof Lens]?: Lens[Part] | null
} & { items?: readonly CarouselItem[]; className?: string; style?: CSSProperties }

/** The lens that a preset gives, with what was asked for instead. */
export function lensOf(preset: string, wanted: FlexCarouselProps): Lens {
  const known: Lens = Object.hasOwn(LENS_PRESETS, preset)
    ? LENS_PRESETS[preset as keyof typeof LENS_PRESETS]
    : LENS_PRESETS.liquid
  const own = Object.entries(wanted).filter(([name, value]) => name in known && value != null)
  return { ...known, ...Object.fromEntries(own) }
}
