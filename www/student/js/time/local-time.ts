/** An instant as the student's own clock shows it, or null without one. */
export function formatLocalRecoveryTime(value: string | null | undefined, locale = 'zh') {
  const time = new Date(value || Number.NaN)
  if (Number.isNaN(time.getTime())) return null
  if (locale.startsWith('en')) {
    return time.toLocaleString('en-US', {
      month: 'short',
      day: 'numeric',
      year: 'numeric',
      hour: '2-digit',
      minute: '2-digit',
    })
  }
  const minute = String(time.getMinutes()).padStart(2, '0')
  return `${time.getFullYear()}年${time.getMonth() + 1}月${time.getDate()}日${time.getHours()}点${minute}分`
}
