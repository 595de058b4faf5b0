import { settings } from '../../../settings'
import { hashSecret } from '../../core/secrets'
import type { Campus } from '../campus'
import { vouchForStaff } from '../staff-identity'

/** All demo accounts share it; `./start` prints it. */
export const demoPassword = 'lake-and-tower'
let hash: string | undefined
export const demoHash = () => {
  hash ??= hashSecret(demoPassword)
  return hash
}

const school = (name: string) => `${name}@${settings.schoolMailDomain}`

export function seed(campus: Campus) {
  const add = (account: Parameters<Campus['addAccount']>[0]) =>
    campus.addAccount({ password: demoHash(), organization: settings.institution.zh, ...account })

  add({
    id: 'lin-yushi',
    name: '林雨时',
    nickname: '雨时',
    email: school('lin.yushi'),
    roles: ['student'],
    studentNumber: '2024130217',
    organization: '信息工程学院',
  })
  add({
    id: 'zhou-heming',
    name: '周鹤鸣',
    email: 'zhou.heming@staff.kolu.example',
    roles: ['teacher'],
    organization: '建筑与环境学院',
  })
  add({
    id: 'shen-zhiyao',
    name: '沈知遥',
    email: 'shen.zhiyao@staff.kolu.example',
    roles: ['teacher'],
    organization: '体育部',
  })
  add({
    id: 'gu-xingzhou',
    name: '顾行舟',
    email: 'gu.xingzhou@staff.kolu.example',
    roles: ['teacher'],
    organization: '体育部',
  })
  add({
    id: 'xu-anran',
    name: '许安然',
    email: school('xu.anran'),
    roles: ['student', 'teacher'],
    studentNumber: '2022110436',
    organization: '人文学院',
  })
  add({ id: 'he-qing', name: '何青', email: 'he.qing@staff.kolu.example', roles: ['operator'] })
  add({ id: 'song-zhiwei', name: '宋知微', email: 'song.zhiwei@staff.kolu.example', roles: ['reviewer'] })
  add({ id: 'gu-chen', name: '顾晨', email: 'gu.chen@staff.kolu.example', roles: ['superadmin'] })
  add({
    id: 'fang-lan',
    name: '方岚',
    email: 'fang.lan@mail.example',
    roles: ['student'],
    alumni: 'pending',
    organization: '2016 届校友',
  })
  add({ id: 'newcomer', name: null, email: school('new.member'), roles: ['student'] })
  add({ id: 'guest', name: '访客小陈', email: 'chen@mail.example', roles: [], organization: '' })
  for (const account of campus.accounts.values()) vouchForStaff(campus, account)
}
