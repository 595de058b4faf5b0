/** The institution's mark: a sun over lanes, in a box of 83 by 83, filled even-odd. */
export const EMBLEM_PATH =
  'M50.89 81.92A37.6 37.6 0 0 1 81.92 50.89A41.5 41.5 0 0 1 50.89 81.92zM47.15 82.61A41.2 41.2 0 0 1 82.61 47.15A41.5 41.5 0 0 0 56.26 2.71A91 91 0 0 0 2.71 56.26A41.5 41.5 0 0 0 15.21 73.61A74.2 74.2 0 0 1 27.74 44.7A14 14 0 0 0 40.34 55.3A57.8 57.8 0 0 0 30.56 81.53A41.5 41.5 0 0 0 47.15 82.61zM31.13 41.33a10.2 10.2 0 1 0 20.4 0a10.2 10.2 0 1 0 -20.4 0zM1.04 50.75A94.6 94.6 0 0 1 50.75 1.04A41.5 41.5 0 0 0 1.04 50.75z'

/** Held once in the page; every emblem, whatever its size and colour, refers to it. */
globalThis.document?.getElementById('kolu-emblem-path')?.setAttribute('d', EMBLEM_PATH)
