/*
 * Offers to connect school data in a dialog that stays hidden until a fresh session read suggests
 * it. Agreeing swaps the question for the connection panel, which reports back when it is busy and
 * when it has connected. The dialog's close action and its first button share one handler, which
 * either hides the dialog at once or has the refusal saved first.
 */
import { useEffect, useRef, useState } from 'react'
import { apiRequest, ErrorLine, mainStore, TrappedModal, translate, useTask, useUiLanguage } from '../core'
import { SchoolSyncPanel } from './school-sync-panel'

/** Offers the school account once; whoever doesn't want it now finds it in the settings. */
export function SchoolSyncPrompt({ accountId }: { accountId: string }) {
  useUiLanguage()
  const [visible, setVisible] = useState(false)
  const [expanded, setExpanded] = useState(false)
  const [connected, setConnected] = useState(false)
  const { busy: saving, error, setError, run } = useTask()
  const [panelBusy, setPanelBusy] = useState(false)
  const body = useRef<HTMLDivElement>(null)

  // The button that was pressed has gone; the keyboard goes on in the form.
  useEffect(() => {
    if (expanded) body.current?.querySelector('input')?.focus()
  }, [expanded])

  useEffect(() => {
    let current = true
    mainStore.session.read({ force: true }).then(
      ({ account, schoolSyncSuggested }) => {
        // The session may belong to another account by now, so the id is compared again. Anything
        // but a literal true counts as no suggestion, and a failed read leaves the dialog hidden.
        if (current && account?.id === accountId) setVisible(schoolSyncSuggested === true)
      },
      () => {},
    )
    return () => {
      current = false
    }
  }, [accountId])

  function defer() {
    // Closing now would unmount the panel in the middle of its work.
    if (panelBusy) return
    // Once connected there is nothing to put off, so no command is sent.
    if (connected) return setVisible(false)
    run(async () => {
      const answer = await apiRequest('/api/learning/command', { operation: 'school-sync.defer', input: {} })
      // Without a confirmed save the dialog stays open, so the choice can be made again.
      if (answer.saved !== true) throw new Error('选择尚未保存，请重试。')
      setVisible(false)
    }, '选择保存失败，请重试。')
  }

  if (!visible) return null
  return (
    <TrappedModal title={expanded ? '同步学校信息' : '要同步课程和DDL吗？'} onClose={defer}>
      <div ref={body} className="ui-sheet-body">
        {expanded ? (
          <SchoolSyncPanel
            accountId={accountId}
            onBusyChange={setPanelBusy}
            onConnected={() => setConnected(true)}
          />
        ) : (
          <p className="ui-soft">
            {translate('输入本人学校账号和密码，即可同步课程、DDL及MIS课表。也可以稍后在设置中连接。')}
          </p>
        )}
        <ErrorLine text={error} />
      </div>
      <div className="ui-sheet-foot">
        <button type="button" className="ui-btn ui-grow" disabled={saving || panelBusy} onClick={defer}>
          {translate(saving ? '正在保存…' : connected ? '完成' : '稍后再说')}
        </button>
        {!expanded && (
          <button
            type="button"
            className="ui-btn is-primary ui-grow"
            disabled={saving}
            onClick={() => {
              // The message of a failed deferral would otherwise stay under the panel.
              setError('')
              setExpanded(true)
            }}
          >
            {translate('立即同步')}
          </button>
        )}
      </div>
    </TrappedModal>
  )
}
