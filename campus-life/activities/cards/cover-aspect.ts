export interface CoverAspect {
  /** Width by height. */
  ratio: number
  format: 'pending' | 'long' | 'natural' | 'wide'
}

/** A picture is drawn whole, but very long and very flat ones get a box that leaves room for the words. */
export function activityCoverAspect(ratio: number | undefined, isDefaultCover: boolean): CoverAspect {
  if (isDefaultCover) return { ratio: 10 / 13, format: 'natural' }
  if (!ratio || !Number.isFinite(ratio) || ratio < 0) return { ratio: 0.75, format: 'pending' }
  if (ratio < 0.55) return { ratio: 0.55, format: 'long' }
  return ratio > 1.8 ? { ratio: 1.8, format: 'wide' } : { ratio, format: 'natural' }
}
