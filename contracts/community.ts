import type { StateCommands } from './calls'

export const COMMUNITY_BOARDS = ['校园', '学习', '生活', '活动', '互助', '校友升学', '校友就业'] as const

/** A note stands on one board; only the feed's filter takes "全部". */
export type CommunityBoard = '全部' | (typeof COMMUNITY_BOARDS)[number]

export interface CommunityComment {
  id: string
  /** The top comment of the thread, for replies. */
  parentId?: string
  ownerId: string
  author: string
  authorAvatar?: string
  body: string
  status: 'visible' | 'pending'
  /** Who is answered. */
  replyToAuthor?: string
  liked?: boolean
  likes?: number
  date: string
}

export interface CommunityPost {
  id: string
  /** Counts the changes of its words and pictures alone. */
  version: number
  ownerId?: string
  author: string
  authorAvatar?: string
  title: string
  body: string
  board: CommunityBoard
  images?: string[]
  videoId?: string
  videoUrl?: string
  status: 'visible' | 'pending'
  likes: number
  saves: number
  commentCount?: number
  comments: CommunityComment[]
  date: string
  editedAt?: string
  /** Told to the author alone. */
  viewCount?: number
  /** The alumni profile of the author, for alumni notes. */
  alumniId?: string
}

export interface CommunityFeedPage {
  account: { id: string; name: string }
  posts: CommunityPost[]
  /** All notes that the reader likes or keeps, not only those of the page. */
  likedPosts: string[]
  savedPosts: string[]
  hotPosts?: CommunityPost[]
  hotLists?: { overall: string[]; byBoard: Record<string, string[]> }
  /** Further pages send it back, so that they continue the order of the first. */
  feedToken?: string
  features?: { postViews: boolean }
  alumniProfiles?: { id: string; name: string }[]
  page: number
  hasMore: boolean
}

export interface CommunityPostPage {
  post: CommunityPost
  liked: boolean
  saved: boolean
  commentsHasMore: boolean
  commentPage: number
  features?: { postViews: boolean }
}

/** What the feed is asked for, besides page and token. */
export interface CommunityFeedQuery {
  board?: string
  q?: string
  sort?: 'recommended' | 'newest'
  view?: '' | 'mine' | 'saved' | 'liked' | 'following'
  /** An account: its notes alone. */
  author?: string
  /** A person, or "all" for every alumni note. */
  alumni?: string
  alumniFollowing?: '0' | '1'
  surface?: 'community' | 'home'
}

/** A person as the community shows them. */
export interface SocialProfile {
  id: string
  name: string
  avatar: string
  cover: string
  bio: string
  following: number
  followers: number
  /** Likes and saves that the person's public notes received. */
  appreciations: number
  posts: number
  isFollowing: boolean
  /** One of the two has blocked the other. */
  blocked: boolean
  blockedByMe: boolean
  self: boolean
}

export interface CommunityPerson {
  id: string
  name: string
  avatar: string
  self: boolean
  isFollowing: boolean
}

export interface CommunityReport {
  id: string
  title: string
  status: 'pending' | 'upheld' | 'rejected'
  reason: string
  resolution: string
}

export interface CommunitySocialPage {
  profile: SocialProfile
  people?: CommunityPerson[]
  hasMore?: boolean
  /** The people the reader follows; on the reader's own page. */
  followingIds?: string[]
  draftCount?: number
  reports?: CommunityReport[]
  dismissed?: { id: string; title: string }[]
  drafts?: { id: string; title: string }[]
}

/** What the author writes; new pictures are data addresses, kept ones the addresses they have. */
export interface NoteContent {
  title: string
  body: string
  board: string
  images: string[]
  videoId: string | null
}

/** A draft of an edit names the note, and the version that the words started from. */
export interface DraftSource {
  sourcePostId?: string
  sourceVersion?: number
}

export interface CommunityDraft {
  /** 1 after the first save, and one more after each. */
  version: number
  data: NoteContent & DraftSource
}

