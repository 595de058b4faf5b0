/** A field of work, with what its people ask, write and work on. Lists are parted by "|". */
export interface Field {
  /**
   * The main unit of everybody in this field, and always the first entry of profile.units, alone
   * or followed by the centre. The text goes to the person's page and to the search index just as
   * it stands, so two fields belong to one unit only if their strings are the same to the letter.
   * That is why the constants further down hold these names, and each field takes its unit from
   * them, apart from tongues and sport, which write out a unit that no other field shares.
   */
  unit: string
  /**
   * A second unit, for the few fields that have one: of the entries here lakes, learning, language
   * and chances. When it is set, createPeople lists it after the main unit for every person named
   * in its known list, and for about half of the invented ones. When it is absent, the test stops
   * before the dice are thrown. Giving a centre to a field that had none therefore takes one more
   * draw for each invented person in it, and what is drawn later for that person, such as
   * research, education and page sections, can come out differently.
   */
  centre?: string
  /** The house with its rooms. */
  house: string
  /** Whose courses they teach, by the letters of the course codes. */
  subject: string
  /** Chinese and English alternate. */
  topics: string
  /** Continues a sentence that begins with 关心. */
  asks: string
  /**
   * Titles in Chinese, parted by "|". writePage takes two or three different ones for a person,
   * never the same one twice, and builds each line as title, "。", journal, comma and year, so a
   * title brings neither its own full stop nor a year of publication. People whose title contains
   * 教授 or 研究员 always get such a section, others in about four cases of ten. Several people of one
   * field may show the same paper, each with a journal and year drawn separately. With fewer than
   * three titles the list would just be shorter, without an error.
   */
  papers: string
  /**
   * Titles in English, which are not translations kept in step with the Chinese list: the two
   * lists are drawn from separately and need not match in number or order. writePage asks for two,
   * and as each field here holds exactly two, a person with this section shows both and only their
   * order varies. A third title would make the choice a real one. The section appears for about
   * half of all people whatever their title, and its items are marked as "en", so a Chinese title
   * put here would carry the wrong language.
   */
  papersInEnglish: string
  /**
   * Project names, shown as they stand, at most two to a person. Only people whose title contains
   * 教授 or 研究员 can have them, and of those about six in ten. Some names end in a span of years, as
   * in 北岸芦苇带恢复，2024–2027. That span is part of the text and nothing reads it as a date, so it has
   * to be kept up by hand. The Chinese comma before it does no harm, because the list is split at
   * "|" alone, but a "|" inside a name would cut it into two projects.
   */
  projects: string
}

/**
 * Puts the three short values that every field needs in front, so that the table below reads as
 * unit, house and subject at a glance, with the long texts in an object after them. Omit keeps
 * those three out of that object, so they cannot be written twice, while a forgotten topics or
 * papers is a type error at the call. The house must end with its own separator, because
 * createPeople puts a room number from 200 to 429 straight behind it: "T3-" gives "T3-215", and
 * "临水楼 · " gives "临水楼 · 312".
 */
const field = (
  unit: string,
  house: string,
  subject: string,
  more: Omit<Field, 'unit' | 'house' | 'subject'>,
) => ({
  unit,
  house,
  subject,
  ...more,
})

/**
 * The names on the left and the strings on the right are matched by position alone: life is the
 * first string, info the second, and so on to art. All of them are plain strings, so swapping two
 * on one side only would raise no type error and would quietly move every person of those fields
 * to another unit. When a unit is added, its name and its string must go in at the same place in
 * both lists.
 */
const [life, info, built, human, trade, science, art] = [
  '生命与环境学院',
  '信息工程学院',
  '建筑与环境学院',
  '人文学院',
  '经济与管理学院',
  '理学院',
  '艺术与设计学院',
]

/**
 * The keys are used in two ways. The known list in people.ts names some of them, and as they are
 * plain strings there, a renamed key shows up only as a failure at run time. Invented people draw
 * from Object.keys, so each field is equally likely, and adding, removing or moving one changes
 * who lands where. Each subject needs a list in the courses table of people.ts. In topics the
 * Chinese word stands before its English one, and the first names the degree, as in 湖泊生态硕士. The
 * questions in asks carry no full stop, since readers add it.
 */
