import type { ActionElement, App, SportsAppState } from '../shell/contract'

/**
 * What the check-in needs of the page that it lives in. The client is one such page, the simulation another, so
 * whatever is named here has to work in both.
 */
export type CheckinHost = Pick<
  App,
  | 'ui'
  | 'overlay'
  | 'saveOverlay'
  | '_viewport'
  | 'navDirection'
  | 'render'
  | 'showDialog'
  | 'closeDialog'
  | 'selectTab'
  | 'screenKey'
  | 'isApiMode'
  | 'isLocalPreview'
  | 'isWriteAllowed'
  | 'hasActiveEnrollment'
  | 'reloadApiWorkspace'
> & {
  readonly state: Pick<
    SportsAppState,
    'workspace' | 'authenticated' | 'isLoading' | 'dialog' | 'notificationSheetOpen'
  >
  readonly actions: CheckinActions
}

/** One table for each subject; `screens/checkin.ts` joins them. */
export type CheckinActions = Record<string, CheckinAction>
type CheckinAction = {
  run(app: CheckinHost, element: ActionElement, event: Event): unknown
}['run']
