/*
 * Draws the navigation of moderation tools and the one that is open. The `tool` parameter of the
 * address is the sole record of which one that is: a press rewrites the address, the router
 * renders again, and the tool is looked up anew among those this account may see. A tool with a
 * `Panel` is drawn in its own section, while the one without stands for `children`. Panels made by
 * `lazyComponent` import their code on demand, under one Suspense fallback.
 */
import { type ComponentType, type ReactNode, Suspense, useEffect, useRef } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { ContentAppealsPanel, RejectedSubmissionsPanel } from '../../community'
import { Icon, icons, LoadingText, lazyComponent, translate, useUiLanguage } from '../../core'
import { ModerationLiveStatus } from './live-status'
import { ModerationRecordsSection } from './records/moderation-records-section'
import './moderation.css'

interface Tool {
  /**
   * Goes into the address as the value of `tool` and serves as the React key. Renaming one sends
   * old addresses to the queue instead, as an unknown id does.
   */
  id: string
  label: string
  icon: string
  /** The queue of notes and comments has none: it is always there. */
  Panel?: ComponentType
  /**
   * Without the superadmin role such a tool is left out of the navigation and of the lookup by
   * address alike, so typing its id opens the queue.
   */
  superadmin?: true
}

/** In the order of the navigation. */
const groups: { name: string; tools: Tool[] }[] = [
  {
    name: '内容审核',
    tools: [
      {
        id: 'ai',
        label: 'DeepSeek审核',
        icon: icons.clip,
        Panel: lazyComponent(async () => (await import('./jobs/ai-review-status-tool')).AIReviewStatusTool),
      },
      { id: 'content', label: '帖子与评论', icon: icons.chat },
      {
        id: 'cases',
        label: '待审案件',
        icon: icons.clip,
        Panel: lazyComponent(async () => (await import('./cases/case-workbench')).CaseWorkbench),
      },
      {
        id: 'hotspots',
        label: '热点检查',
        icon: icons.flame,
        Panel: lazyComponent(async () => (await import('./hotspots/hotspot-tool')).HotspotTool),
      },
      {
        id: 'submissions',
        label: '拒绝投稿复核',
        icon: icons.inbox,
        // The wrapper is there to pass `review`. It stands at module level so that it stays the
        // same component between renders; one made while rendering would be mounted afresh each
        // time and lose its state.
        Panel: () => <RejectedSubmissionsPanel review />,
      },
      { id: 'appeals', label: '申诉复核', icon: icons.flag, Panel: () => <ContentAppealsPanel review /> },
    ],
  },
  {
    name: '治理与观察',
    tools: [
      {
        id: 'jobs',
        label: '治理任务',
        icon: icons.layers,
        Panel: lazyComponent(async () => (await import('./jobs/governance-jobs-tool')).GovernanceJobsTool),
      },
      {
        id: 'similarity',
        label: '相似内容',
        icon: icons.copy,
        Panel: lazyComponent(
          async () => (await import('./similarity/similarity-counter-tool')).SimilarityCounterTool,
        ),
      },
    ],
  },
  {
    name: '资料与导出',
    tools: [
      {
        id: 'quality',
        label: '质量标记',
        icon: icons.star,
        Panel: lazyComponent(async () => (await import('./quality/quality-mark-tool')).QualityMarkTool),
      },
      {
        id: 'samples',
        label: '学习样本',
        icon: icons.book,
        Panel: lazyComponent(
          async () => (await import('./learning/learning-samples-tool')).LearningSamplesTool,
        ),
      },
      {
        id: 'datasets',
        label: '冻结数据集',
        icon: icons.cube,
        superadmin: true,
        Panel: lazyComponent(
          async () => (await import('./learning/learning-datasets-tool')).LearningDatasetsTool,
        ),
      },
      {
        id: 'history',
        label: '审核记录与导出',
        icon: icons.download,
        Panel: ModerationRecordsSection,
      },
    ],
  },
]

/**
 * The reviewers' desk: one tool at a time beside the list of them. The queue, which comes as `children`, stays behind
 * another tool with its filters, its page and what is open.
 */
export function ModerationWorkspace({ superadmin, children }: { superadmin: boolean; children: ReactNode }) {
  useUiLanguage()
  const navigate = useNavigate()
  const [query] = useSearchParams()
  const row = useRef<HTMLElement>(null)
  // Filters within each group and keeps the groups themselves. For a reviewer the third group
  // shrinks from four tools to three, as `datasets` goes.
  const shown = groups.map(({ name, tools }) => ({
    name,
    tools: tools.filter((tool) => superadmin || !tool.superadmin),
  }))
  const all = shown.flatMap(({ tools }) => tools)
  // Looks only among the filtered tools, so a missing, unknown or withheld id falls back to
  // `content`. The `!` holds as long as that entry exists and carries no `superadmin` flag.
  const open = all.find(({ id }) => id === query.get('tool')) ?? all.find(({ id }) => id === 'content')!

  // On phones the tools are one long row.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another tool is elsewhere in the row
  useEffect(() => {
    // Puts the middle of the current button at the middle of the strip. With a button 100 wide at
    // offset 500 in a strip 300 wide, scrollLeft becomes 500 - (300 - 100) / 2 = 400. Near the
    // start the result can be negative, which the browser takes as 0.
    const strip = row.current
    const here = strip?.querySelector<HTMLElement>('[aria-current]')
    if (strip && here) strip.scrollLeft = here.offsetLeft - (strip.clientWidth - here.offsetWidth) / 2
  }, [open.id])

  function choose(id: string) {
    // Works on a copy, so other parameters of the address are kept. The queue is the default and
    // is written as no `tool` at all, which gives it one address rather than two.
    const next = new URLSearchParams(query)
    if (id === 'content') next.delete('tool')
    else next.set('tool', id)
    // Without this option, a router that restores scrolling would jump to the top of the page at
    // each choice.
    navigate({ search: next.toString() }, { preventScrollReset: true })
  }

  // The queue is only hidden, so it stays mounted and its effects go on. A panel is keyed by its
  // id and unmounted when another is chosen, which drops its state. The live status stands outside
  // both, so switching tools doesn't remount it.
  return (
    <div className="mod">
      <ModerationLiveStatus />
      <nav ref={row} className="mod-tools" aria-label={translate('审核工作区')}>
        {shown.map(({ name, tools }) => (
          <div key={name}>
            <h2>{translate(name)}</h2>
            {tools.map(({ id, label, icon }) => (
              <button
                key={id}
                type="button"
                aria-current={id === open.id ? 'page' : undefined}
                onClick={() => choose(id)}
              >
                <Icon of={icon} className="is-s" />
                <span>{translate(label)}</span>
              </button>
            ))}
          </div>
        ))}
      </nav>
      <div className="mod-work" hidden={open.Panel !== undefined}>
        {children}
      </div>
      {open.Panel && (
        <section className="mod-work mod-surface" aria-label={translate(open.label)}>
          <header className="mod-head">
            <Icon of={open.icon} />
            <h2 className="ui-head">{translate(open.label)}</h2>
          </header>
          <Suspense fallback={<LoadingText value={translate('正在读取…')} />}>
            <open.Panel key={open.id} />
          </Suspense>
        </section>
      )}
    </div>
  )
}
