/*
 * Adds twelve student accounts whose mail address and student number are worked out from the id
 * and the position in the list.
 */
import { settings } from '../../../settings'
import type { Campus } from '../campus'

/** Fellow students who write, organise and answer; nobody signs in as them. */
const people: [id: string, name: string, nickname: string, organization: string][] = [
  ['shen-qinghe', '沈青禾', '青禾', '生命与环境学院'],
  ['jiang-xiaoman', '江小满', '小满', '人文学院'],
  ['lu-zhou', '陆舟', '阿舟', '信息工程学院'],
  ['tang-yinuo', '唐一诺', '一诺', '经济与管理学院'],
  ['qiao-muyan', '乔木言', '木言', '建筑与环境学院'],
  ['pei-nanxing', '裴南星', '南星', '理学院'],
  ['wen-zhixia', '温知夏', '知夏', '艺术与设计学院'],
  ['yan-beichuan', '严北川', '北川', '信息工程学院'],
  ['meng-shiyu', '孟时雨', '时雨', '理学院'],
  ['ji-yuanqiao', '纪远桥', '远桥', '建筑与环境学院'],
  ['bai-luzhou', '白露洲', '露洲', '生命与环境学院'],
  ['ning-anhe', '宁安禾', '安禾', '人文学院'],
]

/**
 * Reordering the list changes student numbers, since they come from the index. At index 5 the year
 * digit is 2 + 1 and the tail 1041 + 185, which gives 2023131226.
 */
export function seed(campus: Campus) {
  people.forEach(([id, name, nickname, organization], index) => {
    // Expects exactly one hyphen; a third part would be dropped from the address.
    const [family, given] = id.split('-')
    campus.addAccount({
      id,
      name,
      nickname,
      organization,
      email: `${family}.${given}@${settings.schoolMailDomain}`,
      roles: ['student'],
      studentNumber: `202${2 + (index % 4)}13${String(1041 + index * 37).padStart(4, '0')}`,
    })
  })
}
