/*
 * Draws the join step in which a school email address is proven. It has two looks, chosen by
 * challengeId: while that is null, the form ends in one submit button that sends a code;
 * afterwards sending moves to a secondary button, and a code field with its own submit button
 * appears. Nothing here changes state: typing and clicks leave as joinConfirm action names.
 */
import { settings } from '../../../../settings'
import { tx } from '../i18n'
import { html } from '../markup'
import { codeAttributes, form, mailAttributes, textField } from './fields'
import type { JoinConfirmState } from './join-state'
import { errorPanel, submitButton } from './pieces'

/** First the address is proven; the form for the student follows. */
export function joinEmailStep({ email, emailCode, challengeId, verifyingEmail, error }: JoinConfirmState) {
  // Both looks use this label and action, so sending again runs the same handler as the first
  // time. The later button has type="button", so pressing Enter in a field does not trigger it.
  const send = { label: tx('发送验证码', 'Send code'), action: 'joinConfirm.sendEmail' }
  return html`<h2 class="headline-small">${tx('验证学校邮箱', 'Verify school email')}</h2>
    <p class="hint-line">${tx(
      '先验证学校邮箱，再填写或确认学生信息，最后正式入班。',
      'Verify your school email, confirm your student details, then join the course.',
    )}</p>
    ${form(html`${textField({
      id: 'join-email',
      label: tx('学校邮箱', 'School email'),
      value: email,
      input: 'joinConfirm.email',
      disabled: verifyingEmail,
      attributes: mailAttributes,
      placeholder: `a123456789@${settings.schoolMailDomain}`,
    })}
    ${
      challengeId === null
        ? submitButton({ ...send, busy: verifyingEmail })
        : html`<button type="button" class="tonal-btn wide" data-action="${send.action}"${verifyingEmail ? ' disabled' : ''}>${send.label}</button>
      ${textField({
        id: 'join-emailCode',
        label: tx('验证码', 'Verification code'),
        value: emailCode,
        input: 'joinConfirm.code',
        disabled: verifyingEmail,
        attributes: html`${codeAttributes} data-digits`,
        placeholder: tx('4–10 位数字', '4–10 digits'),
      })}
      ${submitButton({
        label: tx('验证邮箱并继续', 'Verify email and continue'),
        action: 'joinConfirm.verifyEmail',
        busy: verifyingEmail,
      })}`
    }
    ${errorPanel(error)}`)}`
}
