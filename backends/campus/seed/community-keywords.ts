/*
 * Stores two lists of words for the community under one owner, the first switched on and the
 * second off.
 */
import type { Campus } from '../campus'

const enabled = [
  '代写论文',
  '代考',
  '刷单',
  '替考',
  '代课签到',
  '代刷网课',
  '代做毕业设计',
  '论文包过',
  '包过保录取',
  '考前真题泄露',
  '四六级答案',
  '代开假条',
  '代办毕业证',
  '出租校园卡',
  '出售选课名额',
  '校园贷',
  '注销网贷账户',
  '信用卡套现',
  '高额返利',
  '日赚千元',
  '打字兼职日结',
  '垫付返现',
  '出租银行卡',
  '收购实名账号',
  '网络赌球',
  '私彩下注',
  '电子烟批发',
  '仿真枪',
  '偷拍视频',
  '裸聊',
  'USDT 兑换',
  '加 VX 领资料',
]
const disabled = [
  '加群领取',
  '内部优惠券',
  '扫码助力',
  '拼单砍价',
  '转发抽奖',
  '游戏代练',
  '高仿球鞋',
  '代抢演唱会门票',
]

export function seed(campus: Campus) {
  const day = 86_400_000
  // Position alone tells the lists apart, so the enabled words must come first.
  for (const [index, word] of [...enabled, ...disabled].entries()) {
    // Words are 31 hours apart from 60 days ago; beyond 47 of them the dates would pass the
    // present.
    const at = new Date(campus.clock.now() - 60 * day + index * 31 * 3_600_000).toISOString()
    campus.create('communityKeyword', 'gu-chen', { word, enabled: index < enabled.length }, { at })
  }
}
