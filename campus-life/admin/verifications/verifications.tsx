/*
 * Draws the review screen with one tab for alumni and one for club members, both fed by a single
 * live object from useApplications. It passes through three gates in order: no data yet, no
 * fitting role, then the tabs. The club rows are worked out once per render and serve both the
 * tab's count and its list. Decisions and reloads go through the same live object, so its error is
 * shared by the two tabs.
 */
import { useState } from 'react'
import {
  alumniState,
  Banner,
  EmptyState,
  icons,
  LoadingText,
  StaffTabs,
  translate,
  useUiLanguage,
} from '../../core'
import { AlumniReviewPanel } from '../../people'
import { ClubApplications } from './club-applications'
import { clubCertificationRows } from './club-certifications'
import { useApplications } from './use-applications'
import '../admin.css'

const isPending = ({ status }: { status: string }) => status === 'pending'

/** Who has graduated here, and who speaks for a club: decided by reviewers and super administrators. */
export function AdminVerifications() {
  useUiLanguage()
  const live = useApplications()
  const [tab, setTab] = useState<'alumni' | 'club'>('alumni')
  const { data, error } = live

  // An error that comes while data is there doesn't end up here; it travels on in live.
  if (!data) {
    return (
      <div>
        <Banner text={error} tone="bad">
          <button type="button" className="ui-btn is-small" onClick={live.refresh}>
            {translate('重试')}
          </button>
        </Banner>
        {!error && (
          <p role="status">
            <LoadingText value={translate('正在读取认证申请…')} />
          </p>
        )}
      </div>
    )
  }
  // Comes after the data check, since roles are read from the data; either role alone is enough.
  if (!data.account.roles.some((role) => role === 'reviewer' || role === 'superadmin')) {
    return <EmptyState icon={icons.lock} title="需要审核员或超级管理员职责。" />
  }

  const rows = clubCertificationRows(data)
  return (
    <div>
      <p className="admin-lead">
        <small>IDENTITY REVIEW</small>
      </p>
      <StaffTabs
        label={translate('认证分类')}
        value={tab}
        items={[
          { id: 'alumni', label: '校友认证', count: alumniState(data).profiles.filter(isPending).length },
          { id: 'club', label: '社团成员', count: rows.filter(isPending).length },
        ]}
        onChange={(next) => {
          setTab(next)
          // What was refused there isn't said here.
          if (error) live.refresh()
        }}
      />
      {tab === 'alumni' ? <AlumniReviewPanel live={live} /> : <ClubApplications rows={rows} live={live} />}
    </div>
  )
}
