/**
 * What a new campus finds in 雨时's conversations. A line that begins with ">" is their own; each entry says how
 * many hours ago the last line was written.
 */
export const firstTalks: { person: string; hoursAgo: number; lines: string; picture?: string }[] = [
  {
    person: 'jiang-xiaoman',
    hoursAgo: 20,
    lines: `你上次说的那本水彩入门，还在吗
>在，夹着一片银杏叶，别弄丢
叶子也借我看看
>可以，叶子不外借超过三天
周三古琴夜你去不去
>去，我负责坐第一排
那我坐第二排，看你睡着没有
>我从来没有睡着过
上次是谁把节目单盖脸上
>那是在听
好，在听
对了，台阶上那只灰猫今天换位置了
>第几级
第五级，太阳照得到
>它比我会选座位
保安大叔说它胖了半斤
>猫粮登记本上全是你的名字吧
一半是我，一半是“匿名同学”
>匿名同学是我
破案了
你论文选题定了没
>还在两个里面挑
哪两个
>湖水的颜色，和为什么我总是迟到
第二个材料比较多
>谢谢你
第一个要去取样吧，我可以帮你拿瓶子
>真的吗，早上六点半
我突然想起来那天有事
>我还没说哪天
哪天都有事
>那就下午，光也好
下午可以，我带热茶
>我带瓶子，两个
写生的同学说栈桥那边风大
>穿厚一点，上次你说不冷，后来把我的围巾拿走了
围巾洗好了，周四还你
>不急，你先戴着
汤面那家今天开了吗
>开了，排到柱子后面
那十一点四十以前去
>你十一点四十以前起得来吗
周四可以
>那周四，二食堂门口
好，周四见。叶子我夹回去了`,
  },
  {
    person: 'shen-qinghe',
    hoursAgo: 0.2,
    picture: '/campus-life/note-01.jpg',
    lines: `>你今晚还在图书馆吗
在，三楼靠窗，给你留了一个位置
>我十分钟到
这是现在的样子
伞也在我这里，昨天你忘在前台了`,
  },
  {
    person: 'xu-anran',
    hoursAgo: 3,
    lines: `>许老师好，采样报告的图二我改好了
看到了，单位标得很清楚
>谢谢老师，还需要补数据吗
不用了，周五以前交上来就好`,
  },
  { person: 'ning-anhe', hoursAgo: 26, lines: '>你好，夜市那家烤红薯现在几点收摊？' },
  {
    person: 'yan-beichuan',
    hoursAgo: 240,
    lines: `琴房你还用吗
>用到九点
那我九点零一分来
>九点半吧，要收拾`,
  },
]

/** By room: who said what, the latest last. */
export const firstTeamTalks: { room: string; hoursAgo: number; lines: [author: string, body: string][] }[] = [
  {
    room: 'room-run',
    hoursAgo: 1,
    lines: [
      ['pei-nanxing', '周四照旧，六点五十东大门，绕湖一圈。'],
      ['lin-yushi', '我可能会慢一点，昨晚睡得晚。'],
      ['xu-anran', '慢一点正好，我也刚开始跑。'],
      ['lin-yushi', '那我们两个在后面看风景。'],
      ['pei-nanxing', '明早老地方见，风不大。'],
    ],
  },
  {
    room: 'room-exam',
    hoursAgo: 18,
    lines: [
      ['lu-zhou', '周日讲第三章，谁来讲电势？'],
      ['lin-yushi', '我讲，讲不清楚的地方大家一起查。'],
      ['lu-zhou', '好，讨论间订到九点半，带上错题本。'],
    ],
  },
]

/**
 * A single paragraph without line breaks, unlike the talks above, where each line is a message of
 * its own. The mark ">" and the hours have no meaning here, so it has to be used whole as one text
 * and not be split like the others.
 */
export const longComment =
  '编译原理我去年刚修完，说几句有用的：词法分析那次实验不要自己写状态机，先把正则列成表，再一条一条对；语法分析最容易错在左递归，画一张图贴在显示器旁边，比翻书快。第三次大作业会让你们给一门小语言加循环，提前把测试用例攒起来，到时候能省两个晚上。如果人还没找齐，我室友也在找组，他写代码慢一点，但是从来不拖，注释写得比代码还长，讨论的时候会带橘子。你们可以周四晚上在学习资源中心碰一面，我把去年的笔记也带过去。'
