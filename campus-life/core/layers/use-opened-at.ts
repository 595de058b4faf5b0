import { useState } from 'react'

/** Whether something was opened on this page. Whoever goes on to another finds it closed on the way back, too. */
export function useOpenedAt(address: string) {
  const [openedAt, setOpenedAt] = useState<string | null>(null)
  if (openedAt !== null && openedAt !== address) setOpenedAt(null)
  return [openedAt === address, setOpenedAt] as const
}
