/*
 * Invents the people of the school, the same list for every importer, built once when the module
 * loads. The named people come first, with their field, title and courses fixed; the rest are
 * drawn. One dice, shared by all, decides sex, title, field and name, and a second one, made from
 * the person's name, decides the details of the page. Both hand out numbers in sequence, so the
 * order of calls is part of the result: a draw added or moved changes what follows it. At the end
 * the list is sorted by the Latin form of the names.
 */
import { pinyin } from 'pinyin-pro'
import { chance } from '../plan/chance'
import { taught } from '../plan/courses'
import { type Field, fields } from './fields'

export interface Profile {
  /**
   * Also the name of the person's JSON file and the seed of the portrait, so a new id means a new
   * face.
   */
  id: string
  name: string
  nameEn: string
  /**
   * Empty for about one invented person in twenty. Such people have an administrativeTitle at
   * most, and neither courses nor research.
   */
  title: string
  administrativeTitle: string
  units: string[]
  research: string
  education: string
  source: string
  retrievedAt: string
  sections: { title: string; language: 'cn' | 'en'; items: { text: string }[] }[]
  email?: string
  office?: string
  telephone?: string
}

export interface Person {
  profile: Profile
  /** Words that only the search reads. */
  searchText: string
  /**
   * Chooses the characters of an invented given name, and later the hairstyles and beard of the
   * portrait.
   */
  isWoman: boolean
  /** From 0, just arrived, to 1, long retired. */
  age: number
}

const count = 837

/** People whom accounts, timetables and sports classes name. */
const known: [name: string, field: string, title: string, teaches: string, woman?: 'woman', post?: string][] =
  [
    ['许临川', 'lakes', '教授', '湖泊生态导论 测量实习', undefined, '湖泊研究中心主任'],
    ['周鹤鸣', 'houses', '教授', '建筑设计基础'],
    ['许安然', 'letters', '讲师', '写作与表达', 'woman'],
    ['周启明', 'matter', '副教授', '大学物理'],
    ['顾思齐', 'numbers', '副教授', '线性代数', 'woman'],
    ['沈映水', 'water', '教授', '水环境化学 水环境化学实验', 'woman'],
    ['陆可凡', 'tongues', '高级讲师', '英语演讲与写作'],
    ['方远山', 'sport', '讲师', '跑步'],
    ['沈知遥', 'sport', '讲师', '羽毛球', 'woman'],
    ['顾行舟', 'sport', '高级讲师', '游泳提高'],
    ['梁素问', 'sport', '副教授', '健身气功', 'woman'],
    ['纪长风', 'sport', '讲师', '篮球'],
    ['何远', 'matter', '教授', '大学物理'],
    ['温知夏', 'tongues', '讲师', '学术英语', 'woman'],
    ['许清', 'lakes', '助理教授', '湖泊生态导论', 'woman'],
  ]
/** Too well known to be invented. */
const poets = ['李白', '李宁', '杨澜']

/**
 * One character is one family name, picked by index, so a name of two characters cannot be added
 * here.
 */
const surnames =
  '李王张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗梁宋郑谢韩唐冯于董萧程曹袁邓许傅沈彭吕苏卢蒋蔡贾丁魏薛叶阎余潘杜戴夏钟汪田任姜范方石姚谭廖邹熊金陆郝孔白崔康毛邱秦江史顾侯邵孟龙万段钱汤尹黎易常武乔贺赖龚文庞樊兰殷施陶洪翟安颜倪严牛温芦季俞章鲁葛伍韦申尤毕聂丛焦向柳邢路岳齐梅莫庄辛管祝左涂谷祁时舒耿牟卜詹关苗凌费纪靳盛童欧甄项曲成游阳裴席卫查屈鲍位覃霍翁隋植甘景薄柏宁柯阮桂闵'
const first = '思明清文子景予安若书云亦远知雨星晓望嘉承怀秉致修慕应闻其与维向允令时述存定'
const last = { woman: '宁禾溪岚澜薇瑜月音苓茵珊婉菁蓉霏', man: '川舟衡屿峰野松柏岩恒洲帆湛石航铎' }
const both = '远澄然言白行一之初予'
const visitors = {
  woman:
    'Elena Moreau|Amara Osei|Hannah Falk|Ingrid Solheim|Yuki Tanemura|Claire Dunmore|Leila Nasrin|Noa Feldt|Ines Carvalhal|Mei-Lin Tavares|Priya Raghav|Sofia Kallas|Aiko Hirasawa|Freya Norling|Julia Sternfeld|Camila Ibarrola'.split(
      '|',
    ),
  man: 'Jonas Lindqvist|Tomás Arrieta|Rohan Devar|Marco Bellini|Pavel Horak|Samuel Achterberg|Oskar Brandvik|Daniel Whitcombe|Anders Holmsund|Luca Ferrante|Edwin Marlowe|Matteo Grigio|Karim Haddou|Owen Pritchley'.split(
    '|',
  ),
}

