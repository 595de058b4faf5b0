/*
 * Offers the regions in the current language; labels are made anew at each call.
 */
import { tx } from '../i18n'
import { regions } from './region-catalog'

export const studentRegionOptions = () =>
  regions.map(({ code, zh, en }) => ({ value: code, label: tx(zh, en) }))

export const studentRegionLabel = (code: string) =>
  studentRegionOptions().find(({ value }) => value === code)?.label ?? tx('未填写', 'Not provided')
