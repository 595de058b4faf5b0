/*
 * Describes help articles and support tickets as they pass between client and server. Staff write
 * a HelpArticle, and readers get a HelpGuide, which adds an id and drops keywords and status. A
 * ticket starts from the three fields of 'console.support.create' and is read back page by page as
 * a SupportTicket with its status and replies. Apart from the two category lists these are types
 * alone, so nothing here checks data at runtime.
 */
import type { WorkspaceEntity } from './workspace'

/**
 * `as const` keeps the labels as literal types, from which HelpArticle takes its category. The
 * Chinese label is itself the value, so rewording one here no longer matches articles that carry
 * the old text.
 */
export const HELP_CATEGORIES = [
  '账号与登录',
  '课表与学习',
  '活动与社团',
  '社区与消息',
  '隐私与安全',
  '其他',
] as const

/** An article as staff write it. */
export type HelpArticle = {
  title: string
  body: string
  titleEn: string
  bodyEn: string
  keywords: string
  category: (typeof HELP_CATEGORIES)[number]
  status: 'draft' | 'published' | 'archived'
}

/** The same as its readers get it. */
export type HelpGuide = { id: string } & Pick<
  HelpArticle,
  'title' | 'titleEn' | 'body' | 'bodyEn' | 'category'
>

/**
 * A list of its own beside HELP_CATEGORIES: '其他' is in both, but '账号问题' is valid for a ticket only
 * and '账号与登录' for an article only.
 */
export const SUPPORT_CATEGORIES = ['功能问题', '内容举报', '账号问题', '使用建议', '其他'] as const
export type SupportCategory = (typeof SUPPORT_CATEGORIES)[number]

export type StoredTicket = {
  title: string
  body: string
  category: SupportCategory
  status: 'pending' | 'processing' | 'resolved'
  /** Oldest first. */
  replies: { id: string; at: string; body: string }[]
}

/**
 * The id and the creation time are added around the stored fields, so code that holds a bare
 * StoredTicket has neither.
 */
export type SupportTicket = { id: string; createdAt: string } & StoredTicket

/**
 * Tells only whether another page follows, not how many items there are, so a reader of these
 * lists can't show a total or a last page number.
 */
interface Page<Item> {
  items: Item[]
  hasMore: boolean
}

export interface HelpCommands {
  'console.support.create': {
    /**
     * Status and replies are left out, so a sender can't set them through this type.
     */
    input: Pick<StoredTicket, 'title' | 'body' | 'category'>
    /**
     * This answer wraps the ticket in a WorkspaceEntity, while 'GET /api/support' gives flat
     * SupportTicket items; the two aren't interchangeable.
     */
    answer: WorkspaceEntity<StoredTicket>
  }
}

export interface HelpRoutes {
  'GET /api/help': { query: { q: string; page: number }; answer: Page<HelpGuide> }
  'GET /api/support': { query: { page: number }; answer: Page<SupportTicket> }
}
