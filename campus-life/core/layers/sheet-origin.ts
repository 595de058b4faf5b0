import { MOTION_TOKENS } from '../moving/motion-tokens'

export type Origin = Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>

/** The frame of an animation in which the panel lies over the rectangle it came from. */
function over({ offsetLeft, offsetTop, offsetWidth, offsetHeight }: HTMLElement, origin: Origin): Keyframe {
  const x = origin.left + origin.width / 2 - (offsetLeft + offsetWidth / 2)
  const y = origin.top + origin.height / 2 - (offsetTop + offsetHeight / 2)
  const scale = `${origin.width / (offsetWidth || 1)}, ${origin.height / (offsetHeight || 1)}`
  return { transform: `translate(${x}px, ${y}px) scale(${scale})`, opacity: 0 }
}

export function growFrom(panel: HTMLElement, origin: Origin) {
  panel.style.animation = 'none' // instead of the ordinary entrance
  panel.animate?.([over(panel, origin), { transform: 'none', opacity: 1 }], {
    duration: MOTION_TOKENS.modal,
    easing: MOTION_TOKENS.ease,
  })
}

/** Starts from wherever a finger left the panel. */
export async function shrinkInto(panel: HTMLElement, origin: Origin, close: () => void) {
  const way = panel.animate?.([over(panel, origin)], {
    duration: MOTION_TOKENS.cardExit,
    easing: MOTION_TOKENS.exitEase,
    fill: 'forwards',
  })
  await way?.finished.catch(() => {})
  close()
  setTimeout(() => way?.cancel(), 80) // its owner may have kept it open
}
