/** Every subject keeps the English of its own texts in an `english.ts`; here they become one table. */
const subjects = import.meta.glob<Record<string, string>>(['../../**/english.ts'], {
  eager: true,
  import: 'default',
})

const uiEnglish: Record<string, string> = Object.assign({}, ...Object.values(subjects))

export default uiEnglish
