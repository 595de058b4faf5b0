// stays Chinese: lessons as a school names them
import { parseRecognizedLessons } from './lesson'

/**
 * Passing undefined for weeks takes the default and still lets a teacher follow it. The suffix
 * marks each name as an example.
 */
const sample = (
  name: string,
  weekday: number,
  startTime: string,
  endTime: string,
  location: string,
  weeks = '1–16 周',
  teacher = '',
) => ({ name: `${name}（示例）`, weekday, startTime, endTime, location, weeks, teacher, needsReview: false })

/**
 * Parsed on import, so a row the parser refuses would throw there. Ids follow the position, from
 * lesson-0 to lesson-6; tests rely on them.
 */
export const SAMPLE_LESSONS = parseRecognizedLessons({
  lessons: [
    sample('数据结构', 1, '09:00', '10:50', 'T2-202', undefined, '沈老师'),
    sample('大学英语', 1, '14:00', '15:50', 'T4-105', undefined, '温老师'),
    sample('微积分', 2, '10:00', '11:50', 'T3-301'),
    sample('学术写作', 3, '14:00', '15:50', 'T4-201', '单周'),
    sample('课程项目', 4, '09:00', '10:50', '资源中心'),
    sample('体育', 5, '16:00', '17:50', '体育馆'),
    sample('摄影实践', 6, '10:00', '11:50', '校园集合点', '第 6 周'),
  ],
})
