import type { ViewerMessage } from '../../../../contracts/viewer-messages'

/** Tells the page that frames the viewer; alone, it tells itself and nobody listens. */
export const postToHost = (message: ViewerMessage) => window.parent.postMessage(message, location.origin)

/** True for messages of the page around this one. */
export const isFromHost = ({ origin, source }: MessageEvent) =>
  origin === location.origin && source === window.parent