export const fields: Record<string, Field> = {
  lakes: field(life, '临水楼 · ', 'ENVS', {
    centre: '湖泊研究中心',
    topics:
      '湖泊生态|lake ecology|沉积物与营养盐|sediments and nutrients|水质遥感|remote sensing of water|沉水植物恢复|recovery of water plants|藻华预警|early warning of algal blooms|浮游动物|zooplankton',
    asks: '一片浅水湖怎样在一年里变清、变绿，又怎样慢慢恢复|湖底的泥记得多少年前的雨|水草回来以后，哪些鱼也会跟着回来',
    papers:
      '浅水湖泊春季藻华的早期信号：十二年逐日观测|从岸边照片估算透明度的一种简便方法|澜湖沉积物中磷的季节释放|水草移栽后第三个夏天的底栖动物',
    papersInEnglish:
      'What a shallow lake remembers of a dry spring|Estimating water clarity from pictures taken on the shore',
    projects: '北岸芦苇带恢复，2024–2027|校园湖泊长期观测站',
  }),
  water: field(life, 'T3-', 'ENVS', {
    topics:
      '水环境化学|aquatic chemistry|微污染物|micropollutants|人工湿地|constructed wetlands|饮用水安全|drinking water safety|溶解有机质|dissolved organic matter|雨水花园|rain gardens',
    asks: '雨水从屋顶走到湖里的路上带走了什么|怎样用最少的药剂把水变干净|看不见的污染物在冬天去了哪里',
    papers:
      '降雨初期径流中溶解性有机质的变化|小型人工湿地冬季脱氮的五年记录|宿舍区雨水花园对磷的截留|一种便携式硝酸盐测定方法的校准',
    papersInEnglish:
      'Five winters of nitrogen removal in a small wetland|First flush: what roofs give to streams',
    projects: '校园雨水的第一公里|湿地越冬运行研究，2025–2028',
  }),
  wildlife: field(life, 'T3-', 'BIOL', {
    topics:
      '鸟类生态|bird ecology|城市生物多样性|urban biodiversity|动物行为|animal behaviour|迁徙与气候|migration and climate|声音监测|acoustic monitoring|公众科学|citizen science',
    asks: '候鸟怎样决定在哪片芦苇里过夜|城市的灯光让清晨的鸟鸣提前了多少|校园里的猫和鸟能不能相安无事',
    papers: '灯光对湖岸鸟类晨鸣时间的影响|一座校园十年的鸟类名录|用录音估算夜鹭的数量|学生观鸟记录的可靠性',
    papersInEnglish: 'Ten years of birds on one campus|Street lamps and the dawn chorus',
    projects: '星汀湖候鸟停歇地调查|听见校园：声音监测网络',
  }),
  genes: field(life, 'T2-', 'BIOL', {
    topics:
      '植物遗传|plant genetics|水稻抗逆|stress tolerance in rice|基因组学|genomics|种子休眠|seed dormancy|微生物群落|microbial communities|分子生物学|molecular biology',
    asks: '种子怎样知道冬天已经过去|根与土里的微生物怎样互相帮忙|一株水稻怎样记住一次干旱',
    papers:
      '低温解除种子休眠的两条途径|稻田根际微生物在淹水后的重建|地方稻种耐盐性状的定位|一种适合本科实验的基因分型流程',
    papersInEnglish: 'How seeds count cold days|Roots, floods and the microbes that return',
    projects: '珂庐地方稻种资源库|植物越冬记忆研究',
  }),
  food: field(life, 'T2-', 'FOOD', {
    topics:
      '食品化学|food chemistry|发酵|fermentation|营养与睡眠|nutrition and sleep|食堂减盐|less salt in canteens|食品安全|food safety|茶多酚|tea polyphenols',
    asks: '少放三成盐，一碗汤怎样仍然好喝|发酵的香气从哪一天开始|夜宵和第二天的早课有什么关系',
    papers:
      '高校食堂汤品减盐的接受度实验|本地米酒发酵中的香气变化|大学生夜间进食与睡眠质量|绿茶冷泡过程中的溶出规律',
    papersInEnglish: 'Less salt, same soup: a canteen experiment|The day a rice wine begins to smell',
    projects: '健康食堂行动，2025–2027|传统发酵食品的微生物图谱',
  }),
  learning: field(info, 'T7-', 'COMP', {
    centre: '数据科学中心',
    topics:
      '机器学习|machine learning|计算机视觉|computer vision|小样本学习|few-shot learning|可解释人工智能|explainable artificial intelligence|医学影像分析|medical image analysis|深度学习优化|optimisation in deep learning',
    asks: '机器说“不知道”的时候，我们能不能相信它|只有十张照片时，模型还能学到什么|模型的错误是否也公平',
    papers:
      '会说“不知道”的分类器：拒识方法的比较|用十张照片识别一种水鸟|肺部影像标注中的分歧与一致|训练曲线的早期形状能告诉我们什么',
    papersInEnglish:
      'Classifiers that know when to stay silent|Ten pictures are enough: few-shot recognition of water birds',
    projects: '可信医学影像分析，2024–2027|校园鸟类识别开放数据集',
  }),
  language: field(info, 'T7-', 'DATA', {
    centre: '数据科学中心',
    topics:
      '自然语言处理|natural language processing|方言语音识别|speech recognition for dialects|神经网络|neural networks|机器翻译|machine translation|问答系统|question answering|文本可读性|readability',
    asks: '祖母说的话，机器什么时候才听得懂|一句话怎样说，外国人和孩子都能明白|答案从哪里来，怎样让读者一眼看到',
    papers:
      '低资源方言语音识别的数据采集方法|办事指南的可读性与自动改写|带出处的问答：读者更相信什么|课堂字幕的延迟与理解',
    papersInEnglish: 'Listening to grandmothers: speech data for small dialects|Answers with a source',
    projects: '珂庐方言声音档案|校园问答的来源标注',
  }),
  systems: field(info, 'T1-', 'COMP', {
    topics:
      '操作系统|operating systems|计算机网络|computer networks|边缘计算|edge computing|信息安全|information security|软件测试|software testing|低功耗计算|low-power computing',
    asks: '一台旧手机还能再用几年|网络断开时，哪些事情仍然应该能做|一次安全更新怎样不打扰任何人',
    papers:
      '旧手机作为传感节点的三年运行|离线优先的校园应用设计|更新失败的分类与自动回退|宿舍无线网络的晚高峰',
    papersInEnglish: 'Three years with a cupboard of old phones|When updates fail quietly',
    projects: '旧设备再利用计算平台|离线可用的公共服务软件',
  }),
  people: field(info, 'T1-', 'COMP', {
    topics:
      '人机交互|human-computer interaction|无障碍设计|accessible design|可视化|visualisation|老年人与计算技术|computing for older people|触觉反馈|haptics|儿童编程|programming for children',
    asks: '闭上眼睛，还能不能用好一个页面|图表里少画一条线，读者会不会更明白|第一次用手机的人在哪一步停下来',
    papers: '读屏用户怎样浏览长列表|给祖父母的十二节手机课|地图上的文字应当多大|触觉提示在跑步中的作用',
    papersInEnglish: 'Long lists, read aloud|Twelve phone lessons for grandparents',
    projects: '无障碍校园地图|长者数字课堂',
  }),
  circuits: field(info, 'T2-', 'ELEC', {
    topics:
      '传感器|sensors|嵌入式系统|embedded systems|信号处理|signal processing|无线通信|wireless communication|可穿戴设备|wearables|机器人工程|robotics engineering',
    asks: '一粒纽扣电池怎样在湖里工作一年|噪声里是否藏着有用的东西|机器人怎样走过一片落叶',
    papers:
      '水下传感节点的一年期供电方案|低成本溶解氧探头的漂移校正|落叶路面上的四足步态|运动手环心率误差的来源',
    papersInEnglish: 'One year on a coin cell, under water|Walking robots and fallen leaves',
    projects: '湖心浮标第二代|校园巡检机器人',
  }),
  houses: field(built, 'T5-', 'ARCH', {
    topics:
      '建筑设计|architectural design|旧建筑更新|renewal of old buildings|公共空间|public space|木构营造|timber construction|自然采光|daylight|社区营造与文化|community building and culture',
    asks: '一扇窗开在哪里，人们会愿意坐下来|老房子怎样继续被使用，而不是被参观|走廊能不能不只是路过的地方',
    papers: '芦岸村旧粮仓改造记|图书馆窗边座位的一天|可拆卸木结构节点的试验|雨天的廊：公共空间观察',
    papersInEnglish: 'A day in the life of a window seat|Old granaries, new rooms',
    projects: '芦岸村公共客厅|校园旧楼采光改造',
  }),
  climate: field(built, 'T5-', 'LAND', {
    topics:
      '风景园林|landscape architecture|城市热环境|urban heat|树荫与步行环境|shade and walking|乡土植物|native plants|滨水空间|waterfronts|声景|soundscapes',
    asks: '一条路种什么树，夏天才有人愿意走|风从湖上来，在哪栋楼前停下|草地少剪几次会发生什么',
    papers: '树荫连续性与夏季步行选择|少剪草坪的两年观察|湖岸台阶的使用与水位|校园声景地图的绘制方法',
    papersInEnglish: 'Walking in the shade: route choice in July|Two years of mowing less',
    projects: '凉爽步道计划，2025–2028|湖岸乡土植物带',
  }),
  structures: field(built, 'T6-', 'CIVL', {
    topics:
      '结构工程|structural engineering|桥梁监测|bridge monitoring|再生混凝土|recycled concrete|岩土工程|geotechnical engineering|水力学计算|hydraulic computation|工程测量|surveying',
    asks: '一座小桥怎样告诉我们它累了|拆下来的混凝土还能不能再站起来|湖边的软土要等多久才肯承重',
    papers:
      '栈桥振动的四季变化|再生骨料混凝土梁的长期挠度|软土地基上低层建筑的沉降记录|学生测量实习误差的统计',
    papersInEnglish: 'How a footbridge feels the seasons|Concrete that stands up twice',
    projects: '校园桥梁健康监测|拆除材料的第二次使用',
  }),
  letters: field(human, '明理楼 · ', 'CHIN', {
    topics:
      '中国现代文学|modern Chinese literature|地方文学|regional literature|写作教学|teaching writing|民间故事与文化|folk tales and culture|诗歌翻译|translating poetry|古籍整理|editing old books',
    asks: '一座小城怎样被写进小说，又怎样被小说改变|学生写下的第一句话为什么常常最难删|同一首诗在两种语言里各自丢了什么',
    papers: '湖区小说中的雨|学生第一稿的开头：三百篇习作的阅读|渡口故事的七种讲法|译诗中的停顿',
    papersInEnglish: 'Seven ways to tell one ferry story|Rain in the novels of the lake country',
    projects: '湖区口述故事集|写作中心一对一辅导研究',
  }),
  past: field(human, '明理楼 · ', 'HIST', {
    topics:
      '环境史|environmental history|地方史|local history|口述历史|oral history|近代教育历史|history of modern education|古代水利与社会|ancient water works and society|档案数字化|digitising archives',
    asks: '一条河改道以后，两岸的人怎样继续做邻居|没有写进县志的人留下了什么|旧账本里的天气准不准',
    papers: '从渔税账本看百年水位|一所乡村小学的点名册|改道：河岸两村的三代记忆|口述访谈中的沉默',
    papersInEnglish: 'Water levels in a fish tax ledger|What people leave out when they remember',
    projects: '湖区口述史，2023–2027|老照片里的校园',
  }),
  thought: field(human, '明理楼 · ', 'PHIL', {
    topics:
      '伦理学|ethics|科技与社会|technology and society|中国哲学与文化|Chinese philosophy and culture|逻辑学|logic|友谊的哲学|philosophy of friendship|环境伦理|environmental ethics',
    asks: '我们欠未来的人什么，又怎样归还|朋友之间能不能没有理由|把决定交给机器时，责任留在哪里',
    papers: '承诺给尚未出生的人|论“顺便”：日常善意的结构|推荐算法与自主选择|惠子的问题与鱼的快乐',
    papersInEnglish: 'Promises to the unborn|In passing: on small kindnesses',
    projects: '公共讨论课：难题与咖啡|技术伦理案例库',
  }),
  media: field(human, 'T4-', 'JOUR', {
    topics:
      '新闻传播|journalism and communication|纪录片|documentary film|社交媒体研究|social media|科学传播|science communication|地方媒体|local media|媒体素养|media literacy',
    asks: '一条消息怎样在宿舍楼里走完一圈|镜头离人多远，故事才不会变样|人们为什么愿意相信一张图',
    papers:
      '谣言在学生群组中的六小时|县级报纸的最后一版|展板前的停留：科学传播的现场观察|纪录片拍摄中的告知与同意',
    papersInEnglish: 'Six hours of a rumour|The last page of a county newspaper',
    projects: '校园记录影像计划|中学生媒体素养课',
  }),
  society: field(human, 'T4-', 'SOCI', {
    topics:
      '城市社会学|urban sociology|青年与社会|young people and society|家庭与照料|family and care|乡村社会|rural society|田野调查方法|fieldwork methods|食物人类学与文化|anthropology of food and culture',
    asks: '离家上学的人第一次生病时打给谁|一个市场关门以后，熟人们在哪里见面|外卖骑手怎样记住一座城',
    papers: '第一次生病：新生的求助对象|菜场搬迁后的熟人网络|骑手的地图|留守小店的一天',
    papersInEnglish: 'Whom first-years call when they fall ill|The map in a rider’s head',
    projects: '芦岸村驻村调查|青年居住与邻里关系',
  }),
  mind: field(human, 'T4-', 'PSYC', {
    topics:
      '发展心理学|developmental psychology|睡眠与情绪|sleep and mood|学习心理|psychology of learning|孤独感研究|loneliness|注意力|attention|运动与心理健康|exercise and mental health',
    asks: '为什么考试前夜的宿舍格外整洁|跑完三公里以后，烦恼小了多少|一个人吃饭和孤独是不是同一回事',
    papers:
      '独自用餐与孤独感的日记研究|复习间隔与期末成绩|晨跑对情绪的短时影响|手机放在哪里：自习室的注意实验',
    papersInEnglish: 'Eating alone is not being lonely|Where the phone lies: attention in reading rooms',
    projects: '新生适应追踪，2024–2028|睡好一学期',
  }),
  tongues: field('语言中心', 'T8-', 'LANG', {
    topics:
      '学术英语写作|academic writing in English|语言教学|language teaching|演讲训练|public speaking|跨文化沟通|communication across cultures|口语焦虑|fear of speaking|第二语言习得|second language acquisition',
    asks: '害怕开口的人需要怎样的第一分钟|一个学期能不能改掉一个老错误|幽默为什么最难翻译',
    papers: '演讲课的第一分钟|同伴修改对学术写作的作用|口音与自信：学生访谈|笑话作为语言教材',
    papersInEnglish: 'The first minute of a speech class|Jokes as teaching material',
    projects: '演讲角：每周四中午|学术写作工作坊',
  }),
  markets: field(trade, 'T29-', 'ECON', {
    topics:
      '环境经济|environmental economics|劳动经济|labour economics|行为经济|behavioural economics|乡村金融|rural finance|公共政策评估|policy evaluation|教育经济|economics of education',
    asks: '清水值多少钱，又该由谁来付|一次涨价怎样改变食堂里的队伍|小城里的第一份工作能走多远',
    papers: '上游与下游：一份水费协议的十年|食堂定价与排队时间|毕业后第一份工作的地理|小额信贷与农户的冬天',
    papersInEnglish: 'Upstream, downstream: ten years of a water contract|Prices and queues in a canteen',
    projects: '流域生态补偿评估|毕业生就业追踪',
  }),
  firms: field(trade, 'T29-', 'MGMT', {
    topics:
      '组织行为与管理|organisational behaviour and management|家族企业|family firms|服务运营管理|service operations management|创业研究|business start-ups|非营利组织管理|management of charities|远程办公|remote work',
    asks: '一家小店怎样传给不想接手的孩子|会议短一半，决定会不会变差|志愿者为什么留下来',
    papers: '二代接班：四十家小店的访谈|短会实验|社团换届中的知识传递|图书馆排队与服务设计',
    papersInEnglish: 'Shops without heirs|Half the meeting, the same decision',
    projects: '湖区小店口碑与传承|学生社团管理案例',
  }),
  money: field(trade, 'T29-', 'FINA', {
    topics:
      '公司金融|corporate finance|绿色金融|green finance|会计信息质量|quality of accounting information|家庭理财|household finance|风险管理|risk management|审计方法|auditing',
    asks: '年报里最难读的一页通常藏着什么|年轻人第一次存钱是为了什么|一笔绿色贷款到底种了多少树',
    papers: '年报附注的可读性与股价|大学生的第一笔存款|绿色债券资金去向的核查|小企业的现金与天气',
    papersInEnglish: 'The hardest page of an annual report|Following a green bond to its trees',
    projects: '绿色债券追踪数据库|青年理财素养调查',
  }),
  buyers: field(trade, 'T29-', 'MKTG', {
    topics:
      '消费者行为与营销|consumer behaviour and marketing|品牌与地方文化|brands and local culture|服务体验|service experience|可持续消费|sustainable consumption|口碑传播|word of mouth|旅游营销|tourism marketing',
    asks: '人们为什么会把一家店告诉朋友，又为什么不说|旧衣服怎样才能再被喜欢一次|包装上的一句真话值多少',
    papers: '推荐一家小店之前：口碑的犹豫|旧物市集里的价格与故事|景区之外：游客的第二天|包装用语与信任',
    papersInEnglish: 'Why we keep a good café to ourselves|The second day of a holiday',
    projects: '湖区手作品牌计划|二手校园市集研究',
  }),
  numbers: field(science, 'T6-', 'MATH', {
    topics:
      '代数几何|algebraic geometry|数论|number theory|微分方程|differential equations|计算数学|computational mathematics|图论|graph theory|数学教育|teaching mathematics',
    asks: '一个简单的方程为什么有这么难的解|怎样让学生爱上第二遍证明|网络断掉几条边以后还连着吗',
    papers:
      '一类三次曲面上的有理点|带时滞的扩散方程与图案形成|随机图的割边与连通|第二遍证明：线性代数课堂记录',
    papersInEnglish: 'Rational points on a family of cubic surfaces|Cut edges in random graphs',
    projects: '数学下午茶讨论班|非线性扩散问题研究',
  }),
  chances: field(science, 'T6-', 'STAT', {
    centre: '数据科学中心',
    topics:
      '贝叶斯统计|Bayesian statistics|时间序列|time series|抽样调查|survey sampling|因果推断|causal inference|缺失数据|missing data|环境统计|environmental statistics',
    asks: '没有回答的人怎样改变了答案|一次巧合要多巧才值得注意|明天的水位有多大把握',
    papers: '问卷沉默者的估计|水位预报的不确定区间|缺测日的处理对趋势的影响|巧合的统计：生日之外',
    papersInEnglish: 'Those who did not answer|How sure are we of tomorrow’s water level?',
    projects: '学生生活调查的加权方法|水文缺测数据重建',
  }),
  matter: field(science, 'T3-', 'PHYS', {
    topics:
      '凝聚态物理|condensed matter physics|光学测量|optical measurement|软物质物理|physics of soft matter|量子信息|quantum information|物理教育|teaching physics|天文观测|astronomy',
    asks: '水面的波纹能不能用来算题|沙堆在倒下之前知道什么|在有灯的城市里还能看见多少颗星',
    papers: '浅水波实验的桌面装置|颗粒堆积失稳前的微小位移|校园夜空亮度三年记录|偏振光下的冰',
    papersInEnglish: 'What a heap of sand knows before it falls|Three years of night sky over a campus',
    projects: '校园暗夜监测|桌面物理实验开放图纸',
  }),
  bonds: field(science, 'T3-', 'CHEM', {
    topics:
      '材料化学|materials chemistry|电池材料|battery materials|催化|catalysis|分析化学|analytical chemistry|天然染料|natural dyes|可降解塑料|degradable plastics',
    asks: '电池老去的时候里面发生了什么|用湖边的植物能染出多少种蓝|一只餐盒多久才肯消失',
    papers: '锂电池低温衰减的原位观察|蓼蓝染色的酸度窗口|可降解餐盒在校园堆肥中的变化|一种少用溶剂的合成路线',
    papersInEnglish: 'Blue from the shore: indigo and acidity|What remains of a lunch box',
    projects: '校园堆肥与可降解材料|低温电池研究，2025–2028',
  }),
  forms: field(art, 'T5-', 'DESN', {
    topics:
      '信息设计|information design|交互设计|interaction design|可持续产品设计|sustainable product design|字体设计与文化|type design and culture|展览设计|exhibition design|手工艺研究|crafts',
    asks: '路牌少写两个字，人会不会走错|一把椅子能不能修三次|机器画得很像时，手还剩下什么',
    papers: '校园路牌的用字与迷路|可维修的椅子：五种连接|湖区竹编的尺寸口诀|小展览的动线',
    papersInEnglish: 'Fewer words on a signpost|A chair that can be mended three times',
    projects: '校园标识更新|湖区手工艺图谱',
  }),
  sounds: field(art, 'T5-', 'MUSC', {
    topics:
      '古琴音乐与文化|guqin music and culture|声音艺术|sound art|音乐心理|psychology of music|合唱教学|choir teaching|地方戏曲历史|history of local opera|电影音乐|film music',
    asks: '一首曲子在湖边和在厅里为什么不是同一首|不会识谱的人怎样唱到一起|钟声在几公里外还算不算钟声',
    papers: '湖面传声与古琴演奏|零基础合唱的十二周|钟楼报时的可听范围|失传唱腔的三份录音',
    papersInEnglish: 'Playing across water|Twelve weeks to a first chord',
    projects: '湖畔古琴夜|地方唱腔录音整理',
  }),
  films: field(art, 'T4-', 'FILM', {
    topics:
      '影像创作与传播|film making and communication|动画|animation|摄影史|history of photography|声音设计|sound design|影像档案|film archives|虚拟制作|virtual production',
    asks: '一个长镜头要多长，观众才会开始看别处|逐格动画里的呼吸是怎样画出来的|没有人要的家庭录像该放在哪里',
    papers: '长镜头与视线：一次放映实验|家庭录像的捐赠与归还|纸偶动画中的重量|露天放映的声音',
    papersInEnglish: 'When viewers look away|Home videos nobody wants',
    projects: '校园短片工坊|湖区家庭影像库',
  }),
  sport: field('体育部', '体育馆 · ', 'PHED', {
    topics:
      '跑步训练|running|运动损伤预防|preventing injuries|体育与社会|sport and society|水上运动|water sports|传统养生运动与文化|traditional exercise and culture|体能测试|fitness tests',
    asks: '不喜欢运动的人怎样跑完第一公里|跑鞋该在什么时候退休|一学期以后，还有多少人继续跑',
    papers: '初跑者的第一公里|校园跑步损伤的季节分布|八段锦课后的睡眠变化|雨天体育课的替代方案',
    papersInEnglish: 'The first kilometre|Who keeps running after the course',
    projects: '绕湖晨跑小组|体测数据与训练建议',
  }),
}
