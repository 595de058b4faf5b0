import type { Editorial } from '../../contracts/activities'

const lengths = { title: 500, description: 4000, host: 500, location: 500, conditions: 1000 }

/** Names the text that the words were written for, so that they are dropped once it changes. */
function inputKey(activity: Partial<Record<keyof typeof lengths, string>>) {
  const input = Object.entries(lengths).map(([field, length]) => [
    field,
    (activity[field as keyof typeof lengths] ?? '').slice(0, length),
  ])
  let hash = 2166136261
  for (const unit of JSON.stringify(Object.fromEntries(input)).split('')) {
    hash = Math.imul(hash ^ unit.charCodeAt(0), 16777619) >>> 0
  }
  return hash.toString(16)
}

export const editorialFor = (
  activity: Parameters<typeof inputKey>[0],
  words: Omit<Editorial, 'provider' | 'inputKey'>,
): Editorial => ({ provider: 'deepseek', inputKey: inputKey(activity), ...words })
