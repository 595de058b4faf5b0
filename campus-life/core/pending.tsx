import type { ReactNode } from 'react'
import { Link, type LinkProps } from 'react-router'
import type { WorkspaceSnapshot } from '../../contracts/workspace'
import type { HomeAccess } from './chrome/access'

export interface LiveWorkspace {
  data: WorkspaceSnapshot | null
  error: string
  busy: boolean
  mutate: (action: string, input: object) => Promise<boolean>
  refresh: () => Promise<unknown> | void
}
export declare function useWorkspace(period?: number, store?: unknown, enabled?: boolean): LiveWorkspace
export declare function apiRequest<Answer>(path: string, body?: object, signal?: AbortSignal): Promise<Answer>
export declare function loadPrivateImage(url: string): { promise: Promise<string>; release: () => void }
export declare function useBackTarget(fallback?: string): { target: string; back: () => void }
export declare function parentRoute(address: string): string | undefined
export declare function portalHref(target: string): string
export declare function resetSession(writeEpoch?: boolean): void
export declare function runCommand(action: string, input: object): Promise<unknown>
export declare const appWorkspaceStore: { refresh: () => Promise<WorkspaceSnapshot> }
export declare function EntryFrame(props: {
  embedded?: boolean
  error?: string
  onRetry?: () => void
}): ReactNode
export function SharedMediaLink(props: LinkProps & { transitionKey: string }) {
  const { transitionKey: _, ...rest } = props
  return <Link {...rest} />
}
export type { HomeAccess }
