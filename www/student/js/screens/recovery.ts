/*
 * Draws the help page for students who can't use their verified email, and leads back from it. The
 * page takes no input and sends nothing: it says whom to contact and what to have ready. The top
 * bar and the button at the bottom share one action, so both ways back behave alike.
 */
import { tx } from '../i18n'
import { html } from '../markup'
import type { ActionTable } from '../shell/contract'
import { topBar } from './pieces'

export const renderRecoveryRequest = () =>
  html`<div class="screen sign-in form-page" data-scroll-key="recovery">
    ${topBar({ back: 'recovery.back', title: tx('邮箱登录帮助', 'Email sign-in help') })}
    <h1 class="headline-small">${tx('无法使用已验证邮箱？', 'Can’t use your verified email?')}</h1>
    <p class="lead">${tx(
      '学生端没有手机号、短信验证码或自助账户恢复入口。请联系学校体育教学部或账户管理员核验身份并处理邮箱。',
      'The student client has no phone, SMS-code, or self-service account-recovery flow. Contact the sports office or account administrator to verify your identity and resolve the email account.',
    )}</p>
    <section class="ui-card">
      <h2 class="title-medium">${tx('联系时请准备', 'Information to prepare')}</h2>
      <p class="muted">${tx(
        '学号、姓名、学校邮箱，以及页面显示的错误码和 requestId。请勿发送密码、验证码、Token 或完整环境配置。',
        'Provide your student ID, name, university email, and any error code/requestId shown on screen. Do not send passwords, verification codes, tokens, or full environment configuration.',
      )}</p>
    </section>
    <button type="button" class="primary-btn wide" data-action="recovery.back">${tx('返回邮箱登录', 'Back to email sign-in')}</button>
  </div>`

export const recoveryActions: ActionTable = {
  'recovery.back'(app) {
    // The flag and the direction are both set before render, which draws from the state as it
    // stands at that moment.
    app.state.showRecoveryRequest = false
    app.navDirection = 'back'
    app.render()
  },
}
