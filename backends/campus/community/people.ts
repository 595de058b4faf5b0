/*
 * Answers who has blocked whom, who follows whom and which duties an account has. Blocks live in a
 * map that the campus owns, one entry per direction, while follows are read from
 * `campus.relations`. `areApart` asks for a block in both directions; the lists are read in stored
 * order and then turned round.
 */
import type { Account, Campus } from '../campus'

interface Block {
  by: string
  target: string
}

/**
 * The direction is part of the key: a blocking b gives `a b`, and b blocking a is an entry of its
 * own.
 */
const nameOf = ({ by, target }: Block) => `${by} ${target}`
const blocks = (campus: Campus) => campus.own('community blocks', () => new Map<string, Block>())

export function setBlock(campus: Campus, block: Block, enabled: boolean) {
  const name = nameOf(block)
  // A repeated block keeps its entry and place; one lifted and set again moves to the end, so
  // `blockedBy` names it first.
  if (!enabled) blocks(campus).delete(name)
  else if (!blocks(campus).has(name)) blocks(campus).set(name, block)
}

export const hasBlocked = (campus: Campus, by: string, target: string) =>
  blocks(campus).has(nameOf({ by, target }))

/** One of the two has blocked the other: they neither see nor reach each other. */
export const areApart = (campus: Campus, one: string, other: string) =>
  hasBlocked(campus, one, other) || hasBlocked(campus, other, one)

/** The latest first. */
export const blockedBy = (campus: Campus, accountId: string) =>
  [...blocks(campus).values()].flatMap(({ by, target }) => (by === accountId ? [target] : [])).reverse()

export function forgetBlocks(campus: Campus, accountId: string) {
  for (const block of blocks(campus).values()) {
    if (block.by === accountId || block.target === accountId) blocks(campus).delete(nameOf(block))
  }
}

export const follows = (campus: Campus, accountId: string, targetId: string) =>
  campus.relations.some(
    (one) => one.kind === 'follow' && one.accountId === accountId && one.entityId === targetId,
  )

/** The people an account follows, the latest first; clubs are followed too, but are no people. */
export const followedBy = (campus: Campus, accountId: string) =>
  campus.relations
    .flatMap(({ kind, accountId: by, entityId }) =>
      kind === 'follow' && by === accountId && campus.accounts.has(entityId) ? [entityId] : [],
    )
    .reverse()

export const followersOf = (campus: Campus, accountId: string) =>
  campus.relations
    .flatMap(({ kind, accountId: by, entityId }) => (kind === 'follow' && entityId === accountId ? [by] : []))
    .reverse()

/**
 * `||` and not `??`, so that an empty nickname falls back to the name.
 */
export const shownName = (account?: Account) => account?.nickname || account?.name || '校园成员'

export const isOperator = ({ roles }: Account) =>
  roles.some((role) => role === 'operator' || role === 'superadmin')

export const isReviewer = ({ roles }: Account) =>
  roles.some((role) => role === 'reviewer' || role === 'superadmin')
