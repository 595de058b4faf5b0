/*
 * Serves the staff list and the single profile from one route, and the id in the query decides
 * between them. Snapshot files are read here and handed down together with the saved ids, which
 * live in this component and so survive moving between list and profile. Retrying raises a shared
 * attempt number that goes into all the file reads.
 */
import { useState, useSyncExternalStore } from 'react'
import { useSearchParams } from 'react-router'
import { Banner, icons, mainStore, ReferenceHeader, translate, useUiLanguage } from '../../core'
import { FacultyList } from './faculty-list'
import { FacultyProfileView } from './faculty-profile'
import {
  type FacultyPortraits,
  type FacultyProfile,
  type FacultySearchIndex,
  useFacultyFile,
} from './snapshot'
import '../campus.css'
import './faculty.css'

/** Those whom the reader keeps for this visit, in the order in which they were saved. */
function useSavedList() {
  const session = useSyncExternalStore(mainStore.session.subscribe, mainStore.session.getSnapshot)
  const owner = session.data?.account?.id ?? ''
  const [saved, setSaved] = useState({ owner, ids: [] as string[] })
  // Ids count only for the account that saved them; after a switch of account the list reads as
  // empty.
  const ids = saved.owner === owner ? saved.ids : []
  // A saved id is removed, a new one goes to the end. The slice keeps the newest 30, so adding to
  // a full list drops the oldest.
  const toggle = (id: string) =>
    setSaved({ owner, ids: ids.includes(id) ? ids.filter((one) => one !== id) : [...ids, id].slice(-30) })
  return { ids, toggle }
}

/** The school's teaching and research staff: a list to browse, and everybody's page. */
export function FacultyDirectory() {
  useUiLanguage()
  const [query] = useSearchParams()
  const [attempt, setAttempt] = useState(0)
  const saved = useSavedList()
  const id = query.get('id') ?? ''
  // The id becomes part of a file name, so only digits pass. Anything else gets the not-found
  // text.
  const isNumber = /^\d+$/.test(id)

  const portraits = useFacultyFile<FacultyPortraits>('portraits.json', true, attempt).file ?? {}
  const index = useFacultyFile<FacultySearchIndex>('search-index.json', !id, attempt)
  const profile = useFacultyFile<FacultyProfile>(`${id}.json`, isNumber, attempt)

  // The way back keeps the filters: ?q=ai&id=12 leads to ?q=ai.
  const list = new URLSearchParams(query)
  list.delete('id')
  const error = !id ? index.error : isNumber ? profile.error : '未找到这位教师的信息。'
  const problem = error && (
    <Banner text={error} tone="bad" icon={icons.alert}>
      <button type="button" className="ui-way" onClick={() => setAttempt(attempt + 1)}>
        {translate('重试')}
      </button>
    </Banner>
  )

  if (!id) {
    return (
      <div className="ref-page">
        <ReferenceHeader title="探索导师" back="/v2/campus" search={false} />
        <FacultyList index={index.file} portraits={portraits} saved={saved.ids} problem={problem} />
      </div>
    )
  }
  return (
    <div className="ref-page">
      <ReferenceHeader
        title="导师档案"
        back={`/v2/campus/faculty${list.size ? `?${list}` : ''}`}
        search={false}
      />
      {problem ? (
        <div className="campus-page">{problem}</div>
      ) : (
        <FacultyProfileView
          key={id}
          profile={profile.file}
          portraits={portraits}
          isSaved={saved.ids.includes(id)}
          onSave={() => saved.toggle(id)}
        />
      )}
    </div>
  )
}
