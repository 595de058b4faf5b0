import { useRef, useState } from 'react'
import { useLeaveGuard } from '../moving/use-leave-guard'
import { translate } from '../words/language'

/** For forms that close in passing, by Escape or a press beside them: what was typed is given up by the second one. */
export function useAskToClose(close: () => void) {
  const isTyped = useRef(false)
  const [isAsked, setAsked] = useState(false)

  function ask() {
    isTyped.current = false
    setAsked(true)
  }
  useLeaveGuard(() => !isTyped.current, ask)

  return {
    askToClose: () => (isTyped.current ? ask() : close()),
    /** Said instead of closing. */
    question: isAsked ? translate('修改还没有保存，再关闭一次就会放弃。') : '',
    noteTyping(typed = true) {
      isTyped.current = typed
      setAsked(false)
    },
  }
}
