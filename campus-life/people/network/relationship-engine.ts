/*
 * Turns a relationship graph into a cytoscape drawing, from the stylesheet and the elements to the
 * place of each node. A caller creates the view empty, adds what graphElements returns and then
 * runs layoutRelationships, which can only place nodes the view already holds. Placing goes in
 * stages: rings give the starting points, fcose draws linked nodes together, and pushApart clears
 * what still overlaps. The user's own node is found by the id "self" and by the kind "self", so
 * the graph data has to carry both.
 */
import cytoscape, {
  type Core,
  type ElementDefinition,
  type LayoutOptions,
  type NodeSingular,
} from 'cytoscape'
import fcose from 'cytoscape-fcose'
import type { buildRelationshipGraph } from '../../core'

/**
 * Taken from the builder's return type, so a change to the graph's shape shows up here as a type
 * error instead of at run time.
 */
export type RelationshipGraph = ReturnType<typeof buildRelationshipGraph>

// Registers the layout once, when the module loads; without it the name 'fcose' below would be
// unknown to cytoscape.
cytoscape.use(fcose)

const LABEL_FONT = '"MiSans", "PingFang SC", "Microsoft YaHei", sans-serif'
/** On narrow canvases boxes are no wider than their words, so that more of the width is left for the words. */
const COMPACT_WIDTH = 560

/**
 * One canvas context shared by all measurements. It is made at the first call, and a null result
 * is tried again at the next.
 */
let ruler: CanvasRenderingContext2D | null | undefined

function widthOf(label: string) {
  ruler ??= document.createElement('canvas').getContext('2d')
  if (!ruler) return 158
  ruler.font = `18px ${LABEL_FONT}`
  // The cap equals text-max-width below, where the ellipsis sets in. A label measured at 60.3
  // gives 61, and the compact box becomes 61 + 22 = 83 wide.
  return Math.min(158, Math.ceil(ruler.measureText(label).width))
}

/** The look of the graph, in the colours of the present theme. */
export function relationshipStyles(container: Element): cytoscape.StylesheetJson {
  const tokens = getComputedStyle(container)
  // The drawing is painted on a canvas, which can't follow CSS variables, so their present values
  // are copied in. A change of theme therefore needs a newly built stylesheet.
  const colour = (name: string) => tokens.getPropertyValue(`--${name}`).trim()
  const isCompact = container.clientWidth < COMPACT_WIDTH
  // Order matters, as later rules override earlier ones property by property. A booked edge with
  // history set turns dotted and takes the control colour from the later rule, but keeps the width
  // of 3 from the booked one. The muted and highlight classes come last so that they win over
  // both.
  return [
    {
      selector: 'node',
      style: {
        shape: 'round-rectangle',
        width: isCompact ? (node: NodeSingular) => widthOf(node.data('label') as string) + 22 : 180,
        height: isCompact ? 48 : 68,
        'background-color': colour('cover-2'),
        'border-width': 2,
        'border-color': colour('cover-2-accent'),
        label: 'data(label)',
        color: colour('cover-2-ink'),
        'font-size': 18,
        'font-family': LABEL_FONT,
        'text-valign': 'center',
        'text-halign': 'center',
        'text-wrap': 'ellipsis',
        'text-max-width': '158px',
        'min-zoomed-font-size': 8,
        'overlay-opacity': 0,
      },
    },
    {
      selector: 'node[kind = "self"]',
      style: {
        shape: 'ellipse',
        width: 92,
        height: 92,
        'background-color': colour('accent'),
        'border-color': colour('accent'),
        'font-size': 27,
        'font-weight': 'bold',
        color: colour('on-accent'),
      },
    },
    {
      selector: 'node[kind = "person"]',
      style: {
        shape: 'ellipse',
        width: 76,
        height: 76,
        'background-color': colour('cover-1'),
        'border-color': colour('cover-1-accent'),
        color: colour('cover-1-ink'),
        'font-size': 17,
        'text-max-width': '62px',
      },
    },
    {
      selector: 'edge',
      style: {
        width: 2,
        'line-color': colour('line-control'),
        'curve-style': 'bezier',
        'target-arrow-shape': 'none',
        'line-style': 'solid',
        'overlay-opacity': 0,
      },
    },
    {
      selector: 'edge[relation = "marked"], edge[relation = "followed"]',
      style: { 'line-style': 'dashed', 'line-dash-pattern': [6, 5] },
    },
    {
      selector: 'edge[relation = "booked"], edge[relation = "confirmed"]',
      style: { 'line-color': colour('accent'), width: 3 },
    },
    {
      selector: 'edge[relation = "shared"]',
      style: { 'line-style': 'dashed', 'line-dash-pattern': [5, 5], 'line-color': colour('cover-1-ink') },
    },
    {
      selector: 'edge[?history]',
      style: { 'line-style': 'dotted', 'line-color': colour('line-control'), opacity: 0.7 },
    },
    { selector: '.muted', style: { opacity: 0.18 } },
    { selector: 'node.highlight', style: { 'border-width': 4, 'border-color': colour('accent') } },
    { selector: 'edge.highlight', style: { width: 4 } },
  ]
}

/**
 * The view starts without elements, so the preset layout has nothing to place. Device pixels are
 * capped at twice the CSS pixels, which limits the canvas size on very dense screens.
 */
