import type { StateCommands } from './calls'

/** A mark that an account sets on something or somebody. */
export interface RelationMark {
  id: string
  kind: 'like' | 'save' | 'participate' | 'follow'
  enabled: boolean
}

export interface RelationCommands {
  'relation.set': { input: RelationMark; answer: RelationMark }
}

export const relationStates = {
  'relation.set': ['id', 'kind'],
} satisfies StateCommands<RelationCommands>
