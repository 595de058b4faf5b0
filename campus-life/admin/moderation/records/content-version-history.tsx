// stays Chinese: reviewers and authors read the same words
import { useState } from 'react'
import { ErrorLine, Icon, icons, NoteVideo, pathTo } from '../../../core'
import { campusTime, Photos, Reading } from '../pieces'
import { useDeskRead } from '../use-desk-read'

/** The words and pictures of a note, each time that it was submitted. */
export function ContentVersionHistory({
  targetId,
  startsOpen = false,
}: {
  targetId: string
  startsOpen?: boolean
}) {
  const [isOpen, setOpen] = useState(startsOpen)
  const [before, setBefore] = useState<string[]>([])
  const query = { targetId, ...(before.length > 0 && { before: before.at(-1) }) }
  const { data, error, load } = useDeskRead(
    isOpen ? pathTo('GET /api/admin/community/content-versions', { query }) : null,
    { otherwise: '原稿读取失败' },
  )
  return (
    <>
      <button type="button" className="mod-toggle" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <Icon of={icons.clock} className="is-s" />
        {isOpen ? '收起原稿历史' : '查看原稿历史'}
      </button>
      {isOpen && (
        <section className="mod-versions" aria-label="原稿历史版本">
          {!data && !error && <Reading what="原稿" />}
          {error && (
            <div className="mod-failure">
              <ErrorLine text={error} />
              <button type="button" className="ui-btn is-small" onClick={load}>
                重新读取原稿
              </button>
            </div>
          )}
          {data?.items.length === 0 && <p className="ui-soft">历史原稿尚未保存；旧版本不会补造。</p>}
          {data?.items.map((version) => (
            <details key={version.id} className="ui-more">
              <summary>{`原稿版本 ${version.contentRevision} · ${campusTime(version.capturedAt)}`}</summary>
              {version.source === 'migration_current' && (
                <p className="ui-small ui-soft">接入时保存的已有原稿，更早版本不可还原。</p>
              )}
              <h4>{version.title}</h4>
              <p className="ui-small ui-soft">{version.board}</p>
              <p className="mod-prose">{version.body}</p>
              <Photos
                addresses={version.images.map(({ url }) => url)}
                alt={(number) => `原稿图片 ${number}`}
                label={(number) => `查看原稿第${number}张图片`}
              />
              {version.unavailableImageCount > 0 && (
                <p className="ui-small">{`${version.unavailableImageCount} 张旧图片未保留可核验原件。`}</p>
              )}
              {version.videoUrl && <NoteVideo src={version.videoUrl} />}
              {version.unavailableVideo && <p className="ui-small">未保留可核验的视频原件。</p>}
            </details>
          ))}
          <div className="ui-pager">
            <button
              type="button"
              className="ui-btn is-small"
              disabled={before.length === 0}
              onClick={() => setBefore(before.slice(0, -1))}
            >
              较新原稿
            </button>
            <button
              type="button"
              className="ui-btn is-small"
              disabled={!data?.hasMore}
              onClick={() => data?.nextBefore && setBefore([...before, data.nextBefore])}
            >
              更早原稿
            </button>
          </div>
        </section>
      )}
    </>
  )
}