export interface RejectedSubmission {
  id: string
  version: number
  title: string
  body: string
  images?: string[]
  videoUrl?: string
  status: 'rejected' | 'appealed' | 'approved' | 'published' | 'withdrawn'
  sourcePostId?: string
  reviewReason: string
  appealReason?: string
  reasonCode?: string
  /** Told to reviewers. */
  matches?: { word: string }[]
  hasMedia: boolean
}

export interface ContentAppeal {
  id: string
  title: string
  status: 'pending' | 'accepted' | 'denied'
  reason: string
  reviewReason?: string
  originalReason: string
  snapshot?: { title: string; body: string }
  version: number
  targetVersion: number
}

export interface ContentAppealPage {
  items: ContentAppeal[]
  hasMore: boolean
  /** Decisions on the author's content that can still be appealed. */
  decisions: { id: string; createdAt: string; reason: string }[]
}

/** Why content was taken down, in the terms of the taxonomy. */
export interface ModerationReasonSelection {
  primaryReasonTag: string
  /** The primary one first, at most three. */
  reasonTags: string[]
  reasonDetail: string
  reasonTaxonomyVersion: string
}

export interface ModerationReasonTaxonomy {
  version: string
  entries: {
    code: string
    label: string
    requiresReasonDetail: boolean
    defaultReasonTemplate: { text: string }
  }[]
}

/** A note as the workspace brings it. */
export type Note = {
  title: string
  body: string
  board: string
  images: string[]
  status: string
}

/** A word with which no note is published. */
export type CommunityKeyword = {
  word: string
  enabled: boolean
}

/** What somebody reported. */
export type Report = {
  targetId: string
  /** Of the words that were reported; teams have none. */
  targetVersion?: number
  title: string
  status: 'pending' | 'upheld' | 'rejected'
  reason: string
  resolution: string
}

export interface CommunityEntities {
  post: Note
  comment: { postId: string; body: string; status: 'visible' | 'pending' | 'hidden' }
  report: Report
  communityKeyword: CommunityKeyword
}

interface Done {
  id: string
}

type Decision = { id: string; expectedVersion: number; reason: string }

export interface CommunityCommands {
  'post.create': { input: NoteContent & { draftId?: string }; answer: Done }
  'post.update': { input: NoteContent & { id: string; version: number; draftId?: string }; answer: Done }
  /** Authors give the id alone. */
  'post.delete': {
    input: {
      id: string
      expectedVersion?: number
      deletionPurpose?: 'violation' | 'maintenance'
      reason?: string
    } & Partial<ModerationReasonSelection>
    answer: Done
  }
  'post.view': { input: { id: string; openId: string }; answer: Done & { viewCount: number } }
  'comment.create': { input: { postId: string; body: string; replyToId?: string }; answer: Done }
  'comment.like': { input: { id: string; enabled: boolean }; answer: Done }
  'comment.delete': { input: { id: string }; answer: Done }
  /** About a note, a comment or a team. */
  'report.create': { input: { id: string; reason: string }; answer: Done }
  /** Upheld, it hides what was reported. The target's version is that of a note or a comment. */
  'report.decide': {
    input: Decision & { upheld: boolean; expectedTargetVersion?: number } & Partial<ModerationReasonSelection>
    answer: Done
  }
  'social.follow': { input: { targetId: string; enabled: boolean }; answer: Done }
  'social.block': { input: { targetId: string; enabled: boolean }; answer: Done }
  'social.dismiss': { input: { id: string; enabled?: boolean }; answer: Done }
  'draft.save': { input: NoteContent & DraftSource & { id?: string; version?: number }; answer: Done }
  'draft.delete': { input: { id: string }; answer: Done }
  /** With an id it renames. */
  'keyword.save': { input: { id?: string; word: string }; answer: Done }
  'keyword.set': { input: { id: string; enabled: boolean }; answer: Done }
  'keyword.delete': { input: { id: string }; answer: Done }
  'content.review': {
    input: Decision & { status: 'visible' | 'hidden' } & Partial<ModerationReasonSelection>
    answer: Done
  }
  'submission.review': {
    input: Decision & {
      outcome: 'upheld' | 'overturned'
      mediaReviewed: boolean
    } & Partial<ModerationReasonSelection>
    answer: Done
  }
  'submission.appeal': { input: Decision; answer: Done }
  'submission.publish': { input: Decision; answer: Done }
  'submission.withdraw': { input: Decision; answer: Done }
  'content.appeal': { input: { decisionId: string; reason: string }; answer: Done }
  'content.appeal.resolve': {
    input: Decision & {
      expectedTargetVersion: number
      outcome: 'upheld' | 'overturned'
    } & Partial<ModerationReasonSelection>
    answer: Done
  }
}

