/**
 * Gives the English wording for titles, by their exact Chinese text.
 */
export default {
  概览: 'Overview',
  体育课程: 'PE courses',
  审核与运营: 'Review and operations',
  消息通知: 'Notifications',
  首次改密: 'First password',
  修正课程: 'Correct a lesson',
}
