/*
 * Fills the campus with student clubs. The seed walks one table of rows, looks up a picture and a
 * richer profile under the same club id, and creates one organization entity from the three.
 * Defaults come first and the profile is spread over them last, so a profile can replace any
 * default, such as the approval status or the visibility. The clock is read once, so the clubs
 * share one creation time and one source date. The two follows are set after the loop, when the
 * followed clubs exist.
 */
import type { Organization, OrganizationPhoto } from '../../../contracts/organizations'
import { beijingDay } from '../../core/clock'
import type { Campus } from '../campus'

/**
 * Every column is a string, so the compiler can't notice two of them swapped; the order here must
 * match the destructuring in seed.
 */
type Row = [id: string, name: string, englishName: string, category: string, description: string]

/**
 * The id in the first column is the key into pictures and profiles. Those maps accept any string,
 * so a changed id here still compiles but silently drops the club's photograph and its profile.
 * The id also shapes the mail address and the page path.
 */
const organizations: Row[] = [
  ['club-guqin', '古琴社', 'Guqin Society', '文化艺术', '每周三晚在湖心亭弹琴，零基础也可以来，琴可以借。'],
  ['club-hiking', '远足社', 'Hiking Club', '体育运动', '周末沿着湖和山走，路线都先踩过一遍。'],
  ['club-birds', '鸟类观察协会', 'Birdwatchers', '学术', '清晨绕湖一圈，记下每一只遇见的鸟。望远镜可以借。'],
  ['club-posters', '海报社', 'Poster Studio', '文化艺术', '为校园里的活动画海报，也教丝网印刷。'],
  ['club-books', '旧书交换所', 'Book Exchange', '义工服务', '带一本来，换一本走。卖出的书款捐给乡村图书室。'],
  ['club-robots', '创客机器人社', 'Robot Makers', '学术', '从焊第一块电路板开始，学期末一起跑迷宫。'],
  ['club-badminton', '羽毛球协会', 'Badminton Association', '体育运动', '每周二、四晚有活动局，新手有人带。'],
  ['club-drama', '汀上话剧社', 'Lakeside Drama', '文化艺术', '每学期一出大戏，几场小品。灯光和道具也缺人。'],
  ['club-repair', '自行车修理站', 'Bicycle Repair', '义工服务', '补胎、调刹车、紧链条，零件按进价。'],
  ['club-debate', '辩论队', 'Debate Team', '学术', '把话说清楚，也把别人的话听完。'],
  ['club-choir', '湖岸合唱团', 'Shore Choir', '文化艺术', '不考试唱，只看愿不愿意一起练。'],
  ['union', '学生会', 'Student Union', '其他类', '露天电影、迎新和每一次把意见带给学校的会。'],
  ['club-guitar', '木吉他社', 'Acoustic Guitar', '文化艺术', '四个和弦起步，期末在宿舍楼下唱一晚。'],
  ['club-film', '露天电影社', 'Open-air Cinema', '文化艺术', '挑片、挂幕布、收毯子，天黑就开场。'],
  [
    'club-chemistry',
    '彩色化学社',
    'Chemistry in Colour',
    '学术',
    '把教科书里的反应做给大家看，护目镜人人有份。',
  ],
  ['club-readers', '湖畔读书会', 'Lakeside Readers', '文化艺术', '一次只读一章，慢慢聊。'],
  ['club-kitchen', '面点小组', 'Dough and Dumplings', '其他类', '饺子、馒头、花卷，失败的自己吃掉。'],
  ['club-plants', '窗台植物社', 'Windowsill Plants', '其他类', '交换扦插苗，假期互相浇水。'],
  ['club-running', '环湖跑团', 'Lake Runners', '体育运动', '早上六点五十，从东大门出发，配速随意。'],
  ['club-night', '桥灯义工队', 'Bridge Lights', '义工服务', '晚归路上，陪你走到宿舍楼下。'],
  ['club-cats', '校园猫照护组', 'Campus Cats', '义工服务', '记录、绝育、找家。请不要随手喂。'],
  ['club-stars', '观星社', 'Stargazers', '学术', '没有云的晚上在南草坪，望远镜轮流看。'],
  ['club-swimming', '游泳协会', 'Swimming Association', '体育运动', '每周五晚包两条泳道，从换气教起。'],
  ['club-cycling', '骑行社', 'Cycling Club', '体育运动', '周末五十公里，爆胎有人停下来等。'],
  ['club-calligraphy', '书法社', 'Calligraphy Society', '文化艺术', '笔墨纸都有，带上一句想写的话。'],
  ['club-law', '模拟法庭', 'Moot Court', '学术', '一份案卷，两队人，三个周末。'],
  ['club-chess', '棋类协会', 'Board Games', '其他类', '围棋、象棋和桌游，各坐一桌。'],
  ['club-sign', '手语社', 'Sign Language', '义工服务', '每周学二十个词，每月去一次社区。'],
  ['club-drones', '航拍社', 'Drone Pilots', '学术', '飞行前先学法规，再学起落。'],
  ['club-market', '校园市集', 'Campus Market', '其他类', '每月第一个周六，把用不上的东西摆出来。'],
]

