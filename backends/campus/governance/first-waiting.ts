/*
 * Supplies a fixed list of notes as plain data, without ids, times or statuses, which whoever
 * reads it has to add. The order carries the length of the wait, so a new entry belongs where its
 * age puts it. Each note has either a picture or a phrase that analyse in analysis.ts knows, so
 * with its pictures passed as images it would escalate there. An entry with neither would be
 * approved and leave nothing for a person to decide.
 */
import type { CommunityBoard } from '../../../contracts/community'

/**
 * Four entries go without pictures, and those are the ones that depend on their wording: 充值返双倍
 * beside a warning, 全校停课, 他的手机号 and 加微信领取. Rewording one of them can change what analyse
 * recommends.
 */
interface WaitingNote {
  /**
   * The same author stands at two notes, so this can't serve as a key for a note.
   */
  author: string
  board: CommunityBoard
  title: string
  /**
   * Read together with the title when analyse looks for warnings. The note about 充值返双倍 has 提醒 in
   * its title, and 别信 and 举报 in its body; without all three the clear phrase would get it
   * rejected.
   */
  body: string
  /** Numbers of the drawn pictures of notes. */
  pictures?: number[]
}

/** What waits for a reviewer when the desk is opened for the first time, the longest wait first. */
export const waitingNotes: WaitingNote[] = [
  {
    author: 'lu-zhou',
    board: '互助',
    title: '捡到一张校园卡，姓陈',
    body: '在二食堂靠窗第三桌。照片里遮住了号码，失主说一下学院就还你。',
    pictures: [2],
  },
  {
    author: 'tang-yinuo',
    board: '生活',
    title: '宿舍楼下的快递架满了',
    body: '拍给大家看看，大件先别寄到三号架。物业说周四会再加一排。',
    pictures: [8],
  },
  {
    author: 'wen-zhixia',
    board: '活动',
    title: '话剧社周五彩排，欢迎旁观',
    body: '剧照先放三张。晚上七点在艺设楼小剧场，后门进，手机静音。',
    pictures: [6, 11, 13],
  },
  {
    author: 'ji-yuanqiao',
    board: '互助',
    title: '提醒：群里有人在发充值返双倍',
    body: '说垫付三百返五百，还要身份证号。别信，我已经截图举报了。',
  },
  {
    author: 'pei-nanxing',
    board: '学习',
    title: '羽毛球课的考试动作，慢放版',
    body: '老师同意我拍下来了。高远球看第二张，落点在底线里半米。',
    pictures: [4, 5],
  },
  {
    author: 'yan-beichuan',
    board: '校园',
    title: '听说明天全校停课？',
    body: '辅导员群里没有通知，有人看到学校的消息吗？别又是去年的截图。',
  },
  {
    author: 'meng-shiyu',
    board: '学习',
    title: '滴定数据对不上，求看一眼',
    body: '表格拍歪了，第三列是体积。是不是终点判断晚了？',
    pictures: [5],
  },
  {
    author: 'ning-anhe',
    board: '生活',
    title: '阳台上的薄荷活过了冬天',
    body: '剪下来的枝插水里也能活，需要的来 407 拿，自带瓶子。',
    pictures: [16],
  },
  {
    author: 'qiao-muyan',
    board: '互助',
    title: '出一辆自行车，骑了两年',
    body: '前轮新换的内胎，铃铛声音很好听。图里的锁一起送。',
    pictures: [16, 3],
  },
  {
    author: 'shen-qinghe',
    board: '校园',
    title: '雾里的图书馆',
    body: '早上六点五十，灯还没全亮。只拍到一个人在台阶上背单词。',
    pictures: [12],
  },
  {
    author: 'bai-luzhou',
    board: '互助',
    title: '帮室友找人：他的手机号我发给捡到伞的同学',
    body: '黑色长柄伞，柄上有划痕。捡到的同学先在下面留言，我再单独联系你。',
  },
  {
    author: 'jiang-xiaoman',
    board: '生活',
    title: '灰猫今天打了疫苗',
    body: '它只在针扎下去的时候叫了一声，然后吃了半袋冻干。',
    pictures: [3],
  },
  {
    author: 'lu-zhou',
    board: '学习',
    title: '离散数学第七周的图，画好了',
    body: '哈密顿回路那题我画了三种走法，错的那种也留着，方便对照。',
    pictures: [7],
  },
  {
    author: 'tang-yinuo',
    board: '活动',
    title: '周末做月饼，还有四个位置',
    body: '材料费每人十二块，烤箱借好了。上次的成品在图里，别笑。',
    pictures: [2],
  },
  {
    author: 'wen-zhixia',
    board: '校园',
    title: '钟楼的影子刚好落在草地上',
    body: '下午四点十分，站在喷泉西边。冬至以前都看得到。',
    pictures: [11],
  },
  {
    author: 'pei-nanxing',
    board: '互助',
    title: '跑步时捡到一只耳机',
    body: '右耳，白色，盒子没看到。照片背面有一个小贴纸，说对就给你。',
    pictures: [4],
  },
  {
    author: 'meng-shiyu',
    board: '互助',
    title: '社团换届，加微信领取旧道具',
    body: '一箱灯串和两块黑板，不要钱，搬走就行。位置在活动中心 B1。',
  },
  {
    author: 'ning-anhe',
    board: '校园',
    title: '湖边的长椅修好了',
    body: '木条换成了新的，旁边还多了一盏灯。晚上看书不用开手电了。',
    pictures: [13],
  },
  {
    author: 'ji-yuanqiao',
    board: '学习',
    title: '三楼自习室的插座地图',
    body: '手画的，红点是能用的，灰点是松的。靠柱子那排最稳。',
    pictures: [6],
  },
  {
    author: 'qiao-muyan',
    board: '生活',
    title: '雨天收衣服互助群',
    body: '西区三栋，谁先看到下雨谁喊一声。上周救回来十一件。',
    pictures: [12],
  },
  {
    author: 'yan-beichuan',
    board: '活动',
    title: '琴房开放夜的节目单',
    body: '还能再加两首。只会和弦也行，伴奏我来。',
    pictures: [7],
  },
  {
    author: 'shen-qinghe',
    board: '生活',
    title: '食堂的汤终于不咸了',
    body: '我在意见簿上写过，他们真的看了。附上今天的那碗。',
    pictures: [2],
  },
  {
    author: 'bai-luzhou',
    board: '校园',
    title: '日出时间表，贴在栈桥边了',
    body: '十二月到二月，每周一格。打印店老板没收我钱。',
    pictures: [13],
  },
  {
    author: 'jiang-xiaoman',
    board: '学习',
    title: '复习周的桌子，先占一角',
    body: '只放一本书和一张字条：去吃饭了，二十分钟回来。图为证。',
    pictures: [5],
  },
]
