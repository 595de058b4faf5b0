/*
 * Returns a function that asks the browser for the position and reports progress, failure or a
 * usable point through two callbacks.
 */
import { useEffect, useRef } from 'react'
import { normalizeLngLat } from './map-service'

interface Reports {
  say(status: string): void
  found(center: [number, number]): void
}

/** Asks the device where it is; only the latest question counts. */
export function useOwnLocation({ say, found }: Reports) {
  const latest = useRef(0)
  useEffect(
    () => () => {
      // No request is numbered below zero, so answers after unmounting match nothing and are
      // dropped.
      latest.current = -1
    },
    [],
  )
  return () => {
    if (!navigator.geolocation) {
      say('当前浏览器不支持定位，可继续搜索地址。')
      return
    }
    const request = ++latest.current
    say('正在定位…')
    const failed = () => request === latest.current && say('定位未成功，可继续搜索或移动地图。')
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => {
        if (request !== latest.current) return
        const center = normalizeLngLat({ lng: coords.longitude, lat: coords.latitude })
        // Accuracy is a radius in metres: 1500 is refused. The negated comparison refuses NaN as
        // well.
        if (!(coords.accuracy <= 1000)) say('定位精度不足，可重试或搜索地址。')
        else if (center) found(center)
        else failed()
      },
      failed,
      { enableHighAccuracy: false, timeout: 10_000, maximumAge: 30_000 },
    )
  }
}
