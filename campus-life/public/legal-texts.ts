// stays Chinese: both languages stand side by side

/** Chinese title, English title, Chinese body, English body. The Chinese title names the section. */
export type LegalSection = readonly [zhTitle: string, enTitle: string, zhBody: string, enBody: string]

/** Heads both documents. */
export const LEGAL_INTRO = {
  zh: '请特别留意账号与审核、个人信息及对外提供、删除后果和责任限制这几部分；可选的权限和依法需要的单独同意，始终由你分别决定。',
  en: 'Please read with care what we say about accounts and moderation, personal data and sharing it with others, the consequences of deletion and the limits of responsibility. Optional permissions, and consents the law asks for separately, remain your own separate choices.',
}

/** Sections of either document that weigh most for the reader. */
export const IMPORTANT_LEGAL_TITLES: ReadonlySet<string> = new Set([
  '哪些必须提供，哪些由你决定',
  '谁帮我们处理信息，什么会对外提供',
  '保存多久，怎样删除',
  '你的选择和权利',
  '未成年人、权利请求和安全事件',
  '账号、身份和安全',
  '行为规则、审核和申诉',
  '个人信息、退出和注销',
  '服务的变化和责任的限度',
])
