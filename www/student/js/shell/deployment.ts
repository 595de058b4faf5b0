/*
 * Works out from the address, the public configuration and the stored session how the page is to
 * run. The override is settled first, then the local preview, and both feed the decision whether
 * the system mode is read from the server. A local preview rules that out before the host is even
 * looked at.
 */
import { localStore } from '../store'
import {
  isLoopback,
  LOCAL_PREVIEW_SESSION_KIND,
  localPreviewEnabled,
  localPreviewRequested,
} from './local-preview'

type SystemModeOverride = 'normal' | 'maintenance' | 'planned'

const overrides = ['normal', 'maintenance', 'planned']
const lower = (word: unknown) => String(word ?? '').toLowerCase()

const isOverride = (word: string): word is SystemModeOverride => overrides.includes(word)

/** Testers may choose the system mode in the address; nobody else. */
export function qaSystemModeOverride(environment = 'unknown', requested: string | null = null) {
  const wanted = lower(requested)
  return ['qa', 'local'].includes(lower(environment)) && isOverride(wanted) ? wanted : null
}

interface QueryRule {
  hostname?: string
  appEnv?: string
  override?: string | null
}

export function shouldQuerySystemMode({ hostname = '', appEnv = 'unknown', override = null }: QueryRule) {
  if (isOverride(lower(override))) return false
  // On localhost a missing environment counts as unknown and gives false, while qa on the same
  // host gives true. Any other host gives true even without an environment.
  return !(isLoopback(hostname) && ['', 'unknown'].includes(lower(appEnv)))
}

/** What the address and the deployment decide, once for the life of the page. */
export function readPageSwitches() {
  const { search, hostname } = globalThis.location ?? { search: '', hostname: '' }
  const config = globalThis.__KOLU_PUBLIC_CONFIG__
  const parameters = new URLSearchParams(search)
  const systemModeOverride = qaSystemModeOverride(config?.appEnv, parameters.get('sysmode')?.trim())
  // The stored session keeps a preview going after its parameter has left the address, but the
  // deployment must allow previews in either case.
  const localPreview =
    localPreviewEnabled(config, hostname) &&
    (localPreviewRequested(search) || localStore.getSession()?.kind === LOCAL_PREVIEW_SESSION_KIND)
  return {
    parameters,
    systemModeOverride,
    localPreview,
    remoteSystemMode:
      !localPreview &&
      shouldQuerySystemMode({ hostname, appEnv: config?.appEnv, override: systemModeOverride }),
  }
}
export type PageSwitches = ReturnType<typeof readPageSwitches>
