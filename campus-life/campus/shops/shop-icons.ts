import { icons } from '../../core'

/** By the label of a filter, or by what a shop sells. */
export function filterIcon(label: string) {
  if (label.includes('咖啡')) return icons.coffee // stays Chinese: part of the name
  if (label.includes('文创')) return icons.palette // stays Chinese: part of the name
  return { 校外: icons.leaf, 校内: icons.shop, 全部: icons.map }[label] ?? icons.meal
}
