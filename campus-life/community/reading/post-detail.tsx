/*
 * Puts a whole note together: the sheet with its author line, media, text, comments and foot, and
 * above it the menu, comment options and report form. The note comes from `live`, first as the
 * list knows it and then as fully read; parts that need the full note wait for that. Which layer
 * is open, which comment is being answered and which picture is shown is held here, since several
 * children share it. Children report back through callbacks and send most commands through `live`
 * themselves.
 */
import { useRef, useState } from 'react'
import { Link } from 'react-router'
import type { CommunityComment, CommunityPost } from '../../../contracts/community'
import {
  Banner,
  Drawer,
  ErrorLine,
  Icon,
  icons,
  NoteVideo,
  OutcomeLine,
  portalHref,
  translate,
  useDraft,
  useOutcome,
  useUiLanguage,
} from '../../core'
import type { CommunityBackend } from '../use-community-backend'
import { useCommunitySocial } from '../use-community-social'
import { postImages } from '../wall/post-images'
import { Comments } from './comments'
import { CommunityRulesNote } from './community-rules-note'
import { formatPostDate } from './event-time'
import { type Answering, NoteActions } from './note-actions'
import { NoteAuthor } from './note-author'
import { NoteDetailSheet } from './note-detail-sheet'
import { CommentOptions, NoteMenu } from './note-menus'
import { PostPhotoCarousel } from './photo-carousel'
import { ReportForm, reportReason, useReport } from './report-form'
import './post-detail.css'

interface Props {
  id: string
  onClose(): void
  /** The list that the note was opened from. */
  live: CommunityBackend
  photoIndex?: number
  /** For hosts whose cards show the photograph that was seen last. */
  onPhotoChange?(index: number): void
}

/**
 * A note as it is read. Until it has come, what its card showed stands in the same sheet: another sheet would
 * lose the picture that is on its way, and the place where the focus returns to.
 */
export function PostDetail({ id, onClose, live, photoIndex = 0, onPhotoChange }: Props) {
  useUiLanguage()
  const [ownIndex, setOwnIndex] = useState(photoIndex)
  // Either the host or this component owns the position. With `onPhotoChange` the prop counts and
  // the local state lies idle; without it `photoIndex` is merely where to start.
  const index = onPhotoChange ? photoIndex : ownIndex
  const changePhoto = onPhotoChange ?? setOwnIndex

  // `live` holds one detail post at a time, which may still be that of another note, so the id is
  // compared.
  const read = live.detailPost?.id === id ? live.detailPost : undefined
  const post = read ?? live.posts.find((one) => one.id === id)
  const [wasRead, setWasRead] = useState(false)
  // Setting state while rendering makes React render again at once; the check on `wasRead` keeps
  // that from going on forever.
  if (read && !wasRead) setWasRead(true)

  // The last argument turns true once the fully read note names an owner. The owner id on the card
  // is not enough for it.
  const author = useCommunitySocial(post?.ownerId ?? '', '', 1, Boolean(read?.ownerId))
  const report = useReport()
  const [menu, setMenu] = useState(false)
  // The id is kept rather than the comment, so the dialog shows the comment as it now is.
  const [optionsOf, setOptionsOf] = useState('')
  const reply = useDraft(`reply ${id}`, { answering: null as Answering | null })
  const [answered, setAnswered] = useState('')
  const [status, setStatus] = useOutcome(live.busy)
  const input = useRef<HTMLInputElement>(null)

  // Comes after all hooks, as it returns early. The notice replaces the sheet when the note is
  // reported gone, or when it had been read and has vanished without an error. With an error after
  // reading, the sheet stays and offers a retry; before the first read it shows the waiting line.
  if (!read && (live.isDetailGone || (wasRead && !live.detailError))) {
    return (
      <Drawer title="内容暂不可见" onClose={onClose}>
        <p>{translate(live.detailError || '该内容已下架或暂无查看权限。')}</p>
      </Drawer>
    )
  }

  const isPublic = read?.status === 'visible'
  // False until the note is read, as ownership is not judged from the card. `NoteAuthor` gets
  // `isOwn || !read` instead, which keeps the follow button away for that time.
  const isOwn = read !== undefined && read.ownerId === live.account.id
  // A comment that is no longer in the list gives undefined, and its options dialog disappears
  // with it.
  const options = read?.comments.find((comment) => comment.id === optionsOf)

  // Serves notes and comments alike, as `report.target` holds the id of either. If the command
  // fails, the form stays open with what was entered, and shows `live.error`.
  async function sendReport() {
    if (
      !(await live.mutate('report.create', {
        id: report.target,
        reason: reportReason(report.reason, report.note),
      }))
    ) {
      return
    }
    // The empty target is what closes the form.
    report.setTarget('')
    setStatus('举报已提交，可在通知中查看处理结果。')
  }

  async function copyLink() {
    // `portalHref` is resolved against the origin, so that the copied link is complete and works
    // outside the page.
    const link = new URL(portalHref(`/v2/community?item=${encodeURIComponent(id)}`), location.origin)
    try {
      await navigator.clipboard.writeText(link.href)
      setStatus('链接已复制')
      setMenu(false)
    } catch {
      // The clipboard can refuse, for instance without permission. The menu then stays open,
      // unlike after success.
      setStatus('无法复制链接，请从地址栏复制。')
    }
  }

  function answer({ id, author, parentId }: CommunityComment) {
    // A thread is one level deep here: answering c7, whose parent is c3, stores id c7 and thread
    // c3. A comment without a parent begins its own thread.
    reply.write({ answering: { id, author, thread: parentId ?? id } })
    input.current?.focus()
  }

  return (
    <>
      <NoteDetailSheet
        transitionKey={`post:${id}`}
        title={post?.title ?? translate('笔记详情')}
        onClose={onClose}
        identity={
          <NoteAuthor
            post={post}
            live={live}
            author={author}
            isOwn={isOwn || !read}
            onMenu={read && (() => setMenu(true))}
          />
        }
        media={post && hasMedia(post) && <NoteMedia post={post} index={index} onChange={changePhoto} />}
        actions={
          read && (
            <NoteActions
              post={read}
              live={live}
              input={input}
              reply={reply}
              onSent={() => {
                // Tells the comment list which thread was just answered; empty after a comment
                // that answers nobody.
                setAnswered(reply.words.answering?.thread ?? '')
                setStatus('评论已提交，审核通过后公开。')
              }}
            />
          )
        }
      >
        {read ? (
          <>
            <NoteWords post={read} isOwn={isOwn} live={live} />
            <div className="note-notices">
              <ErrorLine text={live.error} />
              {!live.error && <OutcomeLine tone="good" text={status} />}
            </div>
            {isPublic && <CommunityRulesNote />}
            <Comments
              post={read}
              busy={live.busy}
              hasMore={live.detailCommentsHasMore}
              onMore={() => live.loadPost(id, live.detailCommentPage + 1)}
              answered={answered}
              onReply={answer}
              onLike={(comment) => live.mutate('comment.like', { id: comment.id, enabled: !comment.liked })}
              onOptions={(comment) => setOptionsOf(comment.id)}
            />
          </>
        ) : (
          <Waiting error={live.detailError} onRetry={() => live.recordOpen(id)} />
        )}
      </NoteDetailSheet>
      {menu && read && (
        <NoteMenu
          post={read}
          isOwn={isOwn}
          live={live}
          onCopy={copyLink}
          onReport={() => {
            // The menu closes before the form takes its place, so the two do not lie over each
            // other.
            setMenu(false)
            report.setTarget(id)
          }}
          onClose={() => setMenu(false)}
          onGone={onClose}
        />
      )}
      {options && (
        <CommentOptions
          comment={options}
          isOwn={options.ownerId === live.account.id}
          live={live}
          onReport={() => {
            // Clearing this makes `options` undefined in the next render. The id used below still
            // comes from the present one.
            setOptionsOf('')
            report.setTarget(options.id)
          }}
          onClose={() => setOptionsOf('')}
        />
      )}
      {report.target && (
        <ReportForm
          report={report}
          busy={live.busy}
          error={live.error}
          onSend={sendReport}
          onClose={() => report.setTarget('')}
        />
      )}
    </>
  )
}