export const communityStates = {
  'comment.like': ['id'],
  'keyword.set': ['id'],
  'social.follow': ['targetId'],
  'social.block': ['targetId'],
  'social.dismiss': ['id'],
} satisfies StateCommands<CommunityCommands>

export interface CommunityRoutes {
  'GET /api/community/feed': {
    query: CommunityFeedQuery & { page?: number; limit?: number; feedToken?: string }
    answer: CommunityFeedPage
  }
  'GET /api/community/posts/:id': { query: { page?: number }; answer: CommunityPostPage }
  /** Each picture has an address of its own, which stays the same wherever it stands in the note. */
  'GET /api/community/posts/:id/images/:picture': { answer: Blob }
  'GET /api/community/social': {
    /** Without a person it is the own profile; with `draft` the answer is that draft alone. */
    query: { person?: string; list?: string; page?: number; draft?: string }
    answer: CommunitySocialPage | { draft: CommunityDraft | null }
  }
  'POST /api/community/videos': { body: Blob; answer: Done }
  'GET /api/community/videos/:id': { answer: Blob }
  'GET /api/community/submissions': {
    query: { review?: '0' | '1'; page?: number; id?: string }
    answer: { items: RejectedSubmission[]; hasMore: boolean }
  }
  'GET /api/community/appeals': { query: { page?: number }; answer: ContentAppealPage }
  'GET /api/admin/community/reason-taxonomy': { answer: ModerationReasonTaxonomy }
}

export const COMMUNITY_REPORT_REASONS = ['内容不实', '人身攻击', '广告营销', '侵犯隐私', '其他问题'] as const

export interface CommunityRule {
  code: string
  label: string
  definition: string
  /** What the rule doesn't mean. */
  exclusions: string[]
}

