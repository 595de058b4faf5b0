/*
 * Loads the drawing library on demand and keeps a cytoscape view in step with the graph, the
 * selection and the theme. One effect owns the view from import to destruction; three more depend
 * on it and run in the order drawing, colours, marks. That order counts, because a new drawing
 * replaces the elements and their classes with them. The returned functions act on the view, and
 * do nothing while there is none, except reload, which starts another attempt.
 */
import type { Core } from 'cytoscape'
import { type RefObject, useCallback, useEffect, useRef, useState } from 'react'
import { useDevicePreferences } from '../../core'
import type { RelationshipGraph } from './relationship-engine'

/**
 * A type query only, erased when compiled, so it doesn't pull the library into the first load.
 */
type Engine = typeof import('./relationship-engine')

const MARGIN = 32
/**
 * Fitting two or three nodes would blow them up to fill the canvas, so zoom is held to this value
 * and the graph centred again.
 */
const CLOSEST = 1.15

function showAll(view: Core) {
  if (view.nodes().empty()) return
  view.fit(undefined, MARGIN)
  if (view.zoom() <= CLOSEST) return
  view.zoom(CLOSEST)
  view.center()
}

/** The drawn graph. Its library comes when the panel opens; a graph that stays the same isn't moved. */
export function useRelationshipView(
  canvas: RefObject<HTMLDivElement | null>,
  graph: RelationshipGraph,
  selected: string,
  { onSelect, onMessage }: { onSelect(id: string): void; onMessage(text: string): void },
) {
  // The view is kept with the module that made it, so the effects can call its functions without
  // importing again.
  const [engine, setEngine] = useState<{ view: Core; parts: Engine } | null>(null)
  const [failed, setFailed] = useState(false)
  const [attempt, setAttempt] = useState(0)
  const [percent, setPercent] = useState(100)
  const { theme } = useDevicePreferences()
  // The view's listeners are attached once, but the callbacks may change with each render. Reading
  // them through this ref gives the listeners the latest ones without building the view anew.
  const report = useRef({ onSelect, onMessage })
  report.current = { onSelect, onMessage }
  // Graphs are compared by content: the panel builds a new object at each render, and an equal
  // string keeps the layout effect from running and undoing what the user has dragged.
  const drawing = JSON.stringify(graph)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt loads anew
  useEffect(() => {
    // The import can finish after the cleanup has run. This flag then stops a view from being
    // created that nobody would destroy.
    let isOpen = true
    let close = () => {}
    setEngine(null)
    setFailed(false)
    import('./relationship-engine')
      .then((parts) => {
        if (!isOpen || !canvas.current) return
        const view = parts.createRelationshipEngine(canvas.current)
        view.on('tap', (event) => {
          // A tap on the empty background goes back to self; a tap on an edge is ignored by the
          // next check.
          if (event.target === view) return report.current.onSelect('self')
          if (!event.target.isNode?.()) return
          report.current.onSelect(event.target.id())
          // stays Chinese: shown as it stands
          report.current.onMessage(`已选中 ${event.target.data('label')}`)
        })
        view.on('zoom', () => setPercent(Math.round(view.zoom() * 100)))
        view.on('dragfree', 'node', ({ target }) =>
          // stays Chinese: shown as it stands
          report.current.onMessage(`已移动 ${target.data('label')}，重置视图可恢复自动布局。`),
        )
        // Cytoscape keeps the container's size, so it must be told of a change before the graph is
        // fitted to the new one.
        const observer = new ResizeObserver(() => {
          view.resize()
          showAll(view)
        })
        observer.observe(canvas.current)
        close = () => {
          observer.disconnect()
          view.destroy()
        }
        setEngine({ view, parts })
      })
      .catch(() => {
        if (isOpen) setFailed(true)
      })
    return () => {
      isOpen = false
      close()
    }
  }, [canvas, attempt])

  // Replaces all elements, then lays them out and fits them. The swap is batched to avoid a
  // repaint between removing and adding, and the layout follows the batch, when the new nodes are
  // in place.
  useEffect(() => {
    if (!engine) return
    const { view, parts } = engine
    view.batch(() => {
      view.elements().remove()
      view.add(parts.graphElements(JSON.parse(drawing) as RelationshipGraph))
    })
    parts.layoutRelationships(view)
    showAll(view)
  }, [engine, drawing])

  // biome-ignore lint/correctness/useExhaustiveDependencies: a theme brings other colours, a new drawing other nodes
  useEffect(() => {
    if (engine && canvas.current) engine.view.style(engine.parts.relationshipStyles(canvas.current))
  }, [engine, theme])

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new drawing has lost its marks
  useEffect(() => {
    if (!engine) return
    const { view } = engine
    view.elements().removeClass('muted highlight')
    const node = view.getElementById(selected)
    // With self selected, or an id the drawing doesn't hold, the marks stay off and nothing is
    // dimmed.
    if (selected === 'self' || node.empty()) return
    // The node itself, its edges and the nodes at their other ends.
    const near = node.closedNeighborhood()
    near.addClass('highlight')
    view.elements().difference(near).addClass('muted')
  }, [engine, selected, drawing])

  const zoomBy = useCallback(
    (factor: number) => {
      if (!engine) return
      const { view } = engine
      // Held to the view's own limits: from 2.4, a step of 1.2 would give 2.88 and stops at 2.5.
      // The middle of the canvas stays in place.
      const level = Math.min(view.maxZoom(), Math.max(view.minZoom(), view.zoom() * factor))
      view.zoom({ level, renderedPosition: { x: view.width() / 2, y: view.height() / 2 } })
    },
    [engine],
  )

  return {
    ready: engine !== null,
    failed,
    percent,
    // A new number restarts the loading effect, whose cleanup first closes what the earlier
    // attempt left open.
    reload: () => setAttempt(attempt + 1),
    zoomBy,
    panBy: (x: number, y: number) => engine?.view.panBy({ x, y }),
    fit: () => engine?.view.fit(undefined, MARGIN),
    focus: () => engine?.view.fit(engine.view.getElementById(selected).closedNeighborhood(), 55),
    reset() {
      if (!engine) return
      engine.parts.layoutRelationships(engine.view)
      engine.view.fit(undefined, MARGIN)
      onSelect('self')
      // stays Chinese: shown as it stands
      onMessage('已恢复自动布局。')
    },
  }
}
