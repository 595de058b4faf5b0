/** The colleges a student can belong to, with the codes of their majors. */
export const STUDENT_COLLEGES = [
  {
    code: 'OCS',
    name: '海洋与气候学院',
    majors: ['OCE', 'CLI', 'MBI', 'HYD', 'GEO', 'ENV', 'SUS', 'AQS', 'REM'],
  },
  {
    code: 'CID',
    name: '计算与智能学院',
    majors: ['CSE', 'AIS', 'DSC', 'SEC', 'ROB', 'HCI', 'MAT', 'STA', 'ECE'],
  },
  {
    code: 'HSC',
    name: '人文与社会学院',
    majors: ['LIT', 'HIS', 'PHI', 'SOC', 'PSY', 'LAW', 'EDU', 'JOU', 'LIN'],
  },
  { code: 'BEF', name: '商学院', majors: ['ECO', 'FIN', 'ACC', 'MKT', 'MGT', 'ENT', 'LOG', 'TOU'] },
  /** Offers every major of the catalogue. */
  { code: 'LAC', name: '通识书院', majors: [], allMajors: true },
  /** These two accept any major code. */
  { code: 'IEX', name: '国际交流学院', majors: [], customMajor: true },
  { code: 'GRAD', name: '研究生院', majors: [], customMajor: true },
] as const satisfies readonly {
  code: string
  name: string
  majors: readonly string[]
  allMajors?: boolean
  customMajor?: boolean
}[]

export const UNDECLARED_MAJOR = '未分流'
