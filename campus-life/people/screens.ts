import type { Screens } from '../core'

export const screens: Screens = {}
