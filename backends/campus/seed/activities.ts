import type { Activity, Editorial } from '../../../contracts/activities'
import { beijing, beijingDay } from '../../core/clock'
import type { Campus } from '../campus'
import { editorialFor } from '../editorial'

interface Plan {
  id: string
  title: string
  host: string
  location: string
  /** Days from today, begin and end in UTC+8. */
  when: [day: number, from: string, to: string]
  description: string
  editorial: Omit<Editorial, 'provider' | 'inputKey'>
  capacity?: number
  /** A student who began it; else it came from the school's mail. */
  by?: string
  image?: string
}

const activities: Plan[] = [
  {
    id: 'print-room',
    title: '开放印刷室，印一张自己的书签',
    image: '/campus-life/note-06.jpg',
    host: '海报社',
    location: '学习资源中心（一期） · 二层中庭',
    when: [0, '08:00', '22:00'],
    description: '油墨、纸和木版都在，随到随印。第一次来，有人教你上墨。',
    editorial: {
      category: '社团活动',
      tags: ['印刷', '手作'],
      coverTitle: '开放印刷室',
      coverSubtitle: '印一张自己的书签',
    },
  },
  {
    id: 'guqin-evening',
    title: '湖畔古琴夜',
    image: '/campus-life/clubs-2026-1280.webp',
    host: '古琴社',
    location: '湖心亭',
    when: [0, '19:00', '21:00'],
    description: '听三首曲子，喝一杯热茶。下雨就挪到大学会堂门厅，不用报名，来了就坐。',
    editorial: {
      category: '文艺演出',
      tags: ['古琴', '露天'],
      coverTitle: '湖畔古琴夜',
      coverSubtitle: '听三首曲子，喝一杯热茶',
    },
  },
  {
    id: 'forty-years-lake',
    title: '一座湖的四十年',
    host: '生命与环境学院',
    location: '学习资源中心（一期） · 一层报告厅',
    when: [1, '19:00', '20:30'],
    description: '从四十年的水样里读一座湖：它怎样变浑，又怎样慢慢清回来。讲座后可以看当年的采样瓶。',
    editorial: {
      category: '学术讲座',
      tags: ['湖泊生态', '公开讲座'],
      coverTitle: '一座湖的四十年',
      coverSubtitle: '公开讲座',
    },
    capacity: 180,
  },
  {
    id: 'lawn-cinema',
    title: '草坪露天电影，自带一张毯子',
    image: '/campus-life/note-17.jpg',
    host: '学生会',
    location: '南草坪',
    when: [2, '19:30', '21:40'],
    description: '天黑就开始。前排请坐下，后排可以站着。散场时把毯子和果皮都带走。',
    editorial: {
      category: '校园生活',
      tags: ['电影'],
      coverTitle: '草坪露天电影',
      coverSubtitle: '自带一张毯子',
    },
  },
  {
    id: 'bird-walk',
    title: '清晨观鸟，走一圈湖',
    image: '/campus-life/note-13.jpg',
    host: '鸟类观察协会',
    location: '东大门 集合',
    when: [3, '06:40', '08:20'],
    description: '望远镜可以现场借。穿颜色暗一点的外套，脚步放轻，鸟就不会飞。',
    editorial: {
      category: '社团活动',
      tags: ['观鸟', '早起'],
      coverTitle: '清晨观鸟',
      coverSubtitle: '走一圈湖',
    },
    capacity: 24,
  },
  {
    id: 'book-exchange',
    title: '旧书交换日',
    image: '/campus-life/note-10.jpg',
    host: '旧书交换所',
    location: '学习资源中心（一期） · 前坪',
    when: [3, '10:00', '16:00'],
    description: '带一本来，换一本走。书里夹一张纸条，写给下一个读它的人。',
    editorial: {
      category: '志愿公益',
      tags: ['旧书'],
      coverTitle: '旧书交换日',
      coverSubtitle: '带一本来，换一本走',
    },
    by: 'jiang-xiaoman',
  },
  {
    id: 'badminton-freshers',
    title: '羽毛球新生赛',
    image: '/campus-life/note-09.jpg',
    host: '羽毛球协会',
    location: '体育馆 三号场',
    when: [4, '14:00', '17:30'],
    description: '只打双打，现场抽签配对。球拍可以借，请穿室内鞋。',
    editorial: {
      category: '体育运动',
      tags: ['羽毛球', '新生'],
      coverTitle: '羽毛球新生赛',
      coverSubtitle: '现场抽签配对',
    },
    capacity: 32,
  },
  {
    id: 'robot-open-day',
    title: '小机器人开放日',
    image: '/campus-life/note-14.jpg',
    host: '创客机器人社',
    location: 'T3 104',
    when: [6, '15:00', '17:00'],
    description: '看它们走迷宫，也可以亲手给一只换轮子。',
    editorial: {
      category: '社团活动',
      tags: ['机器人'],
      coverTitle: '小机器人开放日',
      coverSubtitle: '给它换一只轮子',
    },
  },
  {
    id: 'water-careers',
    title: '水务与环境专场宣讲会',
    host: '就业指导中心',
    location: '大学会堂 二层',
    when: [7, '14:00', '17:00'],
    description: '十二家单位，先讲后聊。带两份简历，也带上你的问题。',
    editorial: {
      category: '职业发展',
      tags: ['实习', '校招'],
      coverTitle: '水务与环境专场宣讲会',
      coverSubtitle: '',
    },
  },
  {
    id: 'lamp-drama',
    title: '话剧《灯下的人》',
    host: '汀上话剧社',
    location: '演艺厅',
    when: [8, '19:00', '21:00'],
    description: '四个守夜的人，一盏不肯熄的灯。凭校园卡入场，开演后请等幕间。',
    editorial: {
      category: '文艺演出',
      tags: ['话剧'],
      coverTitle: '灯下的人',
      coverSubtitle: '汀上话剧社年度大戏',
    },
    capacity: 260,
  },
  {
    id: 'code-clinic',
    title: '代码门诊',
    host: '信息工程学院',
    location: 'T5 208',
    when: [9, '18:30', '20:30'],
    description: '带着报错来，带着思路走。助教和高年级同学坐诊，任何语言都可以问。',
    editorial: {
      category: '学习交流',
      tags: ['编程', '答疑'],
      coverTitle: '代码门诊',
      coverSubtitle: '带着报错来',
    },
    by: 'lu-zhou',
  },
  {
    id: 'bridge-contest',
    title: '纸桥承重赛',
    host: '建筑与环境学院',
    location: 'T2 大厅',
    when: [12, '13:30', '17:00'],
    description: '十张纸、一卷胶带、四十分钟。桥断的那一刻，全场都会安静。',
    editorial: {
      category: '竞赛挑战',
      tags: ['结构', '组队'],
      coverTitle: '纸桥承重赛',
      coverSubtitle: '十张纸，一卷胶带',
    },
  },
  {
    id: 'dumplings',
    title: '一起包饺子，不会也能学',
    image: '/campus-life/note-15.jpg',
    host: '学生会',
    location: 'D3 一层厨房',
    when: [5, '17:00', '20:00'],
    description: '馅有三种，其中一种没有肉。包得歪的先下锅。',
    editorial: {
      category: '校园生活',
      tags: ['饺子'],
      coverTitle: '一起包饺子',
      coverSubtitle: '不会也能学',
    },
    by: 'tang-yinuo',
  },
]

