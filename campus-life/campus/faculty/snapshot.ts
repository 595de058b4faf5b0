import { useEffect, useState } from 'react'
import { canPrefetch } from '../../core'

/** Somebody as the list knows them. */
export interface FacultySummary {
  id: string
  name: string
  nameEn: string
  title: string
  administrativeTitle: string
  units: string[]
  research: string
  education?: string
  /** Words that only the search reads. */
  searchText?: string
  source: string
}

export interface FacultySearchIndex {
  retrievedAt: string
  profiles: FacultySummary[]
}

export type FacultyPortraits = Record<string, { src: string }>

export interface FacultyProfile extends FacultySummary {
  retrievedAt: string
  sections: { title: string; language: 'cn' | 'en'; items: { text: string }[] }[]
  email?: string
  office?: string
  telephone?: string
}

/** The folder carries the day on which the school's pages were read, so a new snapshot has a new address. */
export const SNAPSHOT_FOLDER = '/assets/kolu-faculty-20261031/'
const tag = '20261031-explore'
const lifetime = 15 * 60_000
const capacity = 32
export const UNREADABLE = '师资信息暂时无法读取，请重试。'

const files = new Map<string, { expires: number; read: Promise<unknown> }>()

async function request(name: string) {
  const answer = await fetch(`${SNAPSHOT_FOLDER}${name}?snapshot=${tag}`, {
    signal: AbortSignal.timeout(15_000),
  })
  if (!answer.ok || !answer.headers.get('content-type')?.includes('json')) throw new Error(UNREADABLE)
  return answer.json()
}

/** One file of the snapshot. Whoever asks for the same one shares the request; what failed is asked for again. */
export function fetchFacultyFile<File>(name: string) {
  const known = files.get(name)
  if (known && known.expires > Date.now()) return known.read as Promise<File>

  const file = { expires: Date.now() + lifetime, read: request(name) }
  file.read.catch(() => files.get(name) === file && files.delete(name))
  files.set(name, file)
  if (files.size > capacity) {
    const oldest = [...files.keys()].find((one) => one !== 'search-index.json' && one !== 'portraits.json')
    files.delete(oldest!)
  }
  return file.read as Promise<File>
}

/** Reads a person's file before it is asked for, unless the line is slow or counted. */
export function prefetchFacultyProfile(id: string) {
  if (canPrefetch()) fetchFacultyFile(`${id}.json`).catch(() => {})
}

/** A file for the screen: kept once it is there, and read only while it is wanted. */
export function useFacultyFile<File>(name: string, isWanted: boolean, attempt: number) {
  const [known, setKnown] = useState<{ name: string; file?: File; failed?: number }>()
  const current = known?.name === name ? known : undefined
  const isMissing = isWanted && !current?.file

  useEffect(() => {
    if (!isMissing) return
    let isLate = false
    fetchFacultyFile<File>(name).then(
      (file) => !isLate && setKnown({ name, file }),
      () => !isLate && setKnown({ name, failed: attempt }),
    )
    return () => {
      isLate = true
    }
  }, [name, isMissing, attempt])

  return { file: current?.file, error: current?.failed === attempt ? UNREADABLE : '' }
}