/** Photographs of what some of them did. */
const pictures: Record<string, string> = {
  'club-guqin': 'clubs-2026-640.webp',
  'club-hiking': 'partners-2026-640.webp',
  'club-posters': 'note-06.jpg',
  'club-books': 'note-10.jpg',
  'club-robots': 'note-14.jpg',
  'club-badminton': 'note-09.jpg',
  'club-repair': 'note-16.jpg',
  'club-guitar': 'note-07.jpg',
  'club-film': 'note-17.jpg',
  'club-chemistry': 'note-05.jpg',
  'club-kitchen': 'note-15.jpg',
  'club-plants': 'note-18.jpg',
  'club-running': 'note-04.jpg',
  'club-night': 'note-12.jpg',
  'club-cats': 'note-03.jpg',
}

/**
 * Takes a path without a leading slash, since the slash is already part of the prefix. A bare name
 * and a nested path such as guqin/open-day both work.
 */
const page = (path: string) => `https://www.kolu.example/clubs/${path}`
/**
 * The default label stands before the spread, so a source that brings its own sourceLabel wins.
 * Spreading undefined would add nothing and leave just the label; the exclamation mark only
 * satisfies the type.
 */
const photo = (file: string, source: OrganizationPhoto['source']): OrganizationPhoto => ({
  image: `/campus-life/${file}`,
  source: { sourceLabel: '学校公众号', ...source! },
})

