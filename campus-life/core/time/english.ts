/**
 * English wording for the Chinese texts of the agenda, the timetable and its recognition, with the
 * Chinese text itself as the key. A key has to match the text in the code to the letter,
 * punctuation and spaces included, so changing an error in the lesson parser means changing its
 * key here. Numbered gaps stand for the inserted values in their order: week 3 of a lesson without
 * weeks of its own fills "第{0}周 · {1}" and reads "Week 3 · School calendar". Both gaps must be
 * kept in the English text.
 */
export default {
  个人日程: 'Personal schedule',
  我主办的活动: 'My activity',
  已标记参与: 'Taking part',
  我的搭子: 'My team',
  时间待商定: 'Time to be agreed',
  'Coffee Chat · 改期待确认': 'Coffee Chat · New time to be confirmed',
  '校友 Coffee Chat': 'Alumni Coffee Chat',
  '与{0}的 Coffee Chat': 'Coffee Chat with {0}',
  '正在同步学校安排…': 'Syncing your school schedule…',
  'DDL尚未完整核对，当前显示已同步的记录。':
    'Deadlines are not fully checked yet. Showing what has been synced.',
  '学校课表连接已失效，请使用学校账号重新登录。':
    'The connection to your school timetable has expired. Please sign in again with your school account.',
  '学校课表需要额外验证，已有安排会继续显示。':
    'Your school timetable needs another verification. Existing classes stay visible.',
  '学校返回的课表信息不完整，已有安排会继续显示。':
    'The school returned an incomplete timetable. Existing classes stay visible.',
  '学校课表暂时无法更新，已有安排会继续显示。':
    'Your school timetable cannot be updated right now. Existing classes stay visible.',
  '学校安排同步未完成，请稍后重试。': 'The school schedule was not fully synced. Please try again later.',

  周一: 'Mon',
  周二: 'Tue',
  周三: 'Wed',
  周四: 'Thu',
  周五: 'Fri',
  周六: 'Sat',
  周日: 'Sun',
  '第{0}周 · {1}': 'Week {0} · {1}',
  按学校校历: 'School calendar',
  单周: 'odd weeks',
  双周: 'even weeks',
  '1–16 周': 'weeks 1–16',
  我的课程: 'My courses',
  '我的课程 · 补课': 'My courses · Make-up class',
  教室待确认: 'Room to be confirmed',
  '未识别到有效课程，请换一张清晰、完整的课表照片重试。':
    'No courses were recognized. Please try again with a clear photo of the whole timetable.',
  '识别结果格式异常，请重试。': 'The result could not be read. Please try again.',
  '部分课程缺少名称或星期，请重新识别，原课表已保留。':
    'Some courses lack a name or weekday. Please try again; your timetable was kept.',
  '识别出的课程时间无效，请重新识别，原课表已保留。':
    'Some recognized times are not valid. Please try again; your timetable was kept.',
  '请上传 JPG、PNG 或 WebP 格式的课表照片。': 'Upload a JPG, PNG or WebP photo of your timetable.',
  '图片不能为空，大小不能超过 10 MB。': 'The image must not be empty or larger than 10 MB.',
  '课表识别服务尚未接入，当前照片未上传。可先查看示例课表。':
    'Timetable recognition is not connected yet, so the photo was not uploaded. You can look at a sample timetable.',
  '识别接口配置无效。': 'The recognition service is not set up correctly.',
  '图片过大，请缩小后重新上传。': 'The image is too large. Make it smaller and upload it again.',
  '登录状态已失效，请重新登录后识别。': 'Your session has expired. Sign in again to recognize the photo.',
  '未能完整识别课程与星期，请上传清晰、完整的周课表或 Sections 明细，原课表已保留。':
    'Courses and weekdays could not be fully recognized. Upload a clear, complete weekly timetable or section list; your timetable was kept.',
  '课表识别次数较多，请稍后再试，原课表已保留。':
    'Too many recognitions. Please try again later; your timetable was kept.',
  '课表识别服务暂时不可用，请稍后重试。':
    'Timetable recognition is unavailable right now. Please try again later.',
  '课表识别接口尚未正确接入。': 'Timetable recognition is not connected correctly.',
  已取消: 'Cancelled',
}
