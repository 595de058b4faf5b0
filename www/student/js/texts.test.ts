/*
 * Checks the small helpers that turn values into what a student reads: texts, markup, semester
 * names, drawings and upload progress, along with the stored settings. The language is one setting
 * shared by the tests, so it goes back to Chinese after each. The browser's storage is replaced in
 * one test and put back at its end.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { createStorage } from './api/local-backend'
import { uploadProgressHtml, uploadProgressLabel } from './checkin/media/upload-progress'
import { SPORT_OPTIONS } from './checkin/sports-catalog'
import { semesterDisplayName } from './courses/semester'
import { setLanguage, t } from './i18n'
import { icon } from './icons'
import { type Content, html } from './markup'
import { localStore } from './store'
import { esc, fieldControlAttrs, fieldSupport, segmented } from './ui'

afterEach(() => setLanguage('zh'))

// In a replacement string $& and $1 stand for parts of the match. They have to come out unchanged
// here, which a plain replace with the argument as its text wouldn't give.
test('arguments enter a text as they are; a missing one leaves its place', () => {
  expect(t('dashboard_greeting', "$& $1 '")).toBe("你好，$& $1 '")
  setLanguage('en')
  expect(t('notification_unread_count', 3)).toBe('3 unread')
  expect(t('update_required_message', '1', '2')).toBe(
    'Version 1 is no longer supported. Update to version 2 or later.%3$s',
  )
  // Only the exact code switches to English here, while localStore reads a stored 'en-US' as 'en'.
  setLanguage('en-US')
  expect(t('common_back')).toBe('返回')
})

test('plain and JSON entries never touch each other; broken ones go, odd ones read as their default', () => {
  const storage = createStorage()
  vi.stubGlobal('localStorage', storage)
  // Writes past localStore with the prefix spelled out, so entries can be put in that its setters
  // would never write.
  const put = (name: string, value: string) => storage.setItem(`kolu.student.web.${name}`, value)
  put('language', '"en-US"')
  put('themeMode', '"sepia"')
  put('workspaceOverlay', '{"healthReminderAck":"yes","more":1}')
  put('organizationCode', 'KOLU')
  expect([localStore.getLanguage(), localStore.getThemeMode(), localStore.getOverlay()]).toEqual([
    'en',
    'light',
    { healthReminderAck: false },
  ])
  // Without the quotes this isn't JSON: the read gives the default and removes the entry, hence
  // the null.
  put('language', 'en')
  expect([localStore.getLanguage(), storage.getItem('kolu.student.web.language')]).toEqual(['zh', null])
  localStore.setHelpArticles('EN', [], 'u1')
  expect(storage.getItem('kolu.student.web.helpArticles.u1.en')).toBe('[]')
  expect([localStore.clearAccountData(''), storage.getItem('kolu.student.web.organizationCode')]).toEqual([
    false,
    'KOLU',
  ])
  vi.unstubAllGlobals()
})

// A display name wins over the year and is trimmed. Terms are known in spite of hyphens and
// capitals, an unknown one is shown as it stands, and no semester gives the caller's fallback.
test.each([
  [{ displayName: ' 秋季 ', academicYear: '2026' }, '秋季'],
  [{ academicYear: '2026-2027', termCode: 'first semester' }, '2026-2027 第一学期'],
  [{ academicYear: '2026-2027', term: 'Summer-Term' }, '2026-2027 暑期学期'],
  [{ term: ' Winter ' }, 'Winter'],
  [null, '—'],
])('the semester %o is called %s', (semester, name) => {
  expect(semesterDisplayName(semester, '—')).toBe(name)
})

test('words are made safe in markup, also in lists; markup and attributes stay', () => {
  const name = `<img src=x onerror="alert('1')">`
  // Zero is shown, while null and false leave nothing. The nested markup goes in as it is, so its
  // &amp; isn't escaped a second time.
  const items: Content[] = [name, 0, null, false, html`<i title="${name}">&amp;</i>`]
  const safe = '&lt;img src=x onerror=&quot;alert(&#39;1&#39;)&quot;&gt;'
  expect(String(html`<b${html` class="x"`}>${items}</b>`)).toBe(
    `<b class="x">${safe}0<i title="${safe}">&amp;</i></b>`,
  )
})

test('markup is safe, and a control points to its hint only when there is one', () => {
  // Unlike html, esc leaves an apostrophe alone, so its result doesn't fit into an attribute in
  // single quotes.
  expect(esc(`<a href="x">&lt;'`)).toBe('&lt;a href=&quot;x&quot;&gt;&amp;lt;&#39;'.replace('&#39;', "'"))
  expect([esc(null), esc(0)]).toEqual(['', '0'])
  expect(String(fieldControlAttrs({ id: 'code', required: true }))).toBe(
    'id="code" aria-required="true" aria-invalid="false"',
  )
  expect(String(fieldControlAttrs({ id: 'code', error: 'x' }))).toContain('aria-describedby="code-support"')
  // An error takes the helper's place; the two never stand together.
  expect([fieldSupport({ id: 'code' }), fieldSupport({ id: 'code', error: 'no', helper: 'hint' })]).toEqual([
    '',
    expect.not.stringContaining('hint'),
  ])
  // The number 1 doesn't select the value '1': the comparison is strict, and a caller has to pass
  // the string.
  const segments = segmented({ items: [{ value: '1', label: 'x' }], selected: 1 as never, action: 'a' })
  expect(String(segments)).toContain('aria-checked="false"')
})

test('every sport has a drawing; a figure has one head', () => {
  // Splitting at the mark gives one piece more than there are marks, so one is taken off: a
  // drawing with one head splits into two pieces and counts 1.
  const heads = Object.fromEntries(
    SPORT_OPTIONS.map((sport) => [sport.value, icon(sport.icon).split('data-line-head').length - 1]),
  )
  // These drawings have no head. They are spread last and so replace the 1 that each sport is
  // given first.
  const balls = { basketball: 0, football: 0, table_tennis: 0, badminton: 0 }
  expect(heads).toEqual({ ...Object.fromEntries(SPORT_OPTIONS.map(({ value }) => [value, 1])), ...balls })
  expect(icon('no-such-icon')).toBe('')
})

// Zero must not pass for a missing value; null alone gives the text without a number. And 99.9 is
// cut to 99, so the bar doesn't say 100 before everything is sent.
test('nothing sent yet is a percentage too', () => {
  expect(uploadProgressLabel({ phase: 'UPLOADING', percent: 0 })).toBe('正在上传 0%')
  expect(uploadProgressLabel({ phase: 'UPLOADING', percent: null })).toBe('正在上传…')
  expect(String(uploadProgressHtml({ phase: 'UPLOADING', percent: 99.9 }))).toContain('aria-valuenow="99"')
  expect(String(uploadProgressHtml({ phase: 'SUBMITTING' }, '<b>'))).toContain('&lt;b&gt;')
})
