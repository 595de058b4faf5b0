/** Where students get things done. Screens and the assistant read the same table. */
export interface ServiceOffice {
  id: string
  name: string
  /** What the list is narrowed by; each office has its own. */
  category: string
  tasks: string[]
  phone: string
  email: string
  /** Empty where one should call first. */
  location: string
  source: string
}

const office = (
  id: string,
  name: string,
  category: string,
  tasks: string[],
  phone: string,
  location: string,
): ServiceOffice => ({
  id,
  name,
  category,
  tasks,
  phone,
  email: `${id}@kolu.example`,
  location,
  source: `https://www.kolu.example/offices/${id}`,
})

// biome-ignore format: one office, two lines
export const CAMPUS_SERVICE_OFFICES: ServiceOffice[] = [
  office('sao', '学生事务处', '住宿与社团', ['宿舍调整', '苑舍生活', '学生社团', '学生活动'],
    '0199-5550101', '教学楼 T4-101'),
  office('ar', '教务处', '课程与学籍', ['成绩单', '学业证明', '学生证与校园卡', '选课', '考试', '学籍'],
    '0199-5550102', '行政楼 AD-201'),
  office('itsc', '信息科技服务中心', '网络与账号', ['校园网络', 'VPN', 'Eduroam', '学校账号', '学校邮箱', 'IT设备'],
    '0199-5550103', '博简楼 T8-202'),
  office('emo', '物业管理处', '设施与物业', ['设施报修', '失物招领', '校园安保'],
    '0199-5550104', ''),
  office('lrc', '学习资源中心', '图书馆', ['图书借阅', '归还与续借', '图书馆资源'],
    '0199-5550105', '学习资源中心（具体服务窗口请电话确认）'),
  office('fo', '财务处', '缴费与票据', ['学杂费', '退费', '电子发票', '水电费结算'],
    '0199-5550106', '行政楼 AD602-R21A'),
  office('mheo', '医疗及健康教育处', '校医', ['校医联系', '健康教育'],
    '0199-5550107', '一期 V25-103；二期 D3-B101（电话：0199-5550108）'),
]