/** What some of them have published about themselves. */
const profiles: Record<string, Partial<Organization>> = {
  'club-guqin': {
    imageSource: {
      kind: 'historicalPhoto',
      caption: '开放日的古琴演奏',
      eventDate: '2026-04-18',
      pageUrl: page('guqin/open-day'),
      sourceLabel: '学校公众号',
    },
    profileSupplement: {
      summary: '湖心亭里的琴声，每周三晚，零基础也可以来。',
      introduction:
        '我们在湖心亭弹琴，已经第七年。\n\n琴不多，六张，轮流用。第一次来的人先学坐，再学听，最后才碰弦。每学期末有一场雅集，弹得好不好都上台。',
      introductionPoster: photo('note-06.jpg', {
        kind: 'introduction',
        caption: '古琴社 2026 招新介绍',
        publishedAt: '2026-09-06',
        pageUrl: page('guqin/introduction'),
      }),
      activityTypes: ['零基础教学', '每周练习', '学期雅集', '古谱研读'],
      article: { url: page('guqin/introduction'), publishedAt: '2026-09-06' },
      history: [
        { title: '春分雅集：十二首曲子和一场雨', sourceUrl: page('guqin/spring'), eventDate: '2026-03-20' },
        {
          title: '开放日，三百个人听完了一首慢曲',
          sourceUrl: page('guqin/open-day'),
          publishedAt: '2026-04-20',
        },
      ],
      gallery: [
        photo('clubs-2026-640.webp', { kind: 'historicalPhoto', eventDate: '2026-04-18' }),
        photo('note-13.jpg', {
          kind: 'historicalPhoto',
          caption: '日出时的湖心亭',
          publishedAt: '2026-05-02',
          pageUrl: page('guqin/morning'),
        }),
        photo('note-11.jpg', { kind: 'other', caption: '雨后雅集散场', year: '2025' }),
      ],
    },
  },
  'club-posters': {
    imageSource: {
      kind: 'poster',
      caption: '本学期海报墙',
      publishedAt: '2026-09-12',
      pageUrl: page('posters'),
    },
    profileSupplement: {
      summary: '活动的第一眼，常常是我们画的。',
      introduction: '从草图到丝网，一张海报两个晚上。不会画画也可以来调颜色。',
      activityTypes: ['海报设计', '丝网印刷'],
      article: { url: page('posters/introduction'), publishedAt: '2026-09-05' },
      gallery: [
        photo('note-20.jpg', { kind: 'artwork', caption: '毕业季主视觉', publishedAt: '2026-06-18' }),
      ],
    },
  },
  'club-robots': {
    profileSupplement: {
      summary: '从一颗螺丝开始，做能动的东西。',
      introduction: '每周六下午在 T3 104。上学期有九只小机器人走完了迷宫，一只走回了家。',
      activityTypes: ['电路入门', '三维打印', '迷宫赛'],
      article: { url: page('robots/introduction'), publishedAt: '2026-09-08' },
      history: [{ title: '期末迷宫赛', sourceUrl: page('robots/maze'), eventDate: '2026-06-13' }],
    },
  },
  'club-stars': {
    profileSupplement: {
      summary: '没有云的晚上，在南草坪。',
      activityTypes: ['夜间观星', '望远镜入门', '流星雨守夜'],
      article: { url: page('stars/introduction'), publishedAt: '2026-09-10' },
    },
  },
  'club-law': { directoryOnly: true, contact: '' },
  'club-chess': { directoryOnly: true, contact: '' },
  'club-drones': { status: 'pending' },
  'club-market': { visibility: 'hidden' },
}

export function seed(campus: Campus) {
  const now = campus.clock.now()
  for (const [id, name, englishName, category, description] of organizations) {
    // Takes off the prefix where there is one: club-guqin becomes guqin, while union has no prefix
    // and stays union. Two ids that differ only by the prefix would share a mail address and a
    // page.
    const address = id.replace('club-', '')
    // For club-law the defaults give directoryOnly false and a contact built from law; its profile
    // then sets directoryOnly to true and empties the contact. club-birds has no profile, and
    // spreading undefined leaves its defaults as they are. The spread is shallow: a profile's
    // imageSource or profileSupplement arrives as a whole object and isn't merged with anything.
    campus.create(
      'organization',
      'he-qing',
      {
        name,
        englishName,
        category,
        description,
        contact: `${address}@clubs.kolu.example`,
        image: pictures[id] ? `/campus-life/${pictures[id]}` : '',
        sourceUrl: page(address),
        sourceDate: beijingDay(now, -40),
        directoryOnly: false,
        status: 'approved',
        visibility: 'visible',
        ...profiles[id],
      },
      { id, at: new Date(now - 90 * 86_400_000).toISOString() },
    )
  }
  // Both ids must be rows of the table above. The follows are given no time of their own, while
  // the clubs are dated 90 days back.
  for (const entityId of ['club-guqin', 'club-birds']) {
    campus.setRelation({ accountId: 'lin-yushi', kind: 'follow', entityId }, true)
  }
}