/**
 * The shares are upper bounds, not sizes: a draw of 0.8 passes 0.74 and stops at 0.84, the row of
 * guests and retired. The rows must rise and end at 1 so that each draw finds one. A title that
 * stands twice in a row is twice as likely.
 */
const titles: [share: number, titles: string[]][] = [
  [0.74, ['教授', '教授', '副教授', '副教授', '助理教授', '助理教授', '讲师', '高级讲师', '一级助理导师']],
  [0.84, ['客座教授', '访问教授', '荣休教授', '访问学者']],
  [0.95, ['研究员', '副研究员', '研究助理', '研究助理', '实验师', '高级实验师']],
  [1, ['']],
]
const posts = ['学业顾问', '项目主管', '馆员', '设备主管', '国际交流主管', '写作中心顾问', '']
const universities = [
  '珂庐大学',
  '汀洲大学',
  '北岸理工大学',
  '云梦大学',
  'Eastmere University',
  'Lindholm Institute',
]

const habits =
  '每周三早晨带学生沿湖采样，风雨不改|办公室的门开着时，欢迎直接进来|相信好问题比好答案活得久|习惯在黑板上写错一步，等学生指出来|午饭后会绕湖走一圈，常在路上改论文|收集了两百多张写着“再试一次”的便签|学生说他讲课像讲故事，自己觉得只是记性好|教书之外种了一阳台的番茄|每学期第一课从一杯水、一张纸和一个问题开始|喜欢手写批注，字不太好认，可以来问|骑一辆很旧的自行车，铃声比人先到教室|曾在小镇中学教书四年，至今记得每个座位|读书会每两周一次，点心由输掉辩论的人准备|不用幻灯片，只用粉笔和耐心|把失败的实验单独记在一本蓝色的册子里|冬天的课堂上总有一壶热茶|会记住每个学生的名字，通常在第三周|养了一只叫“脚注”的猫|周末在社区图书馆修旧书|写论文前先讲给不是本专业的朋友听'.split(
    '|',
  )
const invites =
  '欢迎对这些问题感兴趣的同学来聊聊|愿意指导本科生做第一份小研究|每学期招收两名研究助理，不看年级|周四下午留给没有预约的学生|如果你正在犹豫选题，可以带着草稿来|实验室常年缺一双认真的眼睛|欢迎旁听，后排有空位|来信请写清楚你的问题，我会在三天内回复'.split(
    '|',
  )
const biographies =
  'Likes questions that fit on a postcard.|Came to KOLU for a year and stayed.|Teaches with chalk, patience and a kettle.|Works best within sight of water.|Keeps a list of failed experiments, and reads from it in class.|Believes that first-year students ask the best questions.|Walks round the lake before every lecture.'.split(
    '|',
  )
const honours =
  '校级优秀教学奖，2024|学生票选“最想再上一次的课”，2023|青年学者奖，2022|优秀本科论文指导教师，2025|湖区公益服务奖，2021'.split(
    '|',
  )
const services =
  '校学术委员会委员|新生导师|地方中学科学课志愿讲师|期刊审稿人|湖区环境志愿者培训讲师|学生社团指导教师'.split(
    '|',
  )
const journals = ['《汀洲学报》', '《湖区研究》', '《应用与观察》', '《学与问》']
const journalsInEnglish = ['Shore Studies', 'Eastmere Letters', 'Annals of Small Observations']

/**
 * Course names by subject code. The sports courses are written here, and the spread after them
 * replaces any list whose code it brings again.
 */
const courses: Record<string, string[]> = {
  PHED: ['跑步', '游泳提高', '羽毛球', '篮球', '健身气功'],
  ...Object.fromEntries(
    taught.flatMap(({ subjects }) => Object.entries(subjects).map(([key, list]) => [key, list.split(' ')])),
  ),
}

const capital = (word: string) => word.charAt(0).toUpperCase() + word.slice(1)

/** The family name first. */
function syllablesOf(name: string) {
  // A name without Chinese characters is taken as given name first, so "Elena Moreau" becomes
  // Moreau, Elena, in the same order as a Chinese name.
  if (!/\p{Script=Han}/u.test(name)) return name.split(' ').reverse()
  // The head option reads the first character as a surname, which matters for characters with
  // several readings. With v set, ü arrives as v and is then spelled yu: 吕 gives lv, then lyu.
  return pinyin(name, { toneType: 'none', type: 'array', surname: 'head', v: true }).map((one) =>
    one.replace('v', 'yu'),
  )
}

