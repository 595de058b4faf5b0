// stays Chinese: the introduction speaks one language

/** What the introduction shows of the app, one at a time. */
export const PRODUCT_FEATURE_TABS = [
  {
    label: '校园日常',
    heading: '今天的节奏，心里有数',
    text: '课程、截止日期和接下来的安排，都在一起。早上看一眼，出门就不慌。',
    link: { to: '/v2', label: '看看我的校园' },
    photograph: 'evening-campus',
    caption: '傍晚六点，作业也写完了',
    keywords: '课程 · 截止日期 · 提醒',
  },
  {
    label: '发现精彩',
    heading: '沿着这条路，去看看',
    text: '讲座、音乐会、社团的第一次招新。按时间、按主题，找到想去的那一场。',
    link: { to: '/v2/activities', label: '去发现精彩' },
    photograph: 'tree-lined-path',
    caption: '顺着树荫，走到现场',
    keywords: '讲座 · 演出 · 社团',
  },
  {
    label: '遇见同伴',
    heading: '说好了，亭子里见',
    text: '找人一起复习、打球、绕湖骑车。队伍写清时间和地点，不用再猜。',
    link: { to: '/v2/partners', label: '寻找我的同伴' },
    photograph: 'lakeside-pavilion',
    caption: '湖心亭，周六下午三点',
    keywords: '学习 · 运动 · 出行',
  },
  {
    label: '三维校园',
    heading: '第一次去，也认得路',
    text: '转动整座校园，找到那栋楼、那条路，和最近的食堂。',
    link: { to: '/v2/campus/explore', label: '打开三维校园' },
    photograph: 'lakeside-pavilion',
    caption: '把校园托在手心里',
  },
]

/**
 * Sections turns each entry into one card. `icon` does double work: it looks up the drawing in
 * `icons` and serves as the React key, so no two entries may share one. `as const` keeps the names
 * as literals for that lookup. Each string of `heading` becomes a line of its own.
 */
export const BENEFITS = [
  {
    icon: 'flag',
    heading: ['今晚的事，', '今天就能知道'],
    text: '讲座、演出、社团开放日，时间和地点都写清楚。挑一个，走过去。',
    link: { to: '/v2/activities', label: '发现校园活动' },
  },
  {
    icon: 'image',
    heading: ['别人的一天，', '也很好看'],
    text: '一碗汤面，一场雨，一份认真写的选课经验。都是同学们自己讲的。',
    link: { to: '/v2/community', label: '走进校园社区' },
  },
  {
    icon: 'users',
    heading: ['少一个人，', '喊一声就来'],
    text: '打球、复习、骑车绕湖。说好时间地点，剩下的路一起走。',
    link: { to: '/v2/partners', label: '看看校园同伴' },
  },
] as const

/**
 * Pairs of question and answer, in the order they are shown: the first string becomes the
 * `summary`, the second the text that unfolds. The question is also the React key, so it must not
 * occur twice. `as const` keeps each pair a tuple.
 */
export const QUESTIONS = [
  [
    '澜汀舍是什么？',
    '一个陪你过校园日常的地方：找活动、逛社区、约同伴、看自己的日程，也能在三维地图里认路。',
  ],
  ['需要安装应用吗？', '不用，在浏览器里打开就行。登录和学校身份验证，跟着页面上的提示走。'],
  [
    '在这里能找到哪些校园内容？',
    '活动、社区笔记、搭子和队伍、社团组织，还有三维地图。具体内容以登录后看到的为准。',
  ],
  [
    '参加活动会算进体育记录吗？',
    '不会。体育记录以独立的体育平台为准；收藏活动或标记参加，都不会增加运动学时。',
  ],
] as const