/**
 * Stands in the sheet until the note is read. An empty error means that reading is still going on.
 */
function Waiting({ error, onRetry }: { error: string; onRetry(): void }) {
  if (!error) {
    return (
      <p className="note-waiting" role="status">
        <span className="ui-wait" aria-hidden="true" />
        {translate('正在读取笔记…')}
      </p>
    )
  }
  return (
    <div className="note-waiting">
      <ErrorLine text={error} />
      <button type="button" className="ui-btn" onClick={onRetry}>
        {translate('重新读取')}
      </button>
    </div>
  )
}

function NoteMedia({
  post,
  index,
  onChange,
}: {
  post: CommunityPost
  index: number
  onChange(index: number): void
}) {
  const images = postImages(post)
  const photos = <PostPhotoCarousel post={post} index={index} onPhotoChange={onChange} />
  // With a video the first picture serves as its poster. One picture therefore adds no carousel,
  // while three give a carousel of all three, poster included.
  if (!post.videoUrl) return photos
  return (
    <>
      <NoteVideo src={post.videoUrl} poster={images[0]} />
      {images.length > 1 && photos}
    </>
  )
}

/**
 * Checked before `NoteMedia` is created, since an element that renders nothing would still count
 * as media and leave the sheet an empty frame.
 */
const hasMedia = (post: CommunityPost) => Boolean(post.videoUrl) || postImages(post).length > 0

function NoteWords({ post, isOwn, live }: { post: CommunityPost; isOwn: boolean; live: CommunityBackend }) {
  const isPublic = post.status === 'visible'
  // Finds a profile when the list is loaded and the post carries a matching id; otherwise the link
  // to the person is left out.
  const alumni = live.alumniProfiles?.find(({ id }) => id === post.alumniId)
  return (
    <>
      {isOwn && !isPublic && <Banner text="待审核，仅本人可核对，审核通过后公开。" tone="warn" />}
      <p className="note-body ui-read">{post.body}</p>
      <Link className="note-topic" to={`/v2/community?board=${encodeURIComponent(post.board)}`}>
        #{translate(post.board)}
      </Link>
      <p className="note-date">
        <time dateTime={post.date}>{formatPostDate(post.date)}</time>
        {post.editedAt && <span>{translate('已编辑')}</span>}
        {isOwn && typeof post.viewCount === 'number' && (
          <span>
            <Icon of={icons.eye} className="is-s" /> {post.viewCount} {translate('次浏览')}
          </span>
        )}
      </p>
      {alumni && (
        <Link className="ui-way" to={`/v2/alumni?person=${encodeURIComponent(alumni.id)}`}>
          {translate('了解')}
          {post.author}
          {translate(' · 查看交流时段')}
          <Icon of={icons.next} />
        </Link>
      )}
      {!isPublic && <p className="ui-soft">{translate('内容审核通过后可点赞、收藏和评论。')}</p>}
    </>
  )
}
