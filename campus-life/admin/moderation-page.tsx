// stays Chinese: as the console
import { ContentAppealsPanel, RejectedSubmissionsPanel } from '../community'

/** What reviewers look at a second time: notes that were kept back, and appeals. */
export const ModerationPage = () => (
  <div className="ui-page">
    <section className="ui-section">
      <h2 className="ui-head">拒绝投稿复核</h2>
      <RejectedSubmissionsPanel review />
    </section>
    <section className="ui-section">
      <h2 className="ui-head">申诉复核</h2>
      <ContentAppealsPanel review />
    </section>
  </div>
)
