import './reference-map.css'
import { controls, endWaiting, say } from './panel'
import { offerWayBack } from './viewer-link'

// The way back works before the large program with its map has come.
offerWayBack()
for (const control of controls()) control.disabled = true
import('./start')
  .then(({ startReferenceMap }) => startReferenceMap())
  .catch((failure: Error) => {
    console.error(failure)
    endWaiting()
    say(`地图加载失败：${failure.message}`)
  })
