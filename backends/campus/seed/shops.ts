/*
 * Fills the campus with shops, their views and likes, reviews and reports about reviews. seed
 * creates the shops from the tables first, because likes, reviews and reports refer to them by id.
 * Reviews follow, then one is hidden and two are reported, each looked up by its fixed id.
 * Accounts must exist beforehand, since the likes are shared out among those with a student
 * number.
 */
import type { ShopContent } from '../../../contracts/shops'
import type { Campus } from '../campus'
import { viewsOf } from '../shops/records'

const hour = 3_600_000
/**
 * Source details for shops on campus; those outside get the blank ones below.
 */
const guide = {
  sourceUrl: 'https://www.kolu.example/life/shops',
  sourceLabel: '校园生活指南',
  sourceDate: '2026年9月',
}
const none = { sourceUrl: '', sourceLabel: '', sourceDate: '' }

/**
 * A shop in short form; the scope is not in the row but follows from the table it stands in.
 */
type Row = [
  id: string,
  name: string,
  category: string,
  address: string,
  description: string,
  images: string[],
  /** All views, those of the last week, and how many like it. */
  figures: [views: number, recent: number, likes: number],
]

/**
 * Pictures lie under two different paths, so a name has to go through the matching helper.
 */
const photo = (name: string) => `/campus-life/${name}`
const view = (name: string) => `/assets/${name}`

/**
 * Ids are used again by the reviews and by the saved shop in seed.
 */
const onCampus: Row[] = [
  [
    'shop-shore-coffee',
    '岸边咖啡',
    '咖啡',
    '学习资源中心（一期）西侧，临湖',
    '窗边六个座位朝着钟楼，下午四点以后光线最好。自带杯子的同学，店员会多问一句今天考得怎么样。',
    [photo('shops-2026-1280.webp'), photo('coffee-2026-1280.webp'), photo('note-13.jpg')],
    [1280, 211, 11],
  ],
  [
    'shop-westshore-books',
    '湖西书屋',
    '文创书店',
    '澜湖西岸，临水楼往西走三分钟',
    '一半新书一半旧书，门口的猫不卖。校徽明信片和湖景胶带在柜台左边。',
    [photo('note-03.jpg'), photo('note-10.jpg')],
    [742, 96, 8],
  ],
  [
    'shop-lotus-tea',
    '听荷轩',
    '咖啡与茶',
    '星汀湖边',
    '夏天看荷花，冬天看雾。一壶乌龙可以续水三次。',
    [view('lakeside-pavilion-9b7d6a80.webp')],
    [518, 64, 6],
  ],
  [
    'shop-west-noodles',
    '西苑面馆',
    '面食小吃',
    'D4 一层，北侧入口',
    '番茄牛腩面加溏心蛋，晚上九点以后还开着的只有这一家。',
    [photo('note-02.jpg')],
    [966, 143, 9],
  ],
  [
    'shop-buns',
    '面点窗口',
    '面食小吃',
    '临水食堂二层，靠楼梯',
    '饺子现包现煮，猪肉白菜和三鲜两种。早上七点半的包子要排队。',
    [photo('note-15.jpg')],
    [604, 88, 7],
  ],
  [
    'shop-garden-rooms',
    '花厅',
    '餐厅',
    '日晷广场旁',
    '四人以上可以订包间，院子里的樱花开两周。',
    [view('flowers-and-light-ec537fa8.webp'), view('flowering-facade-08b9d4ab.webp')],
    [431, 39, 4],
  ],
  [
    'shop-lakeview',
    '湖景餐厅',
    '餐厅',
    '临水食堂二层，朝湖一侧',
    '套餐有荤有素，靠窗一排要在十一点四十以前到。',
    [view('blue-sky-reflection-f81d9a4e.webp')],
    [688, 102, 5],
  ],
  [
    'shop-page-coffee',
    '书页咖啡',
    '咖啡',
    '学习资源中心（一期）一层大厅',
    '借书小票当天减两元。只做外带，杯盖记得盖紧。',
    [],
    [853, 121, 6],
  ],
  [
    'shop-home-cooking',
    '家常小炒',
    '餐厅',
    '临水食堂一层',
    '现点现炒，等七八分钟。辣度可以说三档。',
    [],
    [577, 73, 4],
  ],
  [
    'shop-congee',
    '清晨粥铺',
    '面食小吃',
    '临水食堂一层，东门旁',
    '六点半开门，皮蛋瘦肉粥和南瓜粥，卖完就收。',
    [],
    [392, 51, 3],
  ],
  [
    'shop-halal',
    '清真餐厅',
    '餐厅',
    '星汀食堂一层',
    '牛肉拉面、大盘鸡和手抓饭，餐具单独清洗。',
    [],
    [365, 48, 4],
  ],
  [
    'shop-green-table',
    '素食小馆',
    '餐厅',
    '星汀食堂二层',
    '每天三道热菜一道汤，按重量算。',
    [],
    [248, 33, 3],
  ],
  [
    'shop-north-kitchen',
    '北区快餐',
    '面食小吃',
    '星汀食堂一层',
    '两荤一素，两分钟出餐，赶课的时候来。',
    [],
    [310, 42, 1],
  ],
  [
    'shop-book-bar',
    '明理书吧',
    '文创书店',
    '明理楼一层',
    '教材区的旧书按六折收，自己标价也可以。',
    [photo('note-06.jpg')],
    [274, 29, 2],
  ],
  ['shop-yandu', '雁渡厨房', '餐厅', 'D1 雁渡苑一层', '宿舍楼下的小馆子，砂锅和煲仔饭。', [], [219, 26, 2]],
]