/** 许临川 becomes XU Linchuan. */
function latin(name: string) {
  if (!/\p{Script=Han}/u.test(name)) return name
  const [family, ...given] = syllablesOf(name)
  return `${family!.toUpperCase()} ${capital(given.join(''))}`
}

/**
 * All the helpers draw from one stream, so they influence each other through the order in which
 * they are called.
 */
function createDice(name: string) {
  const random = chance(name)
  const pick = <One>(list: ArrayLike<One>) => list[Math.floor(random() * list.length)]!
  return {
    random,
    pick,
    happens: (share: number) => random() < share,
    /** So many different ones, in a new order. */
    some<One>(list: One[], number: number) {
      // A copy, because splice takes each chosen item out. That rules out duplicates and leaves
      // the caller's list whole.
      const rest = [...list]
      return Array.from(
        { length: Math.min(number, rest.length) },
        () => rest.splice(Math.floor(random() * rest.length), 1)[0]!,
      )
    },
  }
}
type Dice = ReturnType<typeof createDice>

function introduce({ topics, asks }: Field) {
  // The gaps skip the English words, so this takes the first three Chinese topics in fixed order;
  // named people get the same text on every run, without dice.
  const [first, , second, , third] = topics.split('|')
  return `${first}、${second}、${third}。关心${asks.split('|')[0]}。`
}

/** As people fill in such a field: a sentence, a list with numbers or dots, or English. */
function describeResearch({ topics, asks }: Field, { some, pick, random }: Dice) {
  const words = topics.split('|')
  // Keeps each Chinese word together with the English one after it, so that the three chosen
  // topics match in both languages.
  const pairs = words.flatMap((word, index) => (index % 2 ? [] : [[word, words[index + 1]!] as const]))
  const chosen = some(pairs, 3)
  const [chinese, english] = [chosen.map(([word]) => word), chosen.map(([, word]) => word)]
  const form = random()
  // The bounds add up: 6% stay empty, 8% are numbered, 6% dotted, 8% English, 12% mixed, and the
  // other 60% are a sentence.
  if (form < 0.06) return ''
  if (form < 0.14) return chinese.map((word, index) => `${index + 1}. ${word}`).join('；')
  if (form < 0.2) return chinese.map((word) => `• ${word}`).join('\n')
  if (form < 0.28) return capital(english.join('; '))
  if (form < 0.4) return `${chinese.join('，')}；${english[0]}`
  return `${chinese.join('、')}。关心${pick(asks.split('|'))}。`
}

function writePage(field: Field, title: string, ownCourses: string[], dice: Dice) {
  const { pick, some, happens, random } = dice
  const sections: Profile['sections'] = []
  const add = (title: string, texts: string[], language: 'cn' | 'en' = 'cn') =>
    sections.push({ title, language, items: texts.map((text) => ({ text })) })
  // From 2017 to 2026.
  const year = () => 2017 + Math.floor(random() * 10)
  const teaches = ownCourses.map((course) => `“${course}”`).join('与')
  // Also true for 副教授, 客座教授 and 副研究员, but not for 讲师 or 访问学者.
  const isSenior = /教授|研究员/.test(title)

  add('个人简介', [`${pick(habits)}。${teaches ? `讲授${teaches}，` : ''}${pick(invites)}。`])
  if (happens(0.45)) add('Biography', [pick(biographies)], 'en')
  if (teaches && happens(0.5)) add('教学', ownCourses)
  if (isSenior || happens(0.4)) {
    const papers = some(field.papers.split('|'), 2 + Math.floor(random() * 2))
    add(
      pick(['代表论文', '论文', '著作文章']),
      papers.map((paper) => `${paper}。${pick(journals)}，${year()}`),
    )
  }
  if (happens(0.5)) {
    add(
      'Selected Publications',
      some(field.papersInEnglish.split('|'), 2).map(
        (paper) => `${paper}. ${pick(journalsInEnglish)}, ${year()}`,
      ),
      'en',
    )
  }
  if (isSenior && happens(0.6)) add('科研项目', some(field.projects.split('|'), 2))
  if (happens(0.3)) add('荣誉与奖励', some(honours, 1 + Math.floor(random() * 2)))
  if (happens(0.3)) add('社会服务', some(services, 2))
  return sections
}

function describeEducation(field: Field, title: string, { pick, happens }: Dice) {
  const subject = field.topics.split('|')[0]!
  if (happens(0.08)) return ''
  const lines = [`${subject}硕士，${pick(universities)}`, `学士，${pick(universities)}`]
  // The highest degree comes first, and only senior titles get a doctorate.
  return (/教授|研究员/.test(title) ? [`${subject}博士，${pick(universities)}`, ...lines] : lines).join('\n')
}

