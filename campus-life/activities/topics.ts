/** What an activity may be about; a text can belong to several. */
const ACTIVITY_TOPIC_CLASSES: [label: string, words: RegExp][] = [
  ['运动', /运动|体育|篮球|足球|羽毛球|网球|跑步|游泳|sport|basketball|football|running|badminton/i],
  ['科技', /科技|计算机|编程|人工智能|机器人|算法|computer|coding|programming|robot|\bai\b|technology/i],
  ['艺术', /艺术|摄影|绘画|设计|展览|photo|design|exhibition|\bart\b/i],
  ['音乐', /音乐|乐队|演唱|合唱|舞蹈|music|concert|dance|band/i],
  ['学术', /学术|讲座|研究|科研|论文|lecture|seminar|research|academic/i],
  ['职业', /职业|就业|实习|招聘|面试|career|internship|recruit|interview/i],
  ['升学', /升学|留学|研究生|考研|雅思|托福|postgraduate|ielts|toefl/i],
  ['志愿', /志愿|公益|义工|volunteer|charity/i],
  ['生活', /美食|烹饪|旅行|旅游|咖啡|food|cooking|travel|coffee/i],
  ['商业', /商业|金融|创业|经济|business|finance|startup|econom/i],
  ['语言', /语言|英语|日语|法语|翻译|language|english|japanese|translation/i],
]

/**
 * NFKC turns full-width letters into ordinary ones, so 'ＡＩ' is found as 'ai'. Labels come in table
 * order, without repeats, and the list is empty when nothing matches. The expressions have no g
 * flag, so test carries no position over from one text to the next.
 */
export function activityTopics(text: string) {
  const plain = text.normalize('NFKC')
  return ACTIVITY_TOPIC_CLASSES.filter(([, words]) => words.test(plain)).map(([label]) => label)
}
