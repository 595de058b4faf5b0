/*
 * Creates the campus posts of the last days, one for each row, with a picture and no video.
 */
import type { Campus } from '../campus'

const hour = 3_600_000

/** Notes of the last days: author, title, words, and the picture that belongs to them. */
const notes: [author: string, title: string, body: string, picture: string][] = [
  ['shen-qinghe', '梧桐大道的雨，下得刚刚好', '没带伞的人都走得很慢。', 'note-12'],
  ['jiang-xiaoman', '图书馆台阶上的灰猫今天也在', '它认得早八的人。', 'note-03'],
  ['lu-zhou', '考前的夜晚，窗边还有一个位置', '二楼靠湖那排，插座是好的。', 'note-01'],
  ['tang-yinuo', '二食堂新来的热汤面', '多放一勺辣子，坐到窗边去。', 'note-02'],
  ['pei-nanxing', '第一场雨落在跑道上', '空无一人，白线发亮。', 'note-04'],
  ['meng-shiyu', '实验做了三次，颜色终于对了', '第四组同学，谢谢你们的移液枪。', 'note-05'],
  ['wen-zhixia', '海报墙又满了', '揭下来的旧海报，社里会收着。', 'note-06'],
  ['yan-beichuan', '找人一起弹琴，吉他我有', '晚上九点以前，不吵室友。', 'note-07'],
  ['ning-anhe', '夜市那家烤红薯回来了', '排队的时候可以看见钟楼。', 'note-08'],
  ['ji-yuanqiao', '水洼里有一座钟楼', '蹲下来就看得到。', 'note-11'],
  ['bai-luzhou', '栈桥上等到了日出', '六点四十，雾散得很快。', 'note-13'],
  ['qiao-muyan', '自行车又瘪了一只轮胎', '修理站周三开门，记一下。', 'note-16'],
]

export function seed(campus: Campus) {
  const now = campus.clock.now()
  // The row's position sets its age, two hours for the first and five more for each next one, so
  // rows must stay sorted from newest to oldest.
  notes.forEach(([author, title, body, picture], index) => {
    // The picture name is used twice: note-12 becomes the image path and, as post-12, the id. It
    // must therefore be unique and contain the word note.
    campus.create(
      'post',
      author,
      {
        title,
        body,
        board: '校园',
        images: [`/campus-life/${picture}.jpg`],
        videoId: null,
        status: 'visible',
        views: 0,
      },
      { id: picture.replace('note', 'post'), at: new Date(now - (index * 5 + 2) * hour).toISOString() },
    )
  })
}
