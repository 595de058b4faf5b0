/*
 * Turns a plain click on a router link into a navigation that runs inside startSharedTransition.
 * The caller's onClick goes first and can stop everything with preventDefault; then the picture is
 * looked up, and beforeNavigate and navigate run one after the other in the update callback.
 */
import type { MouseEvent } from 'react'
import { Link, type LinkProps, useNavigate } from 'react-router'
import { opensElsewhere } from './opens-elsewhere'
import { markedElements } from './shared-elements'
import { startSharedTransition } from './shared-transition'

interface Props extends LinkProps {
  transitionKey: string
  reverse?: boolean
  /** The page begins at its top, also where somebody had scrolled down before. */
  resetScroll?: boolean
  beforeNavigate?(): void
}

/** A link whose picture flies into the page it opens. */
export function SharedMediaLink({
  transitionKey: key,
  reverse = false,
  resetScroll = false,
  beforeNavigate,
  onClick,
  ...link
}: Props) {
  const navigate = useNavigate()

  function open(event: MouseEvent<HTMLAnchorElement>) {
    onClick?.(event)
    if (event.defaultPrevented || opensElsewhere(event) || link.target === '_blank') return
    event.preventDefault()
    // The surrounding card is searched before the whole document, so a key that occurs in two
    // lists picks the picture beside the click. On the way back the page's target element is taken
    // instead.
    const around = event.currentTarget.closest('article, section, .community-hub')
    const source = reverse
      ? markedElements('target', key)[0]
      : ((around && markedElements('media', key, around)[0]) ?? markedElements('media', key)[0])
    startSharedTransition(
      key,
      () => {
        beforeNavigate?.()
        navigate(link.to, { state: { ...link.state, beginsAtTop: resetScroll }, replace: link.replace })
      },
      { source, reverse },
    )
  }

  return <Link {...link} data-shared-trigger={reverse ? undefined : key} onClick={open} />
}
