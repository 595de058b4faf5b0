/** What each drawing shows, its full size, and the point that stays in view when a screen crops it. */
export interface Drawing {
  /**
   * In pixels. It limits what `make.ts` renders: photographs stop at the smaller of this and 2048,
   * and a carousel picture gets its 2048 version when it is at least that wide.
   */
  width: number
  /**
   * Together with the width this gives the proportions. Notes are scaled by the longer of the two,
   * so a wrong height changes the size of the finished picture.
   */
  height: number
  /**
   * Shares from the left and from the top. '50% 68%' on the night picture, 1440 by 2161, means its
   * middle about 1469 pixels down. `make.ts` passes the text on unchanged with photographs and
   * notes, so it has to stay in this form.
   */
  position: string
  /**
   * Describes the picture in words for those who cannot see it. It travels with photographs and
   * notes; the lists of renditions carry sizes and addresses without it.
   */
  alt: string
}

/** The campus itself. */
export const campusDrawings = {
  'bicycle-gallery': { width: 2400, height: 1600, position: '50% 58%', alt: '树荫下的自行车长廊' },
  'campus-lake': { width: 1920, height: 1080, position: '50% 50%', alt: '蓝天下的校园建筑与湖面' },
  'campus-night': { width: 1440, height: 2161, position: '50% 68%', alt: '夜色中的校园' },
  'home-background': { width: 1920, height: 1240, position: '50% 48%', alt: '树荫下的校园建筑' },
  'evening-campus': { width: 1920, height: 1081, position: '50% 48%', alt: '黄昏时的校园与水面' },
  'campus-services': { width: 1920, height: 1280, position: '50% 48%', alt: '校园公共空间与建筑' },
  'lakeside-pavilion': { width: 2048, height: 1365, position: '50% 52%', alt: '湖畔建筑与远山' },
  'flowers-and-light': { width: 2048, height: 1365, position: '50% 50%', alt: '花木掩映的校园空间' },
  'blue-sky-reflection': { width: 2048, height: 1152, position: '50% 52%', alt: '蓝天下的建筑与湖面倒影' },
  'twilight-garden': { width: 2048, height: 1365, position: '50% 55%', alt: '暮色中的校园花园与灯光' },
  'tree-lined-path': { width: 2048, height: 1536, position: '50% 52%', alt: '蓝天与树荫下的校园步道' },
  'flowering-facade': { width: 2048, height: 1152, position: '50% 45%', alt: '花枝掩映的校园楼宇' },
  'morning-campus': { width: 2048, height: 1152, position: '50% 55%', alt: '晨光中的校园全景' },
  'campus-clock': { width: 2048, height: 1365, position: '50% 45%', alt: '绿叶与蓝天之间的校园钟楼' },
  'night-walkway': { width: 1920, height: 1280, position: '50% 55%', alt: '夜晚的校园步道' },
  aerial: { width: 2048, height: 1152, position: '50% 50%', alt: '从空中看校园与湖' },
} satisfies Record<string, Drawing>

/** Life on it. */
export const lifeDrawings = {
  people: { width: 1280, height: 720, position: '50% 50%', alt: '湖边草地上聊天的同学' },
  partners: { width: 1280, height: 960, position: '50% 50%', alt: '结伴户外出行的同学' },
  clubs: { width: 1280, height: 960, position: '50% 50%', alt: '校园开放日的古琴演奏现场' },
  coffee: { width: 1280, height: 960, position: '50% 50%', alt: '师生面对面交流' },
  shops: { width: 1280, height: 960, position: '50% 50%', alt: '校园咖啡馆内景' },
  'note-01': { width: 1080, height: 1440, position: '50% 62%', alt: '考前的夜晚，窗边书桌上摊开的书' },
  'note-02': { width: 1080, height: 1080, position: '50% 50%', alt: '食堂里一碗热汤面' },
  'note-03': { width: 1080, height: 1440, position: '50% 62%', alt: '图书馆台阶上的灰猫' },
  'note-04': { width: 1440, height: 1080, position: '54% 52%', alt: '跑道上的第一场雨' },
  'note-05': { width: 1080, height: 1440, position: '50% 60%', alt: '实验台上的彩色烧瓶' },
  'note-06': { width: 1080, height: 1080, position: '50% 55%', alt: '贴满社团海报的墙' },
  'note-07': { width: 1080, height: 1440, position: '44% 60%', alt: '宿舍里靠墙的吉他' },
  'note-08': { width: 1080, height: 1440, position: '50% 56%', alt: '夜市里冒着热气的小摊' },
  'note-09': { width: 1440, height: 1080, position: '55% 42%', alt: '傍晚的羽毛球场' },
  'note-10': { width: 1080, height: 1440, position: '50% 60%', alt: '梧桐树下的旧书摊' },
  'note-11': { width: 1080, height: 1080, position: '50% 48%', alt: '水洼里的落叶和钟楼倒影' },
  'note-12': { width: 1080, height: 1440, position: '50% 60%', alt: '雨中共撑一把伞的两个人' },
  'note-13': { width: 1080, height: 1440, position: '50% 46%', alt: '栈桥上看湖面日出' },
  'note-14': { width: 1080, height: 1080, position: '50% 62%', alt: '社团做的小机器人' },
  'note-15': { width: 1440, height: 1080, position: '60% 60%', alt: '正在包的饺子' },
  'note-16': { width: 1080, height: 1440, position: '45% 72%', alt: '轮胎瘪了的自行车' },
  'note-17': { width: 1440, height: 1080, position: '50% 40%', alt: '草坪上的露天电影' },
  'note-18': { width: 1080, height: 1440, position: '52% 55%', alt: '窗台上的一盆铜钱草' },
  'note-19': { width: 1080, height: 1440, position: '50% 45%', alt: '回家路上的火车窗' },
  'note-20': { width: 1440, height: 1080, position: '50% 36%', alt: '抛向天空的学士帽' },
} satisfies Record<string, Drawing>

/**
 * One table for lookups by any id. The later part wins where both have a key, so ids must differ
 * between them. The parts keep their exact keys through `satisfies`, which this wider type gives
 * up. A new life drawing whose id starts with `note-` also joins the seeded notes without further
 * change.
 */
export const drawings: Record<string, Drawing> = { ...campusDrawings, ...lifeDrawings }
