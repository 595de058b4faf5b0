/*
 * Ties the life of one campus scene to a React component. An effect loads the scene code, builds
 * the scene in the container and feeds its callbacks into state; cleanup disposes of it. A change
 * of container, attempt, mode or initial target runs cleanup and then start again.
 */
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import {
  CAMPUS_BUILDINGS,
  type CampusBuildingEntry,
  type CampusSceneController,
  loadCampusScene,
} from '../../core'

export type ExplorerMode = 'explore' | 'pick'

interface Options {
  mode: ExplorerMode
  initialTarget: string | null
  onSelect(building: CampusBuildingEntry): void
  onDeselect(): void
}

/** Keeps the viewer in its container. After a failure the buildings are those that every map has. */
export function useCampusScene(container: RefObject<HTMLElement | null>, options: Options) {
  const { mode, initialTarget } = options
  const [attempt, setAttempt] = useState(0)
  const [status, setStatus] = useState<'loading' | 'ready' | 'error'>('loading')
  /** The attempt whose first picture is on screen. */
  const [visible, setVisible] = useState(-1)
  const [buildings, setBuildings] = useState<readonly CampusBuildingEntry[]>([])
  const scene = useRef<CampusSceneController>(undefined)
  // Effect events call the latest callbacks without being dependencies. If the callbacks were
  // dependencies, a parent passing new functions on each render would rebuild the scene each time.
  const select = useEffectEvent(options.onSelect)
  const deselect = useEffectEvent(options.onDeselect)

  useEffect(() => {
    let left = false
    function fail() {
      if (left) return
      setBuildings(CAMPUS_BUILDINGS)
      setStatus('error')
    }
    async function start() {
      const { createCampusScene } = await loadCampusScene()
      // Loading is asynchronous, so cleanup may already have run. A scene made after that would
      // have nobody to dispose of it.
      if (left || !container.current) return
      scene.current = createCampusScene(
        container.current,
        initialTarget,
        (list) => {
          setBuildings(list)
          setStatus('ready')
        },
        (building) => select(building),
        fail,
        {
          immersive: mode === 'explore',
          picker: mode === 'pick',
          onVisible: () => setVisible(attempt),
          onDeselect: () => deselect(),
        },
      )
    }
    start().catch(fail)
    return () => {
      left = true
      scene.current?.dispose()
      scene.current = undefined
    }
  }, [container, attempt, mode, initialTarget])

  // Numbering the visible picture makes a reload cover the map again: after attempt 0 was seen,
  // attempt 1 finds 0 !== 1.
  return {
    scene,
    status,
    buildings,
    /** Nothing of the map can be seen yet. */
    isCovered: status === 'error' || (status === 'loading' && visible !== attempt),
    reload() {
      setStatus('loading')
      setAttempt(attempt + 1)
    },
  }
}
