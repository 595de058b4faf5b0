import { getLanguage, type Language, tx } from '../i18n'

const files: Record<Language, string> = { zh: 'privacy_policy_zh_cn.md', en: 'privacy_policy_en.md' }
const texts: Partial<Record<Language, string>> = {}
const loading = new Set<Language>()

/** The policy in the reader's language: nothing while it loads, empty when that failed. */
export const policyText = () => (loading.has(getLanguage()) ? undefined : texts[getLanguage()])

/** Loads what is missing; `arrived` hears of every text, also of one that failed. */
export function loadPolicyTexts(arrived: () => void) {
  for (const language of Object.keys(files) as Language[]) {
    if (texts[language] || loading.has(language)) continue
    loading.add(language)
    fetch(`./assets/${files[language]}`)
      .then((answer) => (answer.ok ? answer.text() : ''))
      .catch(() => '')
      .then((text) => {
        texts[language] = text
        loading.delete(language)
        arrived()
      })
  }
}

interface PolicySection {
  title: string
  paragraphs: string[]
}

/** The first section carries the document's own title; headings without a word below them are left out. */
export function parsePolicy(markdown: string | null | undefined): PolicySection[] {
  const sections: PolicySection[] = []
  let open: PolicySection = {
    title: tx('KOLU Sports 用户隐私政策', 'KOLU Sports Privacy Policy'),
    paragraphs: [],
  }
  const close = () => {
    if (sections.length === 0 || open.paragraphs.length > 0) sections.push(open)
  }

  for (const line of (markdown ?? '').split('\n').map((text) => text.trim())) {
    if (!line) continue
    const [, mark = '', text = ''] = /^(#{1,3}) (.*)$/.exec(line) ?? []
    if (mark === '##') {
      close()
      open = { title: text.trim(), paragraphs: [] }
    } else if (mark === '#' && sections.length === 0 && open.paragraphs.length === 0) {
      open.title = text.trim()
    } else open.paragraphs.push(mark === '###' ? text.trim() : line)
  }
  close()
  return sections
}

/** A clause such as `2.1 Camera`. */
export const isNumberedHeading = (paragraph: string) => /^\d{1,2}\.\d{1,2}\s+\S/.test(paragraph)
