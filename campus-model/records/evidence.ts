/*
 * Supplies the descriptive extras of a building record: notes found by the building's key, and a
 * facade profile found by its look. Both exported functions return an object to be spread into the
 * record, empty when there is nothing to add. facadeOf completes the fixed texts with walls
 * measured by wallsOf, whose names wall-1, wall-2 and so on follow the order of the anchors.
 */
import { settings } from '../../settings'
import type { Building } from '../plan/campus'
import type { Point } from '../plan/shapes'

const photo = (name: string) => ({ url: `${settings.campusMap.records}photos/${name}` })

/** What is known, and not known, about single houses; shown in the map's details. */
const evidence: Record<string, object> = {
  library: {
    photo_volume: {
      summary_zh: '四层玻璃馆身在书脊处微微转折，顶部玻璃冠按照片估算。',
      remaining_zh: '冠顶每片玻璃的倾角与厚度。',
    },
    podium_photo: {
      summary_zh: '底层玻璃裙楼沿湖展开，按照片分格。',
      remaining_zh: '裙楼与湖岸之间的高差。',
    },
    library_terraces: {
      summary_zh: '南侧台阶与两处种植池按航拍估算。',
      remaining_zh: '台阶级数与种植深度。',
    },
    library_roof_edges: {
      summary_zh: '屋顶浅色边墙高约 0.9 米。',
      remaining_zh: '边墙材料与厚度。',
    },
  },
  mingli: {
    courtyard_photo: {
      summary_zh: '内院有一棵老樟树，四周回廊按照片估算。',
      remaining_zh: '院底标高与回廊宽度。',
    },
  },
  D6: { d6_screen_photo: true },
  'print-shop': {
    uncertainty_display: {
      summary_zh: '记录写有一层房屋，照片中只见低矮的石台。',
      remaining_zh: '房屋是否仍在，需要到现场确认。',
    },
  },
  'library-north': {
    official_map_label: { label_zh: '北馆', source_url: photo('campus-guide').url },
  },
  administration: {
    material_reference: { summary_zh: '浅色砂岩，灰蓝色陶瓦坡顶。', source: photo('administration') },
  },
  assembly: {
    geometry_observations: [
      { summary_zh: '北侧后台坡道尚未收录。', sources: [photo('assembly-1'), photo('assembly-2')] },
    ],
  },
}

export const evidenceOf = (plan: Building) => evidence[plan.key] ?? {}

interface Facade {
  kind: string
  facade_summary_zh: string
  /** What the pictures show of it. */
  description_zh: string
}

const facades: Partial<Record<Building['look'], Facade>> = {
  book: {
    kind: 'curtainwall',
    facade_summary_zh: '玻璃幕墙，浅色楼板边，木色遮阳片',
    description_zh: '逐层外挑的玻璃幕墙与顶部玻璃冠',
  },
  round: {
    kind: 'curved_bands',
    facade_summary_zh: '弧形玻璃带与浅色石材',
    description_zh: '环绕大厅的弧形玻璃带',
  },
  residence: {
    kind: 'residential_grid',
    facade_summary_zh: '浅色抹灰墙面，灰蓝色坡顶',
    description_zh: '逐层排列的阳台与方窗',
  },
  teaching: {
    kind: 'window_bands',
    facade_summary_zh: '横向窗带，浅色石材边框',
    description_zh: '横向窗带',
  },
  stone: {
    kind: 'stone_windows',
    facade_summary_zh: '浅色石墙，拱窗，灰蓝色陶瓦坡顶',
    description_zh: '成排拱窗、檐口线脚与陶瓦坡顶',
  },
}

/** Named houses whose front is known from pictures say where it is, so the map can look at it face-on. */
export function facadeOf(plan: Building) {
  const facade = facades[plan.look]
  // Returning an empty object keeps detail_profile out of the record altogether; the count of
  // photo-detailed buildings tests for the presence of that key, not for its value.
  if (!facade || !plan.name || plan.look === 'sports') return {}
  const isBent = plan.key === 'D6'
  // D6 gets the curved kind whatever its look says. Curved fronts have no single wall to face, so
  // view_edge is left undefined for them.
  const kind = isBent ? 'curved_bands' : facade.kind
  const { front, anchors } = wallsOf(plan.outline.outer)
  const profile = {
    ...facade,
    kind,
    description_zh: isBent ? '弧形立面前的竖向格栅' : facade.description_zh,
    view_edge: kind === 'curved_bands' ? undefined : front,
    edges: anchors.map((_, index) => `wall-${index + 1}`),
    anchors,
    pv_zones: plan.look === 'teaching' ? ['roof'] : [],
  }
  return { detail_profile: profile, detail_sources: [photo(plan.id.split('/')[1]!)] }
}

/** The walls longer than a room, and the name of the one that looks south the most. */
function wallsOf(ring: Point[]) {
  // The modulo joins the last point to the first, since the ring does not repeat its start.
  const walls = ring.map((from, index) => [from, ring[(index + 1) % ring.length]!] as const)
  const long = walls.filter(([from, to]) => Math.hypot(to[0] - from[0], to[1] - from[1]) > 3)
  // Outer rings run counter-clockwise, so a wall on the south side heads east. Its step in x is
  // therefore positive, and longer walls score higher: a 20 m south wall gives 20, a north wall of
  // that length -20.
  const southness = long.map(([from, to]) => to[0] - from[0])
  // The number counts among the long walls only, as the edges of the profile do.
  return { front: `wall-${southness.indexOf(Math.max(...southness)) + 1}`, anchors: long }
}
