/** The institution's colleges and the codes of their majors, as the sports backend knows them. */
export interface College {
  code: string
  name: string
  majors: string[]
  /** `all`: every major of the catalogue. `open`: any code the student types. */
  further?: 'all' | 'open'
}

export const colleges: College[] = [
  {
    code: 'INF',
    name: '信息工程学院',
    majors: ['CS', 'SE', 'AI', 'DS', 'NET', 'IOT', 'ELE', 'COM', 'SEC'],
  },
  {
    code: 'ENV',
    name: '生命与环境学院',
    majors: ['ECO', 'BIO', 'WAT', 'ENE', 'AGR', 'MAR', 'GEN', 'FOR', 'NUR'],
  },
  {
    code: 'ARC',
    name: '建筑与环境学院',
    majors: ['ARH', 'URB', 'LAN', 'CIV', 'STR', 'INT', 'MAT', 'GEO', 'HYD'],
  },
  { code: 'HUM', name: '人文学院', majors: ['CHN', 'ENG', 'HIS', 'PHI', 'JOU', 'EDU', 'LAW', 'SOC'] },
  { code: 'GEX', name: '通识书院', majors: [], further: 'all' },
  { code: 'GRAD', name: '研究生院', majors: [], further: 'open' },
  { code: 'EXCH', name: '国际交流学院', majors: [], further: 'open' },
]
