import { useEffect, useState } from 'react'
import type { AssistantTurn } from './turns'

/** Copies answers; for a moment the one that was copied is known by its id. */
export function useCopying() {
  const [copied, setCopied] = useState('')
  const [failure, setFailure] = useState('')
  useEffect(() => {
    if (!copied) return
    const timer = setTimeout(() => setCopied(''), 2200)
    return () => clearTimeout(timer)
  }, [copied])

  async function copy({ id, body }: AssistantTurn) {
    try {
      await navigator.clipboard.writeText(body)
      setCopied('')
      setTimeout(() => setCopied(id))
      setFailure('')
    } catch {
      setFailure('复制失败，请选择回答文字后复制。')
    }
  }
  return { copied, copy, failure, forgetFailure: () => setFailure('') }
}
