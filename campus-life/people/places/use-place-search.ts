/*
 * Holds the state of a place search: words and city lead to a list of results, a point on the map
 * leads to one selected place. The word search runs as an effect, the lookup of a point by calling
 * resolve, and each question has its own AbortController, checked after every wait. Both write to
 * one status line. Changing words or city drops results, selection and any running lookup.
 */
import { useEffect, useRef, useState } from 'react'
import type { MapPlace } from '../../../contracts/places'
import { placesAt, searchMapPlaces } from './map-service'

const isSame = (one: [number, number], other: [number, number]) =>
  one.every((degrees, axis) => Math.abs(degrees - other[axis]!) < 0.000001)

/** Finds places by words and by their point on the map; only the latest question counts. */
export function usePlaceSearch(first: string) {
  const [words, setWords] = useState(first)
  const [city, setCity] = useState('vu')
  const [round, setRound] = useState(0)
  const [results, setResults] = useState<MapPlace[]>([])
  const [isSearching, setSearching] = useState(false)
  const [selection, setSelection] = useState<MapPlace>()
  const [isResolving, setResolving] = useState(false)
  const [status, setStatus] = useState('')
  const chosen = useRef<MapPlace>(undefined)
  const reverse = useRef<AbortController>(undefined)

  const stopResolving = () => reverse.current?.abort()
  useEffect(() => () => reverse.current?.abort(), [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new round asks the same once more
  useEffect(() => {
    if (words.trim().length < 2) {
      setResults([])
      setSearching(false)
      return
    }
    const question = new AbortController()
    setSearching(true)
    // Waits for a pause in typing: each change within 600 ms clears the timer, so only the last
    // words are sent.
    const wait = setTimeout(async () => {
      try {
        const places = await searchMapPlaces(words, city, question.signal)
        if (question.signal.aborted) return
        setResults(places)
        setStatus('')
      } catch (error) {
        if (!question.signal.aborted) setStatus((error as Error).message)
      }
      if (!question.signal.aborted) setSearching(false)
    }, 600)
    return () => {
      clearTimeout(wait)
      question.abort()
    }
  }, [words, city, round])

  /** Nothing is known any more of the middle of the map. */
  function forget() {
    stopResolving()
    setSelection(undefined)
  }

  async function resolve(center: [number, number]) {
    forget()
    const question = new AbortController()
    reverse.current = question
    setResolving(true)
    await new Promise((done) => setTimeout(done, 450))
    // An aborted question leaves isResolving alone, because whoever aborted it, be it a newer
    // lookup, a choice or new words, has set it already.
    if (question.signal.aborted) return
    try {
      const [found] = await placesAt(center, question.signal)
      if (question.signal.aborted) return
      const last = chosen.current
      // If the middle is again the chosen result, within a millionth of a degree on both axes, its
      // own name is kept. Otherwise the first place found takes the exact middle as its
      // coordinates.
      const known =
        last && isSame(last.coordinates, center) ? last : found && { ...found, coordinates: center }
      setSelection(known)
      setStatus(known ? '' : '未能识别这个位置，请移动地图或搜索地址。')
    } catch (error) {
      if (question.signal.aborted) return
      setStatus((error as Error).message)
    }
    setResolving(false)
  }

  /** Other words ask for another place. */
  function type(change: () => void) {
    change()
    chosen.current = undefined
    forget()
    setResolving(false)
    setResults([])
    setStatus('')
  }

  return {
    words,
    city,
    results,
    isSearching,
    selection,
    isResolving,
    status,
    setStatus,
    resolve,
    setWords: (next: string) => type(() => setWords(next)),
    setCity: (next: string) => type(() => setCity(next)),
    searchAgain: () => setRound(round + 1),
    leave() {
      // Counts as resolving before any request is sent, so nothing can be confirmed while the map
      // moves; resolve takes over once it rests.
      forget()
      setResolving(true)
    },
    choose(place: MapPlace) {
      stopResolving()
      chosen.current = place
      setSelection(place)
      setResolving(false)
    },
  }
}
