// stays Chinese: as the tools
import type { ComponentProps, ReactNode } from 'react'
import { ErrorLine } from '../../core'
import { StaffPages } from '../staff-list'
import type { useStaffRead } from '../use-staff-read'
import { Reading } from './pieces'

/** What a tool works through, and beside it what is open. */
export function DeskList({
  of,
  list: { data, error, isReading },
  refusal = '',
  none,
  look = '',
  beside,
  children,
  ...pages
}: {
  /** What the rows are, for whoever waits for them. */
  of: string
  list: Pick<ReturnType<typeof useStaffRead>, 'data' | 'error' | 'isReading'>
  /** What went wrong with the last thing done. */
  refusal?: string
  /** Said when there are no rows. */
  none: string
  look?: string
  beside: ReactNode
  children: ReactNode[] | undefined
} & Omit<ComponentProps<typeof StaffPages>, 'children' | 'isReading' | 'isOpen'>) {
  return (
    <>
      <ErrorLine text={refusal || error} />
      {data === null && !error && <Reading what={of} />}
      {data !== null && (
        <div className={`mod-split ${look}`} data-open={beside ? '' : undefined}>
          <StaffPages isReading={isReading} isOpen={Boolean(beside)} {...pages}>
            {children?.length === 0 && <p className="mod-none">{none}</p>}
            <ul className="mod-list">{children}</ul>
          </StaffPages>
          {beside}
        </div>
      )}
    </>
  )
}
