/*
 * Takes an invitation, typed or scanned, and opens the sports platform with it in a new window.
 * The hook holds the text and the join action, while JoinClass draws the form, so the text lives
 * with whoever calls the hook and outlasts the form. Joining parses the code, opens a blank
 * window, asks the backend for a launch address, checks it and only then sends the window there.
 */
import { useEffect, useRef, useState } from 'react'
import type { MovementState } from '../../../contracts/movement'
import { Field, Icon, translate, type useTask, useUiLanguage } from '../../core'
import { InviteScanner } from './invite-scanner'
import { movementCommand } from './movement-command'
import { checkJoinUrl, parseInviteCode } from './sports-addresses'
import { qrCode } from './sports-icons'

/** The invitation, and the way with it to the sports platform, which does the rest in a window of its own. */
export function useJoining({ run }: ReturnType<typeof useTask>, movement: MovementState | undefined) {
  const [invite, setInvite] = useState('')
  const isHere = useRef(true)
  useEffect(() => {
    // React's strict mode runs the cleanup and then the effect again on the same ref; without this
    // line the flag would stay false.
    isHere.current = true
    return () => {
      isHere.current = false
    }
  }, [])

  const join = () =>
    run(async () => {
      if (!movement) return
      const { sportsOrigin } = movement
      // Parsed before the window opens, so that a bad code throws without leaving a blank page
      // behind.
      const code = parseInviteCode(invite, sportsOrigin)
      const opened = window.open('', '_blank') // a browser allows it only within the press
      if (!opened) throw new Error('浏览器阻止了新窗口，请允许弹出窗口后重试。')
      // Cuts the new page's handle on this one before it is sent anywhere.
      opened.opener = null
      try {
        const { url } = await movementCommand('launch', { destination: 'join', invite: code })
        const address = checkJoinUrl(url, sportsOrigin)
        // Whoever left during the request gets no platform page; the blank window is closed
        // instead.
        if (isHere.current) opened.location.replace(address)
        else opened.close()
      } catch (error) {
        // A failed launch or a refused address closes the blank window, and the error goes on to
        // run.
        opened.close()
        throw error
      }
    }, '打开失败，请重试。')

  return { invite, setInvite, join }
}

export function JoinClass({
  sportsOrigin,
  joining: { invite, setInvite, join },
  busy,
}: {
  sportsOrigin: string
  joining: ReturnType<typeof useJoining>
  busy: boolean
}) {
  useUiLanguage()
  const [scannerOpen, setScannerOpen] = useState(false)
  return (
    <section className="sport-entry sport-join">
      <h2 className="ui-display">{translate('和你的体育班级连接')}</h2>
      <p>{translate('扫描老师提供的入班二维码，或粘贴邀请链接。')}</p>
      <button type="button" className="ui-btn" disabled={busy} onClick={() => setScannerOpen(true)}>
        <Icon of={qrCode} />
        {translate('打开相机扫码')}
      </button>
      <p className="sport-or">{translate('或输入邀请码')}</p>
      <form
        onSubmit={(event) => {
          event.preventDefault()
          void join()
        }}
      >
        <Field
          label="邀请码 / 邀请链接"
          autoComplete="off"
          autoCapitalize="none"
          spellCheck={false}
          maxLength={2048}
          placeholder="粘贴老师提供的邀请码或链接"
          value={invite}
          onChange={(event) => setInvite(event.target.value)}
        />
        <button type="submit" className="ui-btn is-primary" disabled={busy || !invite.trim()}>
          {translate(busy ? '正在打开…' : '查看班级并加入')}
        </button>
      </form>
      <p className="sport-later">{translate('在体育平台确认班级信息后完成入班。')}</p>
      {scannerOpen && (
        <InviteScanner
          sportsOrigin={sportsOrigin}
          onClose={() => setScannerOpen(false)}
          onCode={(code) => {
            // A scan only fills the field. The student still presses the button, and that press is
            // what lets join open a window.
            setInvite(code)
            setScannerOpen(false)
          }}
        />
      )}
    </section>
  )
}
