/*
 * Checks how raw activity data becomes what the app shows: when an activity expires, how many
 * places its text names, how its cover is drawn and which record comes out. The first groups call
 * the small helpers directly, while the last runs whole entities through `readLiveActivities`.
 * Most cases are tables of an input with its expected result.
 */
import { describe, expect, test } from 'vitest'
import { readLiveActivities } from './activity-record'
import { editorialInputKey } from './editorial'
import { isActivityExpired } from './expiry'
import { decodeHtmlEntities, extractActivityCapacity } from './mail-text'
import { createActivityTextCover } from './text-cover'

/**
 * Reads the time as UTC+8, whatever zone the test machine is in.
 */
const at = (time: string) => Date.parse(`${time}:00+08:00`)

// An end with only a date lasts through that day, and 10:00Z is 18:00 here. News without an end
// runs for a month after publication, with 31 January cut to 28 February, unless
// `displayExpiresAt` names another moment.
test.each([
  [{ endAt: '2026-09-05' }, '2026-09-06T00:00'],
  [{ endAt: '2026-09-05 18:00' }, '2026-09-05T18:00'],
  [{ endAt: '2026-09-05T10:00:00Z' }, '2026-09-05T18:00'],
  [{ contentType: 'news', firstPublishedAt: '2026-01-31T10:00:00+08:00' }, '2026-02-28T10:00'],
  [
    {
      contentType: 'information',
      firstPublishedAt: '2026-01-31T10:00:00+08:00',
      displayExpiresAt: '2026-02-03T00:00:00Z',
    },
    '2026-02-03T08:00',
  ],
])('%j is shown until %s', (activity, end) => {
  // The end itself already counts as expired; one millisecond earlier doesn't.
  expect([isActivityExpired(activity, at(end) - 1), isActivityExpired(activity, at(end))]).toEqual([
    false,
    true,
  ])
})

// Both published dates are long past, yet without a news or information type they don't end the
// activity.
test('an activity without a readable end never expires', () => {
  const published = { firstPublishedAt: '2020-01-01T00:00:00Z', displayExpiresAt: '2020-01-01T00:00:00Z' }
  expect(isActivityExpired({ ...published, endAt: '周五晚上' })).toBe(false)
})

// Repeated figures must agree: 30 and 30 give 30, but 30 and 40 give null. A limit on visits (人次)
// is no number of people, and zero places are treated as unknown.
test.each([
  [['名额：30人', '全场限30名'], 30],
  [['名额30人', '限额 40 人'], null],
  [['限额 20 人次'], null],
  [['名额 0 人'], null],
  [['人数上限为120人'], 120],
])('%j leave %s places', (texts, places) => {
  expect(extractActivityCapacity(...texts)).toBe(places)
})

// Names match in any case and numbers may be decimal or hexadecimal. Half a surrogate pair, an
// unknown name and an entity without its semicolon stay as they were.
test('entities of mail text', () => {
  expect(decodeHtmlEntities('A&amp;B&NBSP;&#20320;&#x597d; &#xd800; &nope; &lt')).toBe(
    'A&B 你好 &#xd800; &nope; &lt',
  )
})

