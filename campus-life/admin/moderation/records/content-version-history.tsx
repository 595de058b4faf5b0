// stays Chinese: reviewers and authors read the same words
import { useState } from 'react'
import { ErrorLine, Icon, icons, NoteVideo, pathTo } from '../../../core'
import { StaffPages, usePages } from '../../staff-list'
import { useStaffRead } from '../../use-staff-read'
import { campusTime, Photos, Reading } from '../pieces'

/** The words and pictures of a note, each time that it was submitted. */
export function ContentVersionHistory({
  targetId,
  startsOpen = false,
}: {
  /**
   * The history belongs to this one note or comment: the id goes into the query as it is, next to
   * the place where the page begins.
   */
  targetId: string
  /**
   * Read only when the component mounts, so a later change of this value neither opens nor closes
   * the history. It also unfolds the first version of whichever page is showing, while the others
   * stay folded.
   */
  startsOpen?: boolean
}) {
  // Closing takes the whole section out of the tree, and with it which versions were unfolded; the
  // page reached is held by the hook below, outside that section.
  const [isOpen, setOpen] = useState(startsOpen)
  const pages = usePages()
  // With an empty cursor the spread adds nothing, so the first page is asked for without `before`.
  // With a cursor such as "c2" the query becomes { targetId, before: "c2" }.
  const query = { targetId, ...(pages.cursor && { before: pages.cursor }) }
  // While the history is closed there is no address, so the address is built only once somebody
  // opens it. A new cursor makes a new address, and that is how turning a page leads to another
  // read.
  const { data, error, isReading, refresh } = useStaffRead(
    isOpen ? pathTo('GET /api/admin/community/content-versions', { query }) : null,
  )
  // Waiting, failure, emptiness and the list are tested one by one, not as exclusive cases. An
  // error therefore doesn't hide versions that are still held in `data`, and the waiting line
  // needs both to be absent.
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
              <button type="button" className="ui-btn is-small" onClick={refresh}>
                重新读取原稿
              </button>
            </div>
          )}
          {data?.items.length === 0 && <p className="ui-soft">历史原稿尚未保存；旧版本不会补造。</p>}
          {data && (
            <StaffPages
              pages={pages}
              next={data.hasMore && data.nextBefore}
              isReading={isReading}
              ways={['较新原稿', '更早原稿']}
              here=""
            >
              {data.items.map((version, index) => (
                <details key={version.id} className="ui-more" open={startsOpen && index === 0}>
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
            </StaffPages>
          )}
        </section>
      )}
    </>
  )
}
