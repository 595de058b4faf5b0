/*
 * Keeps what the discover page is filtered by and derives from a workspace snapshot what there is
 * to show. useDiscover holds the choices as state. An activity filter like the one it returns
 * feeds useDiscoverActivities, which reads, ranks and filters the records, and chipsOf, which
 * names the parts that differ from everything. The other helpers draw club membership, categories,
 * alumni and their years from the same snapshot, and those that read it also take null.
 */
import { useMemo, useState } from 'react'
import { useSearchParams } from 'react-router'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { entitiesOf, readLiveActivities } from '../../core'
import { type ActivityFilter, filterActivities, rankActivities } from '../ranking'

export const SECTIONS = ['activities', 'organizations', 'community', 'alumni'] as const
export type DiscoverSection = (typeof SECTIONS)[number]

/**
 * Also the measure for chipsOf: a part that equals its value here counts as not set. The first
 * words given to distinct for categories and hosts have to match these exactly.
 */
export const everything: ActivityFilter = {
  query: '',
  category: '全部',
  period: '全部时间',
  host: '全部主办方',
  status: '全部状态',
  sort: '推荐顺序',
}

/**
 * A Set keeps the order of insertion, so first stays in front and repeats drop out: 全部 with 学术,
 * 体育, 学术 gives 全部, 学术, 体育.
 */
const distinct = (first: string, values: string[]) => [...new Set([first, ...values])]

/** Whether somebody may start activities: as a student whom the university confirmed as a club's member. */
export const isClubMember = (workspace: WorkspaceSnapshot | null) =>
  !!workspace?.account.roles.includes('student') &&
  entitiesOf(workspace, 'certification').some(
    ({ ownerId, data }) =>
      ownerId === workspace.account.id && data.kind === 'club' && data.status === 'approved',
  )

/** What the page was asked to show. The section's own search goes with it, other filters stay. */
export function useDiscover() {
  const [query] = useSearchParams()
  const [section, setSection] = useState<DiscoverSection>('activities')
  // The address gives only the starting search, whereas managing is read from it on each render.
  const [filter, setFilter] = useState<ActivityFilter>({ ...everything, query: query.get('q') ?? '' })
  const [organization, setOrganization] = useState('全部')
  const [board, setBoard] = useState('全部')
  const [order, setOrder] = useState<'recommended' | 'newest'>('recommended')
  const [year, setYear] = useState('全部')
  const [filtering, setFiltering] = useState(false)
  return {
    managing: query.get('view') === 'manage',
    section,
    filter,
    organization,
    board,
    order,
    year,
    filtering,
    setOrganization,
    setBoard,
    setOrder,
    setYear,
    setFiltering,
    // Merges into the latest state, so two changes within one event both survive.
    change: (part: Partial<ActivityFilter>) => setFilter((current) => ({ ...current, ...part })),
    reset: () => setFilter(everything),
    open(next: DiscoverSection) {
      setSection(next)
      setFilter((current) => ({ ...current, query: '' }))
      setFiltering(false)
    },
  }
}
export type Discover = ReturnType<typeof useDiscover>

export interface Chip {
  part: keyof ActivityFilter
  name: string
  value: string
}

/** The filters that say something, as words that can be taken away. */
export function chipsOf(filter: ActivityFilter): Chip[] {
  // The chips come out in this order.
  const parts: [keyof ActivityFilter, string][] = [
    ['query', '搜索'],
    ['category', '分类'],
    ['period', '时间'],
    ['host', '主办'],
    ['status', '状态'],
    ['sort', '排序'],
  ]
  // Blanks around a value are cut before it is compared. With only the category changed to 体育, one
  // chip is left, named 分类.
  return parts
    .map(([part, name]) => ({ part, name, value: filter[part].trim() }))
    .filter(({ part, value }) => value !== everything[part])
}

/** The activities that are shown, the few that are featured, and what can be chosen among them. */
export function useDiscoverActivities(data: WorkspaceSnapshot | null, filter: ActivityFilter) {
  const records = useMemo(() => readLiveActivities(data), [data])
  const ranked = useMemo(() => rankActivities(records, data), [records, data])
  // A new filter runs only this step; reading and ranking wait for new data. The featured
  // activities, categories and hosts ignore the filter.
  return useMemo(() => {
    // Any other order starts from the records as they were read. The chosen list is copied below,
    // so sorting the copy can't disturb the memoised one.
    const source = filter.sort === '推荐顺序' ? ranked : records
    return {
      records,
      shown: filterActivities([...source], filter, data?.account.id ?? ''),
      featured: ranked
        .filter(
          ({ local, image, startAt }) =>
            local.status === 'published' && image && Date.parse(startAt) > Date.now(),
        )
        .slice(0, 7),
      categories: distinct(
        '全部',
        records.map(({ category }) => category),
      ),
      hosts: distinct(
        '全部主办方',
        records.filter(({ local }) => local.status !== 'draft').map(({ host }) => host),
      ),
    }
  }, [records, ranked, data, filter])
}

export const organizationCategories = (data: WorkspaceSnapshot | null) =>
  distinct(
    '全部',
    entitiesOf(data, 'organization')
      .filter(({ data: club }) => club.status === 'approved' && club.visibility === 'visible')
      .map(({ data: club }) => club.category ?? ''),
  )

export const publicAlumni = (data: WorkspaceSnapshot | null) =>
  (data?.alumni?.profiles ?? []).filter(({ status }) => status === 'approved')

/**
 * Years become strings to share a list with 全部, and stay in the order of the profiles.
 */
export const graduationYears = (data: WorkspaceSnapshot | null) =>
  distinct(
    '全部',
    publicAlumni(data).map(({ graduationYear }) => String(graduationYear)),
  )
