import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { ownEntity } from '../../core'

const AI_ASSISTANT_ICON = '/promo/solvan-ai-icon.svg'

/** The assistant's face: its own, or the picture that the account has given it. */
export function readAssistantIcon(workspace: WorkspaceSnapshot | null) {
  const { aiIconChoice, aiCustomIcon } = ownEntity(workspace, 'preferences')?.data ?? {}
  const custom = typeof aiCustomIcon === 'string' ? aiCustomIcon : ''
  const choice = aiIconChoice === 'custom' && custom ? 'custom' : 'yellow'
  return {
    choice,
    custom,
    standard: AI_ASSISTANT_ICON,
    shown: choice === 'custom' ? custom : AI_ASSISTANT_ICON,
  } as const
}

/** Where a picture is drawn so that it covers a square; what juts out is cut off on both sides alike. */
function coverSquare(width: number, height: number, side: number) {
  const scale = Math.max(side / width, side / height)
  const drawn = { width: width * scale, height: height * scale }
  return { ...drawn, x: (side - drawn.width) / 2, y: (side - drawn.height) / 2 }
}

/** A picture as a small square, ready to be kept with the account. */
export async function scaleIcon(file: File, side = 256) {
  const address = URL.createObjectURL(file)
  try {
    const picture = new Image()
    picture.src = address
    await picture.decode()
    const canvas = document.createElement('canvas')
    canvas.width = side
    canvas.height = side
    const { x, y, width, height } = coverSquare(picture.naturalWidth, picture.naturalHeight, side)
    canvas.getContext('2d')!.drawImage(picture, x, y, width, height)
    return canvas.toDataURL('image/webp', 0.82)
  } finally {
    URL.revokeObjectURL(address)
  }
}