const news: (Pick<Activity, 'contentType' | 'title' | 'host' | 'description'> & { id: string })[] = [
  {
    id: 'library-hours',
    contentType: 'news',
    title: '期中周，学习资源中心开到二十三点',
    host: '学习资源中心',
    description: '一层和二层延长开放，三层照常。二十二点以后请从东门进出。',
  },
  {
    id: 'bus-change',
    contentType: 'information',
    title: '校园巴士冬季时刻表',
    host: '行政楼',
    description: '末班车提前到二十二点十分，早高峰加开两班。',
  },
]

export function seed(campus: Campus) {
  const now = campus.clock.now()
  const daysAgo = (days: number) => ({ at: new Date(now - days * 86_400_000).toISOString() })

  for (const { id, when, editorial, by, ...activity } of activities) {
    const [day, from, to] = when
    const data = { ...activity, conditions: '' }
    campus.create(
      'activity',
      by ?? 'he-qing',
      {
        ...data,
        startAt: `${beijingDay(now, day)}T${from}:00+08:00`,
        endAt: `${beijingDay(now, day)}T${to}:00+08:00`,
        source: by ? 'member' : 'mail',
        status: 'published',
        visibility: 'visible',
        firstPublishedAt: daysAgo(6).at,
        editorial: editorialFor(data, editorial),
      },
      { id, ...daysAgo(6) },
    )
  }
  for (const { id, ...item } of news) {
    campus.create(
      'activity',
      'he-qing',
      {
        ...item,
        source: 'mail',
        status: 'published',
        visibility: 'visible',
        firstPublishedAt: beijing(now, -2, '09:00'),
        displayExpiresAt: `${beijingDay(now, 20)}T00:00:00+08:00`,
      },
      { id, ...daysAgo(2) },
    )
  }
  for (const [kind, entityId] of [
    ['participate', 'guqin-evening'],
    ['save', 'bird-walk'],
    ['like', 'lawn-cinema'],
  ] as const) {
    campus.setRelation({ accountId: 'lin-yushi', kind, entityId }, true)
  }
}