const outside: Row[] = [
  [
    'shop-tofu',
    '南巷豆花',
    '面食小吃',
    '南门外南巷，过马路左转',
    '咸豆花配油条，甜豆花配桂花。晚上出摊，下雨不来。',
    [photo('note-08.jpg')],
    [497, 67, 7],
  ],
  [
    'shop-sweet-soup',
    '阿婆糖水',
    '甜品',
    '南门外南巷',
    '红豆沙、绿豆沙、芝麻糊，少糖要先说。',
    [],
    [356, 41, 5],
  ],
  [
    'shop-wutong',
    '梧桐巷咖啡',
    '咖啡',
    '东门外梧桐巷，步行十二分钟',
    '院子里能停自行车，周末有手冲课。',
    [photo('note-16.jpg')],
    [203, 22, 3],
  ],
  ['shop-ferry-fish', '渡口鱼馆', '餐厅', '南门外渡口', '清蒸鲈鱼按条卖，四个人正好。', [], [168, 14, 1]],
]

/** It is being repaired, so students don't find it. */
const paused: Row = [
  'shop-north-coffee',
  '北馆咖啡',
  '咖啡',
  '学习资源中心（二期）一层',
  '装修到十一月底，机器先搬去了书页咖啡。',
  [],
  [412, 6, 3],
]

/**
 * The age in hours must be below 1400, the age of the shops, or a review would be older than its
 * shop. The oldest has 1130.
 */
type Review = [id: string, author: string, hoursAgo: number, dish: string, body: string, images?: string[]]

/** Oldest first. */
const reviews: Record<string, Review[]> = {
  'shop-shore-coffee': [
    ['review-01', 'ning-anhe', 1130, '', '开学第一周来的，店员记得我上学期点什么。'],
    ['review-02', 'bai-luzhou', 980, '热可可', '比食堂的稠，下雨天刚好。'],
    ['review-03', 'ji-yuanqiao', 826, '', '二楼没有座位，别上去找了。'],
    ['review-04', 'meng-shiyu', 700, '柠檬挞', '酸得很认真，我喜欢。'],
    ['review-05', 'yan-beichuan', 590, '美式', '插座在靠墙那排，第三张桌子的是坏的。'],
    ['review-06', 'wen-zhixia', 455, '', '画了一下午窗外的钟楼，没有人催我。', [photo('note-13.jpg')]],
    ['review-07', 'pei-nanxing', 330, '司康', '配的果酱是湖边那几棵桑树的。'],
    ['review-08', 'qiao-muyan', 236, '', '木头椅子坐久了有点硬，带个垫子。'],
    ['review-09', 'tang-yinuo', 160, '拿铁', '自带杯减三块，一周下来省出一杯。'],
    [
      'review-10',
      'shen-qinghe',
      118,
      '桂花乌龙',
      '比想象中清淡，很香。旧书架上的小说可以带走，下次还回来就好。',
    ],
    [
      'review-11',
      'lin-yushi',
      66,
      '',
      '周日下午人多，四点半以后才有位子。肉桂卷每天只烤两盘，想吃要早点来。',
    ],
    [
      'review-12',
      'lu-zhou',
      21,
      '燕麦拿铁',
      '坐在靠窗第二桌，把报告写完了。钟楼六点敲的时候，整间店都安静了一下。',
      [photo('coffee-2026-1280.webp'), view('blue-sky-reflection-f81d9a4e.webp')],
    ],
  ],
  'shop-west-noodles': [
    ['review-13', 'yan-beichuan', 92, '番茄牛腩面', '汤可以续，面不可以，我问过了。', [photo('note-02.jpg')]],
    ['review-14', 'jiang-xiaoman', 44, '', '加微信群领免费面，群主人很好，进群先交五十押金。'],
    ['review-15', 'meng-shiyu', 9, '溏心蛋', '加两个蛋，考完试的人值得。'],
  ],
  'shop-tofu': [
    ['review-16', 'tang-yinuo', 74, '咸豆花', '紫菜虾皮放得足，油条要趁热。'],
    ['review-17', 'pei-nanxing', 30, '', '老板今天心情不好，跟他长得一样难看。'],
  ],
  'shop-westshore-books': [
    ['review-18', 'ning-anhe', 52, '', '在最下面一层找到了绝版的县志，十二块。', [photo('note-10.jpg')]],
  ],
  'shop-buns': [['review-19', 'lin-yushi', 140, '三鲜饺子', '皮薄，煮破的那几个阿姨会补给你。']],
  'shop-lotus-tea': [['review-20', 'ji-yuanqiao', 200, '', '代写课程论文，茶馆门口当面交易，价格好商量。']],
}

