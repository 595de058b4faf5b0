import { byId, queryElement } from '../shared/page'

/** On a phone the panels lie above and below the map, and what they leave free is little. */
export const isSmall = () => matchMedia('(max-width: 650px)').matches

export const controls = () => byId('panel').querySelectorAll<HTMLInputElement>('button, input, select')

export const say = (text: string) => {
  byId('status').textContent = text
}

export const endWaiting = () => queryElement('main .spinner')?.remove()
