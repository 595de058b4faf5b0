/*
 * Lays out the campus as data: every building is one line that says what it looks like, which
 * ground shape it has, where it stands and how high it is. The lines sit in two tables, one for
 * each phase, and leave the phase out; the exported list adds it and joins the tables. Nothing is
 * calculated about a building here. `settle` in campus.ts takes each plan, turns its shape into an
 * outline on the map, and derives the id, title and drawn height. The lists that people see are
 * sorted there, so the order of lines in a table is free.
 */
import {
  aitch,
  bar,
  comb,
  corner,
  courtyard,
  crescent,
  house,
  openBook,
  type Point,
  round,
  type Shape,
} from './shapes'

/** How a house is built; each look has its own file among the models. */
export type Look =
  | 'stone' // pale stone, tall windows, a hipped roof of blue-grey tiles
  | 'teaching' // window bands between pale edges, a flat roof with plant rooms
  | 'residence' // stone below, plaster above, balconies and a hipped roof
  | 'book' // the library: four storeys of glass under opened pages
  | 'tower'
  | 'sports'
  | 'round'
  | 'shelter' // the bicycle gallery
  | 'pavilion'
  | 'greenhouse'
  | 'gate'
  | 'terrace' // a low stone base in a garden
  | 'site' // under construction

/**
 * How far a height can be relied on. The plans marked 'unknown' are the garden terraces and
 * building sites whose height is 0.18, so they come out almost flat. Each plan marked 'mixed' also
 * gives `parts`, from 4 for the north sports hall to 7 for T2, but `parts` alone doesn't imply
 * 'mixed': T4 has six parts and no evidence stated. A missing value stays undefined in `plans` and
 * in the settled building, so a reader has to treat undefined as an estimate itself.
 */
export type HeightEvidence = 'mapped' | 'estimated' | 'mixed' | 'unknown'

/**
 * One building before it is settled. A plan can do without any name: `settle` then makes the title
 * from the digits of its id, as for 'herb-terrace'. Where `called` is set, `nameOf` prefers it to
 * the title, while the title itself ignores it, so 'cafe' is shown as 岸边咖啡 but its title holds
 * digits. No plan in the tables sets both `name` and `called`; if one did, people would see
 * `called` and the sign's name would remain only in the title.
 */
export interface Plan {
  /** Never changes, even when a house gets another name or number: the id is made from it. */
  key: string
  /** As on the campus's own signs; houses without one are known by the digits of their id. */
  name?: string
  /** What people know a house without a sign by. */
  called?: string
  /** What they say instead of a long name. */
  short?: string
  /**
   * Optional and independent of the other names: D2 and D4 have a sign but no English name, while
   * 'shore-house-west' has an English name and no sign. Nothing in `settle` fills the gap, so
   * whoever shows English text has to expect undefined.
   */
  english?: string
  /**
   * Text rather than a number, because campus.ts sorts by `phase + id` as one string. The single
   * leading character decides first: '1way/…' comes before '2relation/…', although 'way' would
   * sort after 'relation' by itself. The tables are typed without this field, so a line that
   * states its own phase is a type error; moving a building to the other phase means moving its
   * line to the other table.
   */
  phase: '1' | '2'
  /**
   * Chosen by hand and not tied to the shape: T4 and T5 are both courtyards, but one is 'teaching'
   * and the other 'stone'. It doesn't set the height either. The print shop has the look 'terrace'
   * although its shape is a house and its recorded height is 6.2; that it is drawn flat comes from
   * `shownHeight`.
   */
  look: Look
  /**
   * Described in the shape's own coordinates, without position or direction, which is why V16, V17
   * and V19 can share house(62, 13, 9, 10). `settle` asks `outlineOf` for the rings and puts each
   * point, of the outer ring and of the holes alike, through `place`. The outline also decides the
   * start of the id: 'relation/' if it has holes, 'way/' if it has none. A new shape can therefore
   * change a building's id even though its key, and so the digits, stay the same.
   */
  shape: Shape
  /**
   * Metres east and north of the map's origin, in the same system as `campusBounds`. The library
   * at [302, -388] stands 302 m to the east and 388 m to the south. The first phase lies at
   * negative y throughout and the second at positive y, but the phase comes from the table and not
   * from this sign. `settle` takes the point as given and doesn't compare it with the bounds.
   */
  at: Point
  /** Degrees to the left; a front looks south. */
  turn?: number
  /**
   * The height on record, which is also the drawn one unless `shownHeight` is set. The print shop
   * keeps 6.2 here and is drawn at 0.18, so code that draws should read `drawnHeight` of the
   * settled building and code that reports should read this. The fallback uses `??`, so a
   * `shownHeight` of 0 would count as set.
   */
  height: number
  /** Set where the recorded height is in doubt and only the outline is drawn. */
  shownHeight?: number
  /**
   * Storeys, left out where counting them makes little sense, as for the gate, the pavilions and
   * the building sites. Height and storeys are written separately, and neither follows when the
   * other is edited. The residences without stated evidence keep to 3.2 for each storey plus 1.2:
   * five storeys give 17.2, seven give 23.6 and eight give 26.8. D6 departs from this with 14.62
   * for four storeys, and its evidence is 'mixed'.
   */
  levels?: number
  /** Estimated from the storeys when missing. */
  evidence?: HeightEvidence
  /** How many volumes the map records inside the outline. */
  parts?: number
}

