/*
 * Ties a community store to React. The hook keeps one store for the life of the component, draws
 * from its snapshots, starts it for the current feed address and passes window events on to it.
 * What it returns joins the current view with the store's actions.
 */
import { useEffect, useMemo, useState, useSyncExternalStore } from 'react'
import { useNavigate } from 'react-router'
import type { CommunityFeedPage } from '../../contracts/community'
import {
  apiRequest,
  cancelSharedTransition,
  invalidateCommunityFeed,
  mainStore,
  runCommand,
  takeFirstList,
  ttlCache,
  WORKSPACE_UPDATED_EVENT,
} from '../core'
import { type CommunityServices, createCommunityStore } from './community-store'
import { type FeedQuery, feedPagePath, feedPath } from './feed-path'

/**
 * signIn is left out because it needs navigate, which exists only inside the hook.
 */
const services: Omit<CommunityServices, 'signIn'> = {
  read: <Answer>(path: string, options?: { force: boolean }) => apiRequest<Answer>(path, undefined, options),
  run: (action, input) => runCommand(action, input),
  accountId: () => mainStore.session.getSnapshot().data?.account?.id ?? '',
  cache: ttlCache,
  invalidateFeeds: invalidateCommunityFeed,
  stopTransition: cancelSharedTransition,
}

/** A list of notes, the note that is open above it, and all that can be done with them. */
export function useCommunityBackend(query: FeedQuery = {}) {
  const navigate = useNavigate()
  const base = feedPath(query)
  // A later query makes no new store; the effect below stops this one and starts it again with the
  // new base.
  const [store] = useState(() => {
    const signIn = () => navigate('/v2/login', { replace: true, state: { returnTo: '/v2/community' } })
    const readAhead = takeFirstList(feedPagePath(base)) as CommunityFeedPage | undefined
    return createCommunityStore({ ...services, signIn }, base, readAhead)
  })
  const view = useSyncExternalStore(store.subscribe, store.getSnapshot)

  useEffect(() => {
    const stop = store.start(base)
    // The store's functions are handed over bare, so they must work without this and stay the same
    // objects, or removal would miss them.
    window.addEventListener('focus', store.noteFocus)
    window.addEventListener('online', store.noteOnline)
    window.addEventListener(WORKSPACE_UPDATED_EVENT, store.noteUpdate)
    return () => {
      stop()
      window.removeEventListener('focus', store.noteFocus)
      window.removeEventListener('online', store.noteOnline)
      window.removeEventListener(WORKSPACE_UPDATED_EVENT, store.noteUpdate)
    }
  }, [store, base])

  // The object changes only with the store or its view, so other renders do not disturb what
  // depends on it.
  return useMemo(() => {
    const { refresh, loadMore, loadPost, clearPost, preparePost, recordOpen, mutate, forgetRefusal } = store
    return { ...view, refresh, loadMore, loadPost, clearPost, preparePost, recordOpen, mutate, forgetRefusal }
  }, [store, view])
}

export type CommunityBackend = ReturnType<typeof useCommunityBackend>
