import { useState } from 'react'
import type { HubAddress } from './use-hub-address'

/** The list that lies over the hub. On one's own page it stands in the address, so Back closes it. */
export function usePanel(address: HubAddress, ownContent: boolean) {
  const [chosen, setChosen] = useState(address.panel)
  const [page, setPage] = useState(1)
  const name = ownContent ? address.panel : chosen
  const [shown, setShown] = useState(name)
  if (shown !== name) {
    setShown(name)
    setPage(1)
  }

  function open(next: string) {
    if (ownContent) address.set({ panel: next })
    else setChosen(next)
  }
  return {
    name,
    page: shown === name ? page : 1,
    setPage,
    open,
    close: () => open(''),
    /** For links that lead away: their address says nothing of the panel. */
    forget: () => setChosen(''),
  }
}

export type HubPanelState = ReturnType<typeof usePanel>
