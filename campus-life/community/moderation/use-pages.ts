import { useCallback, useEffect, useRef, useState } from 'react'
import { apiRequest, messageOf } from '../../core'
import { useGovernancePolling } from './governance'

/** What is open stays in its list though newer entries push it to another page: what is typed there stays too. */
export const withOpen = <Item extends { id: string }>(items: Item[] = [], open: Item | null) =>
  open && !items.some(({ id }) => id === open.id) ? [...items, open] : items

/** A list that is read page by page. Many reads may be under way: what comes late doesn't replace what is newer. */
export function usePages<Page>(address: string, polls: boolean) {
  const [number, setNumber] = useState(1)
  const [page, setPage] = useState<Page | null>(null)
  const [error, setError] = useState('')
  const [busy, setBusy] = useState(false)
  const isActing = useRef(false)
  const asked = useRef(0)
  const shown = useRef(0)

  const load = useCallback(async () => {
    asked.current += 1
    const mine = asked.current
    try {
      const answer = await apiRequest<Page>(`${address}page=${number}`, undefined, { force: true })
      if (mine < shown.current) return
      shown.current = mine
      setPage(answer)
      setError('')
    } catch (failure) {
      // stays Chinese: as the panels
      if (mine >= shown.current) setError(messageOf(failure, '读取失败'))
    }
  }, [address, number])

  useEffect(() => {
    setPage(null)
    void load()
    return () => {
      shown.current = asked.current + 1
    }
  }, [load])
  useGovernancePolling(load, polls)

  /** One action at a time, after which the list is read again. What went wrong stands where reading errors do. */
  async function act(action: () => Promise<unknown>, otherwise: string) {
    if (isActing.current) return
    isActing.current = true
    setBusy(true)
    try {
      await action()
      await load()
    } catch (failure) {
      setError(messageOf(failure, otherwise))
    } finally {
      isActing.current = false
      setBusy(false)
    }
  }

  return { page, number, turnTo: setNumber, error, setError, load, busy, act }
}
