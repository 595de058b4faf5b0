// stays Chinese: names that nobody may take
const reserved = ['同学', '学生', '用户', '管理员', '系统', '官方', '澜汀舍', 'quelmaris', 'admin']

const tidy = (text: string) => text.normalize('NFKC').trim().replace(/\s+/gu, ' ')

/** A name that people can be told apart by, or undefined. */
export function validateDisplayName(value: unknown) {
  if (typeof value !== 'string' || /[\p{Cc}\p{Cf}]/u.test(value)) return
  const name = tidy(value)
  const canonical = tidy(name).toLocaleLowerCase('en-US').replace(/\s/gu, '')
  if (!name || name.length > 40 || !/\p{L}/u.test(name) || reserved.includes(canonical)) return
  return { name, canonical }
}