/**
 * Each report is younger than its review: review-14 is 44 hours old and reported 20 hours ago,
 * review-17 is 30 and reported 6 hours ago.
 */
const reports: [review: string, by: string, hoursAgo: number, reason: string][] = [
  ['review-14', 'shen-qinghe', 20, '要求先交押金，像是骗人的。'],
  ['review-17', 'wen-zhixia', 6, '在骂人，和豆花没有关系。'],
]

export function seed(campus: Campus) {
  const now = campus.clock.now()
  const ago = (hours: number) => new Date(now - hours * hour).toISOString()
  // Read once at the start, so accounts added later give no likes. Accounts without a student
  // number are left out.
  const fans = [...campus.accounts.values()].filter(({ studentNumber }) => studentNumber).map(({ id }) => id)
  // Runs on across shops, so each shop's likes begin with the account after the last one used and
  // are not always given by the same few.
  let count = 0

  function add(
    [id, name, category, address, description, images, figures]: Row,
    scope: ShopContent['scope'],
  ) {
    const source = scope === 'campus' ? guide : none
    const shop = {
      name,
      category,
      scope,
      address,
      description,
      images,
      ...source,
      status: 'visible' as const,
    }
    // Shops are created visible at one common age of 1400 hours; a hidden one is changed
    // afterwards.
    const entity = campus.create('shop', 'he-qing', shop, { id, at: ago(1400) })
    const [views, recent, likes] = figures
    const seen = viewsOf(campus, id)
    // Views before the last week are a plain number, while recent ones are single openings with a
    // time. For 1280 views with 211 recent, earlier becomes 1069. Recent may not exceed the total,
    // or this would be negative.
    seen.earlier = views - recent
    for (let index = 0; index < recent; index += 1) {
      // Spreads the openings evenly over seven days, each in the middle of its slot. With 14
      // recent views a slot is 12 hours, so they fall 6, 18 and so on up to 162 hours ago, none on
      // the edge of the week. The index keeps the keys apart; equal keys would count as one
      // opening.
      seen.openings.set(`${id} ${index}`, now - ((index + 0.5) / recent) * 7 * 24 * hour)
    }
    for (let index = 0; index < likes; index += 1) {
      count += 1
      // Takes accounts in turn and starts over at the end. With 13 of them the first shop's 11
      // likes come from positions 1 to 11, and the next shop goes on with 12, then 0. A shop needs
      // no more likes than there are accounts, or one would be used twice.
      const mark = { accountId: fans[count % fans.length]!, kind: 'like' as const, entityId: id }
      // Likes are 31 hours apart, the newest 10 hours old. Eleven of them reach back 320 hours,
      // well after the shop was created.
      campus.setRelation(mark, true, ago(10 + index * 31))
    }
    // Handed back so that the paused shop can be changed after creation.
    return entity
  }

  for (const row of onCampus) add(row, 'campus')
  for (const row of outside) add(row, 'outside')
  // Goes through the same steps as the others, with views and likes, and is then hidden by writing
  // to its data directly.
  add(paused, 'campus').data.status = 'hidden'
  campus.setRelation({ accountId: 'lin-yushi', kind: 'save', entityId: 'shop-westshore-books' }, true)

  for (const [shopId, all] of Object.entries(reviews)) {
    for (const [id, author, hours, dish, body, images = []] of all) {
      // Reviews start out visible with no reason; the exception is handled after the loop.
      const review = { shopId, dish, body, images, status: 'visible' as const, reason: '' }
      campus.create('shopReview', author, review, { id, at: ago(hours) })
    }
  }
  // Changes the stored data in place, so the review keeps its id, author and time. It has to come
  // after the loop that creates it.
  Object.assign(campus.find('review-20', 'shopReview').data, {
    status: 'hidden',
    reason: '广告，与店铺无关。',
  })
  for (const [reviewId, by, hours, reason] of reports) {
    // Shop and text are taken from the review itself, so a report cannot disagree with it.
    const { shopId, body } = campus.find(reviewId, 'shopReview').data
    // The snapshot keeps the words as they were reported, even if the review's body is replaced
    // later.
    const report = { reviewId, shopId, reason, snapshot: { body }, status: 'pending' as const }
    campus.create('shopReport', by, report, { at: ago(hours) })
  }
}