// biome-ignore format: one house, one line
const south: Omit<Plan, 'phase'>[] = [
  // The north shore of the lake: what one sees from the other side.
  { key: 'library', name: '学习资源中心（一期）', short: '图书馆', english: 'Tingshang Library', look: 'book', shape: openBook(90, 34, 7), at: [302, -388], height: 22.4, levels: 5, evidence: 'mapped', parts: 6 },
  { key: 'tower', name: '钟楼', english: 'Clock Tower', look: 'tower', shape: house(9.6, 9.6, 5), at: [164, -410], height: 60.8, levels: 9, evidence: 'mapped' },
  { key: 'linshui', name: '临水楼', english: 'Waterside Hall', look: 'stone', shape: house(84, 15, 13, 12), at: [66, -398], height: 13.6, levels: 3, evidence: 'mapped' },
  { key: 'mingli', name: '明理楼', english: 'Mingli Hall', look: 'stone', shape: courtyard(66, 52, 13, 14), at: [436, -392], height: 14.2, levels: 3, evidence: 'mapped' },
  { key: 'shore-house-west', called: '湖西书屋', english: 'Westshore Books', look: 'stone', shape: house(52, 13, 10, 9), at: [-36, -402], turn: 4, height: 10.4, levels: 2 },
  { key: 'cafe', called: '岸边咖啡', english: 'Shore Coffee', look: 'stone', shape: house(22, 9, 6), at: [214, -436], height: 5.6, levels: 1 },
  { key: 'waterside-terrace', called: '亲水平台', english: 'Waterside Terrace', look: 'terrace', shape: round(30, 11, 30), at: [164, -440], height: 0.18, evidence: 'unknown' },

  // Behind it, on both sides of the axis from the tower.
  { key: 'administration', name: '行政楼', english: 'Administration Building', look: 'stone', shape: courtyard(62, 48, 12, 16), at: [164, -316], height: 14.6, levels: 3, evidence: 'mapped' },
  { key: 'assembly', name: '大学会堂', english: 'University Hall', look: 'stone', shape: house(58, 34, 26, 13), at: [164, -216], height: 18.4, levels: 2, evidence: 'mapped', parts: 5 },
  { key: 'T1', name: 'T8 博简楼', english: 'Bojian Building', look: 'stone', shape: comb(78, 40, 13, 3), at: [304, -306], height: 14.2, levels: 3 },
  { key: 'T2', name: 'T2 工训楼', english: 'Workshop Building', look: 'teaching', shape: comb(84, 46, 15, 4), at: [566, -396], height: 16.8, levels: 4, evidence: 'mixed', parts: 7 },
  { key: 'T3', name: 'T3 实验楼', english: 'Laboratory Building', look: 'teaching', shape: aitch(74, 48, 16), at: [540, -222], height: 18.6, levels: 4, evidence: 'mixed', parts: 6 },
  { key: 'T4', name: 'T4 教学楼', english: 'Teaching Building 4', look: 'teaching', shape: courtyard(72, 58, 15, 18), at: [416, -228], height: 23.4, levels: 5, parts: 6 },
  { key: 'T5', name: 'T5 汀兰楼', english: 'Tinglan Building', look: 'stone', shape: courtyard(64, 50, 12, 12), at: [24, -316], height: 13.8, levels: 3 },
  { key: 'T6', name: 'T6 观澜楼', english: 'Guanlan Building', look: 'stone', shape: comb(72, 44, 13, 2), at: [20, -222], height: 14.4, levels: 3 },
  { key: 'student-affairs', called: '学生事务中心', english: 'Student Affairs Centre', look: 'stone', shape: house(44, 14, 10, 8), at: [288, -246], height: 10.2, levels: 2 },
  { key: 'east-gate', name: '东大门', english: 'East Gate', look: 'gate', shape: bar(7, 44), at: [672, -318], height: 9.2, evidence: 'mapped' },

  // East shore.
  { key: 'theatre', name: '演艺厅', english: 'Performing Arts Hall', look: 'round', shape: round(58, 48, 60), at: [532, -532], height: 19.2, levels: 2 },
  { key: 'canteen', called: '临水食堂', english: 'Waterside Canteen', look: 'stone', shape: house(58, 26, 18, 12), at: [536, -640], turn: 8, height: 11.6, levels: 2, parts: 5 },
  { key: 'east-hall', called: '东馆', english: 'East Hall', look: 'sports', shape: bar(46, 32), at: [636, -536], height: 13.2, levels: 1 },
  { key: 'clinic', called: '校医院', english: 'Campus Clinic', look: 'stone', shape: corner(38, 30, 11), at: [632, -462], height: 10.4, levels: 2, evidence: 'mapped' },
  { key: 'garden-terrace', called: '玉兰台', english: 'Magnolia Terrace', look: 'terrace', shape: round(26, 26, 36), at: [470, -308], height: 0.18, evidence: 'unknown' },

  // West shore: sports and the long bicycle gallery.
  { key: 'sports-hall', name: '体育馆', english: 'Sports Centre', look: 'sports', shape: house(76, 54, 30, 12), at: [-206, -724], height: 19.8, levels: 2, evidence: 'mapped', parts: 5 },
  { key: 'bicycles', called: '自行车长廊', english: 'Bicycle Gallery', look: 'shelter', shape: bar(96, 5.4), at: [-98, -482], turn: -90, height: 4.4 },
  { key: 'island-pavilion', called: '湖心亭', english: 'Midlake Pavilion', look: 'pavilion', shape: round(11, 11, 8), at: [92, -596], height: 10.6, evidence: 'mapped' },
  { key: 'boathouse', called: '船坊', english: 'Boathouse', look: 'stone', shape: house(20, 10, 7), at: [-58, -604], turn: 98, height: 6, levels: 1, evidence: 'mapped' },
  { key: 'greenhouse', called: '百草温室', english: 'Glasshouse', look: 'greenhouse', shape: bar(38, 14), at: [-222, -246], height: 7.4 },
  { key: 'herb-terrace', look: 'terrace', shape: round(26, 12, 30), at: [-222, -278], height: 0.18, evidence: 'unknown' },
  { key: 'heating', called: '能源站', english: 'Energy Station', look: 'teaching', shape: corner(28, 20, 10), at: [-262, -330], height: 8.4, levels: 2 },
  { key: 'orchard-terrace', look: 'terrace', shape: round(22, 16, 32), at: [-166, -318], height: 0.18, evidence: 'unknown' },
  { key: 'changing-rooms', called: '田径更衣室', english: 'Track Changing Rooms', look: 'stone', shape: house(26, 8, 7), at: [-112, -654], turn: 90, height: 4.6, levels: 1 },

  // Residences south of the lake.
  { key: 'V15', name: 'V15 芦白舍', english: 'Lubai House', look: 'residence', shape: comb(64, 32, 12, 2), at: [-84, -772], height: 17.2, levels: 5 },
  { key: 'V16', name: 'V16 荻秋舍', english: 'Diqiu House', look: 'residence', shape: house(62, 13, 9, 10), at: [8, -768], height: 17.2, levels: 5 },
  { key: 'V17', name: 'V17 蒲青舍', english: 'Puqing House', look: 'residence', shape: house(62, 13, 9, 10), at: [96, -774], height: 17.2, levels: 5 },
  { key: 'V18', name: 'V18 菱歌舍', english: 'Lingge House', look: 'residence', shape: courtyard(58, 46, 12, 9), at: [190, -792], height: 17.2, levels: 5 },
  { key: 'V19', name: 'V19 荷风舍', english: 'Hefeng House', look: 'residence', shape: house(62, 13, 9, 10), at: [284, -774], height: 17.2, levels: 5 },
  { key: 'V20', name: 'V20 柳汀舍', english: 'Liuting House', look: 'residence', shape: comb(64, 32, 12, 2), at: [380, -772], height: 17.2, levels: 5 },
  { key: 'V21', name: 'V21 桂影舍', english: 'Guiying House', look: 'residence', shape: house(58, 13, 9, 10), at: [52, -842], height: 20.4, levels: 6 },
  { key: 'V22', name: 'V22 梅坞舍', english: 'Meiwu House', look: 'residence', shape: house(58, 13, 9, 10), at: [330, -842], height: 20.4, levels: 6 },
  { key: 'D1', name: 'D1 雁渡苑', english: 'Yandu Court', look: 'residence', shape: comb(70, 38, 13, 3), at: [480, -764], height: 23.6, levels: 7, parts: 6 },
  { key: 'D2', name: 'D2', look: 'residence', shape: comb(70, 38, 13, 3), at: [590, -744], height: 23.6, levels: 7, parts: 6 },
  { key: 'willow-terrace', look: 'terrace', shape: round(18, 14, 28), at: [190, -872], height: 0.18, evidence: 'unknown' },
]

