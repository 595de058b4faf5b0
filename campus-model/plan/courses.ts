/** What is taught here, by the unit that examines it. Codes and sections follow from the order. */
export const taught: { unit: string; subjects: Record<string, string> }[] = [
  {
    unit: 'SCI',
    subjects: {
      MATH: '高等数学 概率论 数学分析 离散数学 常微分方程 复变函数 抽象代数 数值分析 运筹学 实变函数',
      PHYS: '力学 电磁学 光学 热力学与统计物理 量子力学 近代物理实验 固体物理',
      CHEM: '无机化学 有机化学 分析化学 物理化学 仪器分析 高分子化学',
      STAT: '统计学导论 回归分析 时间序列 抽样调查 贝叶斯统计',
    },
  },
  {
    unit: 'ENV',
    subjects: {
      ENVS: '环境科学概论 环境监测 土壤学 大气环境 环境影响评价 水生生物学 生态修复',
      BIOL: '普通生物学 细胞生物学 遗传学 微生物学 植物学 动物行为学 分子生物学',
      FOOD: '食品化学 营养学基础 食品安全',
    },
  },
  {
    unit: 'INF',
    subjects: {
      COMP: '程序设计基础 数据结构 计算机组成 操作系统 数据库系统 计算机网络 机器学习 软件工程 信息安全 人机交互',
      ELEC: '电路原理 信号与系统 数字电路 嵌入式系统 通信原理 传感器技术',
      DATA: '数据可视化 数据挖掘 自然语言处理',
    },
  },
  {
    unit: 'ARC',
    subjects: {
      ARCH: '建筑设计基础 建筑历史 建筑物理 建筑构造 城市设计',
      CIVL: '结构力学 材料力学 土力学 水力学 工程测量',
      LAND: '风景园林概论 园林植物 场地设计',
    },
  },
  {
    unit: 'HUM',
    subjects: {
      CHIN: '现代汉语 古代汉语 中国文学史 写作与表达 民间文学',
      HIST: '中国通史 世界通史 史学方法 地方史研究',
      PHIL: '哲学导论 逻辑学 伦理学',
      JOUR: '新闻采访 传播学概论 媒体与社会 纪录片创作',
      SOCI: '社会学概论 社会调查方法 人类学导论',
      PSYC: '普通心理学 发展心理学 实验心理学',
    },
  },
  {
    unit: 'BUS',
    subjects: {
      ECON: '微观经济学 宏观经济学 计量经济学 发展经济学 环境经济学',
      ACCT: '财务会计 管理会计 审计学',
      FINA: '公司金融 投资学 金融市场',
      MKTG: '市场营销 消费者行为',
      MGMT: '管理学原理 组织行为学 运营管理 创业基础',
    },
  },
  {
    unit: 'ART',
    subjects: {
      DESN: '设计史 平面构成 交互设计 产品设计',
      MUSC: '乐理与视唱 音乐欣赏',
      FILM: '影像语言 电影史',
    },
  },
  {
    unit: 'GE',
    subjects: {
      GEDU: '大学语文 科学史 艺术与审美 批判性思维 珂庐地方文化',
      LANG: '学术英语 日语入门 法语入门',
    },
  },
]
