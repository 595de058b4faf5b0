/*
 * Lists the posts of the workspace with their comments beneath, and opens the forms for writing a
 * post, commenting and reporting. Posts and comments are separate entities, joined here by
 * `postId` on each render. Reactions on a post are offered only while its status is `visible`;
 * other posts are shown without buttons.
 */
import { entitiesOf } from '../../core'
import { choices, reason } from '../forms/console-form'
import { useConsole } from '../frame/console'
import { statusLabel } from '../frame/words'
import { Button, Toggle } from '../rows/buttons'
import { EntityRows, Head, Row, Toolbar } from '../rows/rows'

export function CommunityTab() {
  const { workspace, openConsoleForm, consolePersonName } = useConsole()
  // Read once for the whole tab; each post then picks its own out of this list.
  const comments = entitiesOf(workspace, 'comment')
  // A post written here is sent with `videoId: null` as fixed input, next to what the form
  // collects.
  const write = () =>
    openConsoleForm(
      '发布帖子',
      'post.create',
      [
        { key: 'title', label: '标题' },
        { key: 'body', label: '正文', type: 'textarea' },
        { key: 'board', label: '分区', type: 'select', options: choices(['校园', '学习', '生活']) },
        { key: 'images', label: '图片（最多九张）', type: 'images', optional: true },
      ],
      { videoId: null },
    )
  // The post's id travels as fixed input, so the form itself asks only for the text.
  const comment = (postId: string) =>
    openConsoleForm('评论', 'comment.create', [{ key: 'body', label: '评论内容', type: 'textarea' }], {
      postId,
    })

  return (
    <>
      <Toolbar note="帖子和评论审核后公开。">
        <Button primary onPress={write}>
          发布帖子
        </Button>
      </Toolbar>
      <EntityRows of={entitiesOf(workspace, 'post')}>
        {(post) => {
          const { id, data } = post
          // Comments are not filtered by status; each is shown with its status label instead. The
          // inner `data` is the comment's and hides the post's.
          const answers = comments.filter(({ data }) => data.postId === id)
          // With no comments `below` is false and no empty list is drawn. Images are checked with
          // Array.isArray first, so a post whose `images` is missing or not a list still shows its
          // text.
          return (
            <Row
              key={id}
              acts={
                data.status === 'visible' && (
                  <>
                    <Toggle id={id} kind="like">
                      点赞
                    </Toggle>
                    <Toggle id={id} kind="save">
                      收藏
                    </Toggle>
                    <Button onPress={() => comment(id)}>评论</Button>
                    <Button onPress={() => openConsoleForm('举报内容', 'report.create', [reason], { id })}>
                      举报
                    </Button>
                  </>
                )
              }
              below={
                answers.length > 0 && (
                  <ul className="console-below">
                    {answers.map(({ id, ownerId, data: { body, status } }) => (
                      <li key={id}>
                        <b>{consolePersonName(ownerId)}</b>
                        {body}
                        <span>{statusLabel(status)}</span>
                      </li>
                    ))}
                  </ul>
                )
              }
            >
              <Head of={post} />
              <p>{data.body}</p>
              {Array.isArray(data.images) && data.images.length > 0 && (
                <div className="console-pictures">
                  {data.images.map((image, index) => (
                    <img key={image} src={image} alt={`帖子图片 ${index + 1}`} loading="lazy" />
                  ))}
                </div>
              )}
            </Row>
          )
        }}
      </EntityRows>
    </>
  )
}