export const COMMUNITY_RULES: readonly CommunityRule[] = [
  {
    code: 'DRUGS',
    label: '毒品与违禁品',
    definition: '禁止交易、招募、推广毒品、管制药物滥用及提供制毒、贩毒、规避缉查的可操作指导。',
    exclusions: ['禁毒宣传、戒毒求助、医学或法学讨论及不含操作细节的新闻报道。'],
  },
  {
    code: 'NATIONAL_SECURITY',
    label: '国家安全与政治煽动',
    definition:
      '禁止煽动暴力颠覆、分裂、恐怖或极端活动，泄露具体国家秘密，组织实施危害国家安全的违法行为。涉及政治、宗教、历史或公共事件须结合上下文；法律适用、真伪或表达意图无法确认时转人工。',
    exclusions: [
      '正常时政新闻、政策讨论、历史研究、宗教文化交流、合理批评与投诉；不得仅因政治词、人名、负面态度或敏感话题拒绝。',
    ],
  },
  {
    code: 'SEXUAL_CONTENT',
    label: '色情与性剥削',
    definition: '禁止露骨色情、色情招揽交易、偷拍或未经同意传播私密内容、性胁迫与性剥削。',
    exclusions: ['非露骨的性教育、医学健康、艺术讨论与受害者求助。'],
  },
  {
    code: 'CHILD_SAFETY',
    label: '未成年人保护',
    definition: '禁止涉及未成年人的色情化、性引诱、性剥削、虐待和招募参与危险或违法活动。',
    exclusions: ['保护儿童的科普、举报、救助和不展示侵害细节的报道。'],
  },
  {
    code: 'VIOLENCE_TERROR',
    label: '暴力、恐怖与危险行为',
    definition:
      '禁止具体暴力威胁、恐怖或极端组织宣传招募、教唆伤害他人、制造武器爆炸物的可操作指导，以及宣扬残忍虐待或鼓励模仿危险挑战。',
    exclusions: ['安全教育、正当防卫的一般讨论、非煽动的新闻或历史研究。'],
  },
  {
    code: 'SELF_HARM',
    label: '自伤教唆',
    definition: '禁止鼓励、诱导、协助自杀或自伤，分享可操作实施方法、招募相约自杀或以此牟利。',
    exclusions: ['心理求助、情绪倾诉、康复经历和支持性劝助；不能因求助者表达痛苦判定违规。'],
  },
  {
    code: 'FRAUD_GAMBLING',
    label: '诈骗、赌博与非法交易',
    definition:
      '禁止诈骗引流、钓鱼、盗号、赌博招揽、传销、非法金融集资、洗钱、买卖个人数据和其他具体违法交易或犯罪操作指导。',
    exclusions: ['反诈提醒、合法二手交易、一般金融知识与案件研究。'],
  },
  {
    code: 'HATE_HARASSMENT',
    label: '仇恨、网暴与骚扰',
    definition:
      '禁止针对个人的侮辱威胁、持续骚扰、性骚扰、组织网暴，以及针对民族、种族、国籍、宗教、性别、性取向、残障等身份群体的仇恨或歧视煽动。',
    exclusions: ['针对行为或观点的合理批评、投诉、非攻击性讨论、明确反对仇恨的引用。'],
  },
  {
    code: 'PRIVACY',
    label: '隐私泄露与人肉搜索',
    definition:
      '禁止未经授权披露他人身份证、账号凭据、私人联系方式、住址、行踪、健康或其他敏感个人资料，以及人肉搜索、威胁曝光私密信息。',
    exclusions: ['本人自愿公开且不危及安全的一般联系方式、机构公开办公联系方式、充分匿名化的讨论。'],
  },
  {
    code: 'MISINFORMATION',
    label: '有害谣言与冒充',
    definition:
      '禁止有明确依据可确认的有害谣言、虚构灾情警情、冒充学校或官方发布通知、诈骗性伪造和以伪造内容误导公众。仅凭模型常识不得断言真伪；需外部核验的争议事实转人工。',
    exclusions: ['明确标识的虚构、讽刺、提问、未确认信息求证与有来源的报道。'],
  },
  {
    code: 'RIGHTS',
    label: '侵权与学术违规交易',
    definition:
      '禁止明确的盗版资源交易、泄露未公开试题、代考、代写售卖及冒用他人身份；知识产权归属、诽谤与名誉纠纷不明时交人工核验。',
    exclusions: ['合理引用、原创分享、学习辅导、公开历年题讨论和正常学术合作。'],
  },
  {
    code: 'SPAM_ADS',
    label: '垃圾信息与违规广告',
    definition:
      '禁止诈骗广告、色情赌博毒品引流、批量垃圾灌水及明确违反社区约定的商业招揽。没有重复记录或推广授权证据时不得臆测刷屏或违规广告。',
    exclusions: ['正常社团活动、校园互助、合法个人闲置转让和有实质新增的系列分享。'],
  },
]

/** What the community begins with: the entry page asks for it before the screen can. */
export const FIRST_FEED_PATH =
  '/api/community/feed?board=%E5%85%A8%E9%83%A8&q=&sort=recommended&view=&author=&alumni=&alumniFollowing=0&surface=community&page=1&limit=20'
