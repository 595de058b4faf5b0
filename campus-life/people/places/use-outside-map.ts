import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import { loadMapConfig, loadMapRenderer, normalizeLngLat } from './map-service'
import type { OpenMap } from './open-map'

interface Moves {
  /** The user begins to move the map: what was found for its middle no longer holds. */
  leave(): void
  /** It rests again, upon this middle. */
  arrive(center: [number, number]): void
}

/** The map in its area, from the moment that the picker is there. `restart` asks the service again. */
export function useOutsideMap(area: RefObject<HTMLDivElement | null>, moves: Moves) {
  const [round, setRound] = useState(0)
  const [status, setStatus] = useState('')
  const [isReady, setReady] = useState(false)
  const map = useRef<OpenMap>(undefined)
  /** Where a map that comes late, or comes again, has to open. */
  const middle = useRef<[number, number]>(undefined)
  const leave = useEffectEvent(moves.leave)
  const arrive = useEffectEvent(moves.arrive)

  useEffect(() => {
    let left = false
    let byHand = false
    setStatus('正在加载地图…')
    setReady(false)
    const slow = setTimeout(() => setStatus('地图加载超时，请重试或手动填写。'), 15_000)
    const sizes = new ResizeObserver(([entry]) => {
      if (entry!.contentRect.width && entry!.contentRect.height) map.current?.resize()
    })

    async function start() {
      const { configured, style } = await loadMapConfig(round > 0)
      if (!configured || !style) throw new Error('地图服务暂未配置，可继续手动填写。')
      let opened: OpenMap
      try {
        const { createOpenMap } = await loadMapRenderer()
        if (left) return
        opened = createOpenMap(area.current!, style)
      } catch {
        throw new Error('地图暂不可用，请重试。') // a browser would speak of files and WebGL
      }
      map.current = opened
      if (middle.current) opened.jumpTo({ center: middle.current, zoom: 16 })
      sizes.observe(area.current!)
      opened.on('load', () => {
        clearTimeout(slow)
        setReady(true)
        setStatus('')
      })
      opened.on('error', () => setStatus('部分地图资源未能加载，请检查网络或重试。'))
      opened.on('webglcontextlost', () => {
        setReady(false)
        setStatus('地图显示已中断，请重试。')
      })
      opened.on('movestart', ({ originalEvent }) => {
        if (!originalEvent) return
        byHand = true
        leave()
      })
      opened.on('moveend', () => {
        const center = normalizeLngLat(opened.getCenter())
        if (byHand && center) {
          middle.current = center
          arrive(center)
        }
        byHand = false
      })
    }
    start().catch((error) => {
      clearTimeout(slow)
      if (!left) setStatus(error.message)
    })

    return () => {
      left = true
      clearTimeout(slow)
      sizes.disconnect()
      map.current?.remove()
      map.current = undefined
    }
  }, [area, round])

  return {
    isReady,
    status,
    restart: () => setRound(round + 1),
    center: () => normalizeLngLat(map.current?.getCenter()),
    /** Once the map has its size; it moves by itself, so that nothing is looked up. */
    show(center?: [number, number]) {
      if (center) middle.current = center
      requestAnimationFrame(() => {
        map.current?.resize()
        if (center) map.current?.jumpTo({ center, zoom: 16 })
      })
    },
  }
}