function createPeople(): Person[] {
  const dice = createDice('faculty')
  // Filled beforehand, so that no invented person can share a name with a poet or a named person.
  const names = new Set([...poets, ...known.map(([name]) => name)])
  const mailboxes = new Set<string>()

  function inventName(isWoman: boolean): string {
    const given = dice.pick(first) + dice.pick(last[isWoman ? 'woman' : 'man'] + both)
    // About one in eight keeps only the second character: 思远 becomes 远.
    const name = dice.pick(surnames) + (dice.happens(0.12) ? given.slice(1) : given)
    // Draws a whole new name until a free one turns up.
    if (names.has(name)) return inventName(isWoman)
    names.add(name)
    return name
  }

  /** The family name and the first letters of the given one: xulc. */
  function mailboxOf(name: string) {
    // NFD splits an accented letter into letter and mark, and the filter then drops the mark,
    // along with hyphens.
    const [family, ...given] = syllablesOf(name).map((part) => part.normalize('NFD').replace(/[^a-z]/gi, ''))
    const base = (family + given.map((part) => part.charAt(0)).join('')).toLowerCase()
    let mailbox = base
    // The first to come gets the plain address and the next ones a number from 2 up: xulc, xulc2,
    // xulc3. Named people are handled first, so theirs stay the simplest.
    for (let number = 2; mailboxes.has(mailbox); number++) mailbox = base + number
    mailboxes.add(mailbox)
    return `${mailbox}@kolu.example`
  }

  return Array.from({ length: count }, (_, index): Person => {
    const given = known[index]
    const isWoman = given ? given[4] === 'woman' : dice.happens(0.48)
    const share = given ? 0 : dice.random()
    // Only titles from the second row can go to a visitor. Each is popped and so used once; when a
    // list runs dry, a Chinese name is invented instead.
    const visitor = share > 0.74 && share < 0.84 ? visitors[isWoman ? 'woman' : 'man'].pop() : undefined
    const name = given?.[0] ?? visitor ?? inventName(isWoman)
    const title = given?.[2] ?? dice.pick(titles.find(([upTo]) => share <= upTo)![1])
    const fieldName = given?.[1] ?? dice.pick(Object.keys(fields))
    const field = fields[fieldName]!
    // Seeded by the name, so changes to one person's details leave everybody else's alone.
    const own = createDice(`faculty ${name}`)
    const nameEn = latin(name)
    // 331 and 7919 have no common factor, so ids stay distinct for up to 7919 people and look
    // unordered: index 0 gives 1042, index 1 gives 1373, and index 24 wraps round to 1067.
    const id = String(1042 + ((index * 331) % 7919))
    const ownCourses = given
      ? given[3].split(' ')
      : title
        ? own.some(courses[field.subject]!, 1 + Math.floor(own.random() * 2))
        : []
    const isGone = /荣休/.test(title)

    // The properties are evaluated from top to bottom and most of them draw from own, so moving
    // one changes the person. Full, guest and visiting professors get an age from 0.5 up, others
    // stay below 0.6, and the retired have 1 and neither office nor telephone. With 837 people the
    // telephone endings run from 1000 to 6852 in steps of 7, so they keep four digits and do not
    // repeat.
    return {
      isWoman,
      age: isGone
        ? 1
        : /教授$/.test(title) && !/副|助理/.test(title)
          ? 0.5 + own.random() / 2
          : own.random() * 0.6,
      searchText: ownCourses.join(' '),
      profile: {
        id,
        name,
        nameEn,
        title,
        administrativeTitle: given?.[5] ?? (title ? '' : own.pick(posts)),
        units: field.centre && (given || own.happens(0.5)) ? [field.unit, field.centre] : [field.unit],
        research: given ? introduce(field) : title ? describeResearch(field, own) : '',
        education: describeEducation(field, title, own),
        source: `https://www.kolu.example/people/${id}`,
        retrievedAt: `2026-10-31T${String(1 + (index % 9)).padStart(2, '0')}:14:07.${String(100000 + index * 911)}+00:00`,
        sections: writePage(field, title, ownCourses, own),
        ...((given || own.happens(0.92)) && { email: mailboxOf(name) }),
        ...(!isGone &&
          (given || own.happens(0.9)) && { office: `${field.house}${200 + Math.floor(own.random() * 230)}` }),
        ...(!isGone &&
          (given || own.happens(0.7)) && { telephone: `0199-555${String(1000 + index * 7).slice(0, 4)}` }),
      },
    }
  }).sort((a, b) => (a.profile.nameEn.toLowerCase() < b.profile.nameEn.toLowerCase() ? -1 : 1))
}

export const people = createPeople()
