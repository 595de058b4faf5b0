/*
 * Turns the shared campus photographs into carousel items, pairing each with a short English title
 * looked up by photograph id.
 */
import { CAMPUS_PHOTOGRAPHS } from '../../core'
import type { CarouselItem } from './carousel-options'

/**
 * Keys must match the ids in CAMPUS_PHOTOGRAPHS; a photograph without an entry here still becomes
 * an item, but its title is undefined.
 */
const titles: Record<string, string> = {
  'home-background': 'Shade',
  'evening-campus': 'Evening',
  'campus-services': 'Open Rooms',
  'lakeside-pavilion': 'Pavilion',
  'flowers-and-light': 'Blossoms',
  'bicycle-gallery': 'Bicycles',
  'blue-sky-reflection': 'Reflection',
  'twilight-garden': 'Twilight',
  'tree-lined-path': 'Green Path',
  'flowering-facade': 'Facade',
  'morning-campus': 'Morning',
  'campus-clock': 'Clock Tower',
}

/** The campus's own photographs, for a carousel that was given nothing to show. */
export const DEMO_ITEMS: CarouselItem[] = CAMPUS_PHOTOGRAPHS.map(({ id, source, alt }) => ({
  src: source,
  alt,
  title: titles[id],
}))