describe('a text cover', () => {
  // Only the first comma ends the data URL's header, so later ones are joined back into the SVG.
  const draw = (...words: [string, string?, string?, string?]) => {
    const svg = decodeURIComponent(
      createActivityTextCover(...words)
        .split(',')
        .slice(1)
        .join(','),
    )
    return { svg, lines: [...svg.matchAll(/<tspan[^>]*>([^<]*)/g)].map(([, line]) => line) }
  }

  test.each([
    ['湖'.repeat(30), [9, 9, 9, 3]],
    ['湖'.repeat(60), [9, 9, 9, 9, 9]],
    [`${'湖'.repeat(44)}🏮 还有更多`, [9, 9, 9, 9, 9]],
  ])('breaks %s', (title, lengths) => {
    // A line holds nine characters and a cover five lines, so 60 characters are cut to 45.
    // `length` counts UTF-16 units: a whole lantern after the 44th character would make the last
    // line ten long.
    expect(draw(title).lines.map((line) => line!.length)).toEqual(lengths)
  })

  // Mail prefixes go, and so does English set off by a book title, slashes or a full-width mark;
  // after a mere space it stays. A title with nothing left gets the general name.
  test.each([
    ['Fwd: 通知：湖畔诗会', '湖畔诗会'],
    ['Screening 《春光》', '《春光》'],
    ['湖畔诗会 // [Event] hall', '湖畔诗会'],
    ['湖畔诗会！ Poetry by the lake', '湖畔诗会！'],
    ['诗会 Poetry', '诗会 Poetry'],
    [' re: ', '校园活动'],
  ])('"%s" reads %s', (title, shown) => {
    expect(draw(title).lines.join('')).toBe(shown)
  })

  test('carries any text safely', () => {
    // `encodeURIComponent` throws on half a surrogate pair, so the lone half must not get through,
    // and the last line has to end after its 19th character rather than split the lantern.
    const { svg } = draw('<b>&"\'', 'a', '\ud83d', `${'字'.repeat(19)}🏮`)
    expect(svg).toContain('&lt;b&gt;&amp;&quot;&apos;')
    expect(svg).toContain(`>${'字'.repeat(19)}<`)
  })
})

describe('activity records', () => {
  const activity = { title: '讲座', status: 'published', source: 'mail', description: '名额 30 人' }
  // Wraps the data in a workspace with a single entity and returns the one record read from it.
  const read = (data: object) =>
    readLiveActivities({
      account: { id: 'me', roles: [] },
      entities: [
        {
          id: 'a',
          kind: 'activity',
          ownerId: 'x',
          version: 1,
          createdAt: '',
          updatedAt: '',
          data: { ...data },
        },
      ],
    })[0]!

  test('say where an activity comes from and draw a missing cover', () => {
    expect(read(activity)).toMatchObject({
      category: '学校活动',
      capacity: 30,
      mailSourceId: 'a',
      subtitle: '',
    })
    // The drawn cover appears only in `image`; `local.image` keeps the empty value.
    expect(read(activity).local.image).toBe('')
    expect(read(activity).image).toMatch(/^data:image/)
    const own = read({ title: '夜跑', image: '/run.jpg', location: '操场' })
    expect(own).toMatchObject({
      category: '校园成员活动',
      capacity: null,
      isDefaultCover: false,
      image: '/run.jpg',
    })
    // The finished record is fed back in as data: as news it loses its location and takes the news
    // category.
    expect(read({ ...own, contentType: 'news' })).toMatchObject({ category: '校园资讯', location: '' })
  })

  test('trust editorial words only when all are sound and written for this text', () => {
    // Computed before `editorial` is added, so the key must not depend on the editorial words
    // themselves.
    const key = editorialInputKey(activity)
    const editorial = {
      provider: 'deepseek',
      inputKey: key,
      category: '学术讲座',
      tags: ['诗', '诗', '湖'],
      coverTitle: ' 湖畔 ',
      coverSubtitle: '',
    }
    expect(read({ ...activity, editorial })).toMatchObject({ category: '学术讲座', tags: ['诗', '湖'] })
    // Each fault is applied alone to an otherwise sound set, and one is enough to drop the whole
    // set, as the category falling back shows.
    for (const fault of [
      { provider: 'other' },
      { inputKey: '0' },
      { category: '诗' },
      { tags: ['1', '2', '3', '4'] },
      { tags: ['字'.repeat(17)] },
      { coverTitle: 'a<b' },
      { coverSubtitle: '字'.repeat(25) },
    ]) {
      expect(read({ ...activity, editorial: { ...editorial, ...fault } }).category).toBe('学校活动')
    }
  })

  // Fixed results pin the algorithm: if it changed on one side only, keys would stop matching and
  // editorial words would be ignored.
  test('the key of a text is the one the backend writes', () => {
    expect([editorialInputKey({}), editorialInputKey({ title: '讲座' })]).toEqual(['cd989ca6', 'c1021cbb'])
  })
})
