/*
 * Lists the workspace's activities and lets a member announce a new one. Marks such as taking
 * part, liking and saving are toggles on the row that send the activity's id and a kind, while
 * announcing goes through a console form. The owner has one more button, which ends or restores
 * the display at once, without a form.
 */
import { activityImageUrl, entitiesOf } from '../../core'
import { useConsole } from '../frame/console'
import { formatConsoleTime } from '../frame/words'
import { Button, Press, Toggle } from '../rows/buttons'
import { EntityRows, Head, Row, Toolbar } from '../rows/rows'

export function ActivitiesTab() {
  const { workspace, openConsoleForm } = useConsole()
  // The form has no starting values and passes no further input, so the new activity consists of
  // what is typed here.
  const announce = () =>
    openConsoleForm('发起校园活动', 'activity.create', [
      { key: 'title', label: '标题' },
      { key: 'description', label: '活动介绍', type: 'textarea' },
      { key: 'startAt', label: '开始时间', type: 'datetime-local' },
      { key: 'location', label: '地点' },
      { key: 'capacity', label: '安排人数上限', type: 'number' },
    ])
  return (
    <>
      <Toolbar note="已认证社团成员可发起；参与标记不代表报名或出席。">
        <Button primary onPress={announce}>
          发起活动
        </Button>
      </Toolbar>
      <EntityRows of={entitiesOf(workspace, 'activity')}>
        {(activity) => {
          // `ownerId` is compared with the signed-in account to decide whether the visibility
          // button is drawn at all.
          const { id, ownerId, data } = activity
          // Serves both the label and the request, so they cannot disagree: a published activity
          // offers to end the display and sends `publish: false`, and any other status offers to
          // restore it and sends true.
          const isShown = data.status === 'published'
          // An activity without an image gets no picture. Time and place are filtered before they
          // are joined, so a missing place leaves no separator hanging after the time.
          return (
            <Row
              key={id}
              picture={data.image && <img src={activityImageUrl(data.image)} alt="活动封面" loading="lazy" />}
              acts={
                <>
                  <Toggle id={id} kind="participate">
                    参与标记
                  </Toggle>
                  <Toggle id={id} kind="like">
                    点赞
                  </Toggle>
                  <Toggle id={id} kind="save">
                    收藏
                  </Toggle>
                  {ownerId === workspace.account.id && (
                    <Press action="activity.visibility" input={{ id, publish: !isShown }}>
                      {isShown ? '结束展示' : '恢复展示'}
                    </Press>
                  )}
                </>
              }
            >
              <Head of={activity} />
              <p>{data.description}</p>
              <small>{[formatConsoleTime(data.startAt), data.location].filter(Boolean).join(' · ')}</small>
            </Row>
          )
        }}
      </EntityRows>
    </>
  )
}
