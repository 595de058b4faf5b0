import { completeMap } from './details'
import { handleHostCommand, postReady } from './host/commands'
import { showLoadError } from './load-error'
import { VIEWER_VERSION } from './shared/features'
import { byId } from './shared/page'
import { isLost, mark, showFirstFrame } from './start'
import { viewer } from './state'

byId('runtime-version').textContent = VIEWER_VERSION
addEventListener('error', ({ message }) => viewer.errorLog.push(message))
addEventListener('unhandledrejection', ({ reason }) => viewer.errorLog.push(String(reason)))
mark('codeReadyMs')
addEventListener('message', handleHostCommand)
addEventListener('pagehide', ({ persisted }) => {
  if (!persisted) viewer.texturePipeline?.dispose()
})

// No await out here: with one, the build no longer joins small files, of the other programs neither.
showFirstFrame()
  .then(completeMap)
  .catch((failure) => isLost() || showLoadError(failure))
  .then(postReady)