export const createRelationshipEngine = (container: HTMLElement): Core =>
  cytoscape({
    container,
    elements: [],
    style: relationshipStyles(container),
    layout: { name: 'preset' },
    minZoom: 0.12,
    maxZoom: 2.5,
    pixelRatio: Math.min(2, window.devicePixelRatio || 1),
    boxSelectionEnabled: false,
    selectionType: 'single',
    autounselectify: true,
    wheelSensitivity: 0.2,
  })

/**
 * The data objects are shallow copies, so what cytoscape keeps on its elements isn't the caller's
 * own node or edge object.
 */
export const graphElements = ({ nodes, edges }: RelationshipGraph): ElementDefinition[] => [
  ...nodes.map((node) => ({ group: 'nodes' as const, data: { ...node } })),
  ...edges.map((edge) => ({ group: 'edges' as const, data: { ...edge } })),
]

/**
 * A fixed box in model units, so the rings don't depend on the size of the canvas.
 */
const box = { x1: 0, y1: 0, w: 900, h: 650 }
const isSelf = (node: NodeSingular) => node.data('kind') === 'self'

/**
 * Rings around a centre: the higher the number from levelOf, the nearer the node is to the middle.
 */
const rings = (spacing: number, levelOf: (node: NodeSingular) => number) =>
  ({
    name: 'concentric',
    animate: false,
    fit: false,
    avoidOverlap: true,
    nodeDimensionsIncludeLabels: true,
    minNodeSpacing: spacing,
    spacingFactor: 1.05,
    // With a width of 1, the whole numbers 3, 2 and 1 each get a ring of their own.
    levelWidth: () => 1,
    concentric: levelOf,
    boundingBox: box,
  }) as unknown as LayoutOptions

/** Places every node: me in the middle, what connects me around, people at the rim. The caller fits the view. */
export function layoutRelationships(view: Core) {
  // Starting points for fcose, which runs with randomize off and so begins from these places; the
  // same graph isn't scattered at random first.
  view.layout(rings(32, (node) => (isSelf(node) ? 3 : node.data('kind') === 'person' ? 1 : 2))).run()
  const self = view.getElementById('self')
  if (view.nodes().length < 2 || self.empty()) return
  const { x, y } = self.position()
  // Shifts the whole drawing so that self lies at 0, 0, where the constraint below pins it. The
  // offsets are read out beforehand, because self moves in this loop too.
  view.nodes().positions((node) => ({ x: node.position('x') - x, y: node.position('y') - y }))
  view
    .layout({
      name: 'fcose',
      quality: 'proof',
      randomize: false,
      animate: false,
      fit: false,
      nodeDimensionsIncludeLabels: false,
      nodeRepulsion: () => 12_000,
      idealEdgeLength: () => 70,
      edgeElasticity: () => 0.45,
      numIter: 900,
      gravity: 0.3,
      fixedNodeConstraint: [{ nodeId: 'self', position: { x: 0, y: 0 } }],
    } as unknown as LayoutOptions)
    .run()
  // When boxes still touch, the organic layout is given up for a single ring around self, with
  // wider spacing.
  if (!pushApart(view)) view.layout(rings(38, (node) => (isSelf(node) ? 2 : 1))).run()
}

const GAP = 10
const ROUNDS = 200

/** Moves touching boxes apart along the shorter way; false when some still touch in the end. */
function pushApart(view: Core) {
  // Works on copied centres and sizes, so the rounds don't touch the view until the result is
  // written back.
  const boxes = view.nodes().map((node) => ({
    node,
    isFixed: isSelf(node),
    ...node.position(),
    width: node.outerWidth(),
    height: node.outerHeight(),
  }))
  let touching = true
  // Moving one pair can push a box into a third, so rounds repeat until one passes without a
  // touch, or the limit is reached.
  for (let round = 0; touching && round < ROUNDS; round += 1) {
    touching = false
    for (const [index, one] of boxes.entries()) {
      for (const other of boxes.slice(index + 1)) {
        // How far the two boxes intrude on each other, gap included. Two boxes of 180 by 68, with
        // centres 150 apart across and 60 down, give 180 + 10 - 150 = 40 and 68 + 10 - 60 = 18.
        // The smaller, 18, is cleared vertically, 9 for each box.
        const across = (one.width + other.width) / 2 + GAP - Math.abs(other.x - one.x)
        const along = (one.height + other.height) / 2 + GAP - Math.abs(other.y - one.y)
        // Boxes are apart as soon as one direction is clear. The half unit of tolerance keeps
        // rounding remains from using up the rounds.
        if (across <= 0.5 || along <= 0.5) continue
        touching = true
        const axis = across < along ? 'x' : 'y'
        // Equal coordinates count as positive, so two boxes on the same spot still get a direction
        // to part in.
        const way = (other[axis] < one[axis] ? -1 : 1) * Math.min(across, along)
        // Self doesn't give way: its partner takes the full distance. Two free boxes take half
        // each.
        const share = one.isFixed ? 0 : other.isFixed ? 1 : 0.5
        one[axis] -= way * share
        other[axis] += way * (1 - share)
      }
    }
  }
  for (const { node, x, y } of boxes) node.position({ x, y })
  return !touching
}
