/*
 * Builds the home page's campus sections: up to two recommended activities, stories, organizations
 * and, unless `limited` is set, the assistant. Activities are read from the snapshot, ranked,
 * filtered and cut to two, with those already on show kept in front. The stories are held back
 * until their section is near the viewport, and have a boundary of their own.
 */
import { type ReactNode, useEffect, useMemo, useRef } from 'react'
import { Link } from 'react-router'
import type { WorkspaceSnapshot } from '../../contracts/workspace'
import { type ActivityFilter, filterActivities, rankActivities } from '../activities'
import {
  ActivityCard,
  AssistantBanner,
  Icon,
  icons,
  type LiveWorkspace,
  lazyComponent,
  OrganizationStrip,
  RouteBoundary,
  readLiveActivities,
  translate,
  useUiLanguage,
} from '../core'
import { useNearViewport } from './use-near-viewport'

/**
 * The dynamic import keeps the stories' code out of this module; the wrapper picks the named
 * export.
 */
const HomeStories = lazyComponent(async () => (await import('./home-stories')).HomeStories)

/**
 * Leaves out only what has ended; the other fields are set to let everything through.
 */
const homeFilter: ActivityFilter = {
  query: '',
  category: '全部',
  period: '全部时间',
  host: '全部主办方',
  status: '未结束',
  sort: '推荐顺序',
}

interface SectionProps {
  title: string
  hint?: string
  more: string
  children: ReactNode
}

const Section = ({ title, hint, more, children }: SectionProps) => (
  <section>
    <div className="cw-heading">
      <h2>
        {translate(title)}
        {hint && <small>{translate(hint)}</small>}
      </h2>
      <Link to={more}>
        {translate('更多')}
        <Icon of={icons.next} size={16} />
      </Link>
    </div>
    {children}
  </section>
)

interface Props {
  data: WorkspaceSnapshot
  live: LiveWorkspace
  now: number
  limited: boolean
}

/** What the campus has to offer today. */
export function HomeCampusContent({ data, live, now, limited }: Props) {
  useUiLanguage()
  // A ref and not state, because noting what is shown must not cause another render.
  const shown = useRef<string[]>([])
  const recommended = useMemo(() => {
    const ranked = rankActivities(readLiveActivities(data), data, now)
    const open = filterActivities(ranked, homeFilter, data.account.id, new Date(now))
    // Saving one moves it down the ranking; it must not vanish from under the finger.
    const stays = shown.current.flatMap((id) => open.find((activity) => activity.id === id) ?? [])
    // Suppose A and B are shown and saving A changes the order to B, C, A. The merged list A, B,
    // B, C, A loses its duplicates and is cut to A, B. Once B has ended it is missing from `open`,
    // so C takes its place. The Set can compare by identity because both lists hold the same
    // objects.
    return [...new Set([...stays, ...open])].slice(0, 2)
  }, [data, now])
  // Runs after the render, so the next ranking finds the ids of the previous one. On the first
  // render the list is empty and the plain ranking decides.
  useEffect(() => {
    shown.current = recommended.map(({ id }) => id)
  }, [recommended])

  const activities = '/v2/activities?section=activities'
  return (
    <div className="cw-content">
      <Section title="校园新鲜事" hint="为你推荐" more={activities}>
        {recommended.map((item) => (
          <ActivityCard key={item.id} item={item} live={live} row />
        ))}
        {recommended.length === 0 && (
          <Link className="cw-note is-plain" to={activities}>
            {translate('下一场校园活动，等你来发现。')}
          </Link>
        )}
      </Section>
      <Section title="校园里的声音" hint="来自同学们的分享" more="/v2/community">
        <StoriesWhenNear />
      </Section>
      <Section title="一起，让校园更有意思" more="/v2/organizations">
        <OrganizationStrip live={live} />
      </Section>
      {!limited && (
        <section className="cw-assistant">
          <AssistantBanner />
        </section>
      )}
    </div>
  )
}

/** The stories come when somebody scrolls towards them. */
function StoriesWhenNear() {
  // `ref` must sit on the wrapper, which is there in both states; HomeStories is not rendered
  // before `ready`.
  const { ref, ready } = useNearViewport()
  return (
    <div ref={ref}>
      {ready ? (
        <RouteBoundary>
          <HomeStories />
        </RouteBoundary>
      ) : (
        <p className="ui-soft" role="status">
          {translate('正在读取校园分享…')}
        </p>
      )}
    </div>
  )
}
