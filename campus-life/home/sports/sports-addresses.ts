const invalidAddress = '体育入口地址无效，请重新连接。'
const bareCode = /^[a-z\d][\w.~-]{15,199}$/i

export function readAddress(text: string) {
  try {
    return new URL(text)
  } catch {
    return null
  }
}

export const originOf = (address: string) => readAddress(address)?.origin

const isSafe = ({ protocol, hostname }: URL) =>
  protocol === 'https:' || (protocol === 'http:' && ['127.0.0.1', 'localhost'].includes(hostname))

/** A page of the sports platform; any other address is refused. */
function platformAddress(text: string, sportsOrigin: string) {
  const address = readAddress(text)
  const isTheirs = address?.origin === originOf(sportsOrigin) && !address?.username && !address?.password
  if (!address || !isTheirs || !isSafe(address)) throw new Error(invalidAddress)
  return address
}

export const checkJoinUrl = (text: string, sportsOrigin: string) => platformAddress(text, sportsOrigin).href

/** The page that is framed; its fragment is the ticket it was given. */
export function checkSportsLaunchUrl(text: string, sportsOrigin: string) {
  const { href, pathname, search, hash } = platformAddress(text, sportsOrigin)
  if (pathname !== '/student/companion.html' || search || !/^#[\w-]{43}$/.test(hash)) {
    throw new Error(invalidAddress)
  }
  return href
}

/** The invitation in what was typed, pasted or scanned: a code, or a link of the sports platform. */
export function parseInviteCode(text: string, sportsOrigin: string) {
  const entered = text.trim()
  if (!entered || entered.length > 2048) throw new Error('请输入邀请码，或扫描老师提供的入班二维码。')
  if (bareCode.test(entered)) return entered

  const address = readAddress(entered)
  if (!address) throw new Error('无法识别邀请码，请检查后重试。')
  if (address.origin !== originOf(sportsOrigin) || address.username || address.password) {
    throw new Error('请使用原体育平台提供的入班二维码。')
  }
  const { searchParams, pathname } = address
  const code =
    searchParams.get('invite') ??
    searchParams.get('invitationCode') ??
    searchParams.get('token') ??
    /^\/(?:join|course-invitations)\/([\w.~-]+)(?:\/join)?\/?$/.exec(pathname)?.[1]
  if (!code || !bareCode.test(code)) throw new Error('二维码中没有有效邀请码，请向老师获取新的二维码。')
  return code
}