// biome-ignore format: one house, one line
const north: Omit<Plan, 'phase'>[] = [
  // Round the second lake.
  { key: 'library-north', name: '学习资源中心（二期）', short: '北馆', english: 'North Library', look: 'teaching', shape: comb(86, 50, 17, 2), at: [86, 486], height: 19.6, levels: 4, parts: 5 },
  { key: 'institute', name: '高等研究院', english: 'Institute for Advanced Study', look: 'stone', shape: courtyard(84, 64, 14, 18), at: [-98, 742], height: 17.8, levels: 4, evidence: 'mapped', parts: 6 },
  { key: 'T7', name: 'T7 听雨楼', english: 'Tingyu Building', look: 'teaching', shape: comb(82, 46, 15, 3), at: [262, 156], height: 22.6, levels: 5, parts: 6 },
  { key: 'T8', name: 'T1 望汀楼', english: 'Wangting Building', look: 'stone', shape: courtyard(70, 54, 13, 15), at: [60, 148], height: 14.4, levels: 3, evidence: 'mapped' },
  { key: 'T29', name: 'T29 教学楼', english: 'Teaching Building 29', look: 'teaching', shape: courtyard(76, 56, 15, 16), at: [-96, 164], height: 24.2, levels: 5, evidence: 'mixed', parts: 6 },
  { key: 'lake-canteen', called: '星汀食堂', english: 'Xingting Canteen', look: 'stone', shape: house(54, 24, 16, 11), at: [72, 604], height: 11.2, levels: 2, evidence: 'mixed', parts: 5 },
  { key: 'music-rooms', called: '琴房', english: 'Music Rooms', look: 'stone', shape: corner(36, 28, 10), at: [-32, 650], height: 10.2, levels: 2 },
  { key: 'tea-house', called: '听荷轩', english: 'Lotus Tea House', look: 'pavilion', shape: round(12, 12, 8), at: [-216, 546], height: 8.8, evidence: 'mapped' },
  { key: 'ecology', called: '湖泊生态研究中心', english: 'Lake Ecology Centre', look: 'teaching', shape: house(58, 18, 14, 10), at: [-276, 612], turn: 74, height: 12.8, levels: 3, evidence: 'mixed', parts: 5 },
  { key: 'field-station', look: 'greenhouse', shape: bar(30, 12), at: [-336, 636], turn: 74, height: 6.2 },
  { key: 'lotus-terrace', look: 'terrace', shape: round(24, 18, 34), at: [-40, 572], height: 0.18, evidence: 'unknown' },

  // Between the gardens of both phases.
  { key: 'garden-rooms', called: '花厅', english: 'Garden Rooms', look: 'stone', shape: house(40, 12, 9, 7), at: [160, 72], height: 6.2, levels: 1 },
  { key: 'print-shop', look: 'terrace', shape: house(28, 11, 8), at: [-196, 86], height: 6.2, shownHeight: 0.18, levels: 1 },
  { key: 'north-sports', called: '北区体育厅', english: 'North Sports Hall', look: 'sports', shape: house(62, 40, 22, 0), at: [-352, 190], height: 15.4, levels: 2, evidence: 'mixed', parts: 4 },
  { key: 'pool-terrace', look: 'terrace', shape: round(32, 20, 36), at: [-260, 178], height: 0.18, evidence: 'unknown' },

  // Residences to the east and the west.
  { key: 'V23', name: 'V23 竹里舍', english: 'Zhuli House', look: 'residence', shape: house(60, 13, 9, 10), at: [300, 340], height: 20.4, levels: 6 },
  { key: 'V24', name: 'V24 兰汀舍', english: 'Lanting House', look: 'residence', shape: house(60, 13, 9, 10), at: [300, 402], height: 20.4, levels: 6 },
  { key: 'V25', name: 'V25 松声舍', english: 'Songsheng House', look: 'residence', shape: house(60, 13, 9, 10), at: [300, 464], height: 20.4, levels: 6 },
  { key: 'V26', name: 'V26 杏雨舍', english: 'Xingyu House', look: 'residence', shape: comb(62, 34, 12, 2), at: [286, 548], height: 20.4, levels: 6 },
  { key: 'V27', name: 'V27 棠荫舍', english: 'Tangyin House', look: 'residence', shape: courtyard(62, 48, 12, 10), at: [262, 650], height: 17.2, levels: 5 },
  { key: 'V28', name: 'V28 榆晚舍', english: 'Yuwan House', look: 'residence', shape: house(60, 13, 9, 10), at: [216, 748], turn: 8, height: 17.2, levels: 5 },
  { key: 'V29', name: 'V29 枫浦舍', english: 'Fengpu House', look: 'residence', shape: house(60, 13, 9, 10), at: [204, 814], turn: 8, height: 17.2, levels: 5 },
  { key: 'D3', name: 'D3 鹭栖苑', english: 'Luqi Court', look: 'residence', shape: comb(66, 36, 13, 3), at: [-366, 330], height: 26.8, levels: 8, parts: 6 },
  { key: 'D4', name: 'D4', look: 'residence', shape: courtyard(64, 52, 13, 10), at: [-360, 432], height: 23.6, levels: 7 },
  { key: 'D5', name: 'D5 鸥眠苑', english: 'Oumian Court', look: 'residence', shape: comb(66, 36, 13, 3), at: [-440, 536], turn: 12, height: 23.6, levels: 7 },
  { key: 'D6', name: 'D6 鹤归苑', english: 'Hegui Court', look: 'residence', shape: crescent(64, 14, 96, 14), at: [-458, 250], turn: 90, height: 14.62, levels: 4, evidence: 'mixed', parts: 6 },

  // The north end, still growing: scholars' houses and four building sites.
  { key: 'scholars-1', called: '学者小屋', english: 'Scholars’ Cottage', look: 'stone', shape: house(26, 11, 7), at: [-66, 934], turn: 10, height: 8.6, levels: 2 },
  { key: 'scholars-2', look: 'stone', shape: house(26, 11, 7), at: [-8, 962], turn: 22, height: 8.6, levels: 2 },
  { key: 'scholars-3', look: 'stone', shape: house(26, 11, 7), at: [-122, 962], turn: -14, height: 8.6, levels: 2 },
  { key: 'scholars-4', look: 'stone', shape: house(26, 11, 7), at: [-64, 1010], turn: 6, height: 8.6, levels: 2 },
  { key: 'observatory', called: '观星台', english: 'Observatory', look: 'round', shape: round(14, 14, 30), at: [-244, 1376], height: 12.4, levels: 2 },
  { key: 'maple-terrace', look: 'terrace', shape: round(32, 22, 36), at: [96, 930], height: 0.18, evidence: 'unknown' },
  { key: 'site-laboratory', look: 'site', shape: comb(70, 44, 15, 2), at: [-30, 1120], height: 0.18, evidence: 'unknown' },
  { key: 'site-residence-1', look: 'site', shape: house(60, 14, 9, 10), at: [110, 1080], height: 0.18, evidence: 'unknown' },
  { key: 'site-residence-2', look: 'site', shape: house(60, 14, 9, 10), at: [110, 1146], height: 0.18, evidence: 'unknown' },
  { key: 'site-hall', look: 'site', shape: round(46, 38, 48), at: [-140, 1150], height: 0.18, evidence: 'unknown' },
  { key: 'north-terrace', look: 'terrace', shape: round(28, 20, 40), at: [86, 1012], height: 0.18, evidence: 'unknown' },
]

/**
 * Each line is copied with its phase added, so the tables stay as written, though `shape` and `at`
 * are still the same objects. Keys have to be unique across both tables: `building(key)` returns
 * the first match, and equal keys would give equal digits in the id. A key is not the number on
 * the sign. 'T8' finds T1 望汀楼, and 'T1' finds T8 博简楼, so look buildings up by key and never by the
 * start of their name.
 */
export const plans: Plan[] = [
  ...south.map((plan): Plan => ({ ...plan, phase: '1' })),
  ...north.map((plan): Plan => ({ ...plan, phase: '2' })),
]
