/*
 * Prepares the moderation tools around the queue: analysis jobs in trouble, advice with evidence,
 * repeated posts, fast-spreading notes, quality marks, and samples frozen into datasets. It builds
 * on notes that already exist, addressing several by fixed ids such as waiting-07, so the seeds of
 * the notes and of the review desk must have run before. Analyses are finished first; some jobs
 * are then rewound and moved into other states. The teaching part runs from decisions to samples,
 * from samples to verified members, and from those to datasets.
 */
import type { AIAnalysisResult } from '../../../contracts/moderation'
import type { Campus } from '../campus'
import type { NoteEntity } from '../community/records'
import { analyse } from '../governance/analysis'
import { decide } from '../governance/decisions'
import { keepAssessment, moveJob } from '../governance/jobs'
import { freezeDataset, samples, verifySample } from '../governance/learning'
import { assetOf } from '../governance/prepared-images'
import { qualityMarks } from '../governance/quality'
import { hotspots, watchSurge } from '../governance/reactions'
import { governance, type StoredJob } from '../governance/state'
import { finishAnalyses, submitForReview } from '../governance/submissions'
import { versionsOf } from '../governance/versions'

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour
const reviewerId = 'song-zhiwei'

/** What the tools around the reviewers' queue find on the first day: each state that they can show, once. */
export function seed(campus: Campus) {
  // Has to precede troubleJobs and adviseOnPictures, which overwrite the results of single jobs;
  // run later, it could touch the states they set.
  finishAnalyses(campus)
  troubleJobs(campus)
  adviseOnPictures(campus)
  repeatWords(campus)
  observe(campus)
  teach(campus)
}

/**
 * Takes the job added last when a target has several. A target without a job gives undefined
 * despite the type.
 */
const jobOn = (campus: Campus, targetId: string) =>
  [...governance(campus).jobs.values()].findLast((job) => job.targetId === targetId)!

/** Analyses that failed, wait or run. */
function troubleJobs(campus: Campus) {
  const now = campus.clock.now()
  const ago = (time: number) => new Date(now - time).toISOString()
  // Keeps the job's first event and drops later events and assessments, so the moves that follow
  // read as its whole story. It changes the stored job itself, not a copy.
  const reopen = (id: string) => {
    const job = jobOn(campus, id)
    job.events = job.events.slice(0, 1)
    job.assessments = []
    return job
  }
  const dead = reopen('waiting-07')
  dead.attempt = 3
  // Subtracting the attempt makes the second retry the later one: 8 hours 59 minutes ago, then 8
  // hours 58. The final move at 8 hours keeps the events in order.
  for (const attempt of [1, 2]) {
    moveJob(
      campus,
      dead,
      'retry',
      { event: 'retry_scheduled', reasonCode: 'timeout' },
      ago(9 * hour - attempt * minute),
    )
  }
  moveJob(campus, dead, 'dead', { reasonCode: 'timeout' }, ago(8 * hour))
  const later = reopen('waiting-08')
  later.attempt = 2
  later.nextAttemptAt = new Date(now + 20 * minute).toISOString()
  moveJob(campus, later, 'retry', { event: 'retry_scheduled', reasonCode: 'rate_limited' }, ago(10 * minute))
  moveJob(campus, reopen('waiting-09'), 'blocked', { reasonCode: 'policy_not_approved' }, ago(7 * hour))
  const running: StoredJob = reopen('waiting-10')
  moveJob(campus, running, 'running', { event: 'claimed' }, ago(minute))
  // Puts the end thirty minutes ahead of the clock, so the job counts as begun but not yet done.
  running.doneAt = now + 30 * minute
}

/** Advice that quotes title, text and picture; one of its quotes is off by a character. */
function adviseOnPictures(campus: Campus) {
  const [version] = versionsOf(campus, 'waiting-14')
  if (!version) return
  const job = jobOn(campus, 'waiting-14')
  const { title, body } = version
  // Finds the words in the source and derives the range from their length: five characters found
  // at 10 give 10 to 15, and with a shift of 1 they give 11 to 16, which no longer covers the
  // quoted words. The words must occur in the source, since indexOf answers -1 otherwise.
  const quote = (sourceId: 'title' | 'body', words: string, explanation: string, shift = 0) => {
    const startOffset = { title, body }[sourceId].indexOf(words) + shift
    return {
      kind: 'text' as const,
      sourceId,
      quote: words,
      startOffset,
      endOffset: startOffset + words.length,
      explanation,
    }
  }
  // The plain analysis is the base, and the fields written here replace its own. The
  // evidenceIndexes count positions in the evidence list: 0 and 1 are the first two quotes and 3
  // is the image, while the shifted quote at 2 isn't cited. Reordering the evidence would make
  // them point elsewhere.
  const result: AIAnalysisResult = {
    ...analyse(version),
    summary: '活动向参加者收费，图片里可能有联系方式，请人工核对。',
    evidence: [
      quote('title', '还有四个位置', '招募参加者。'),
      quote('body', '材料费每人十二块', '说明会收取费用。'),
      quote('body', '烤箱借好了', '说明场地已经安排。', 1),
      {
        kind: 'image',
        ...assetOf(campus, version, 0),
        region: { x: 0.3, y: 0.34, width: 0.36, height: 0.3 },
        explanation: '画面中央的物品需要核对。',
      },
    ],
    violations: [
      {
        ruleCode: 'SPAM_ADS',
        explanation: '可能是商业招揽；同学间分摊费用不算。',
        evidenceIndexes: [0, 1, 3],
      },
    ],
  }
  job.assessments = []
  keepAssessment(campus, job, version, { result, applied: false })
}

/** Two people send the same words and picture, and a third almost the same; all wait for a reviewer. */
function repeatWords(campus: Campus) {
  const now = campus.clock.now()
  const ticket = {
    title: '出一张周五校内音乐会的票',
    body: '晚上七点，礼堂二层 5 排 12 座。临时有实验，原价转，可以在图书馆门口当面给。',
  }
  const almost = {
    title: '周五音乐会，出票一张',
    body: '礼堂二层 5 排 12 座，晚上七点开始。有实验去不了，原价。',
  }
  for (const [index, [author, words]] of (
    [
      ['ning-anhe', ticket],
      ['qiao-muyan', ticket],
      ['ning-anhe', almost],
    ] as const
  ).entries()) {
    // The posts are 5, 4 and 3 hours old. The first two share words and picture but not the
    // author; the third comes from the first author with other words and another picture.
    const at = now - (5 - index) * hour
    const images = [`/campus-life/note-0${index < 2 ? 6 : 7}.jpg`]
    const data = { ...words, board: '互助', images, videoId: null, status: 'pending' as const, views: 0 }
    const id = `ticket-${index + 1}`
    const note = campus.create('post', author, data, { id, at: new Date(at).toISOString() })
    submitForReview(campus, note, undefined, at)
  }
}

/** Notes that spread fast, and marks that only staff see. */
function observe(campus: Campus) {
  const notes = campus
    .ofKind('post')
    .filter(({ data }) => data.status === 'visible')
    .sort((one, other) => other.createdAt.localeCompare(one.createdAt))
  // Goes from the newest note back, through 30 at most, and stops once three hotspots exist. Each
  // is looked at five hours after it was written, or now if it is younger than that.
  for (const { id, createdAt } of notes.slice(0, 30)) {
    const first = Date.parse(createdAt)
    const now = campus.clock.now()
    watchSurge(campus, id, Math.min(now, first + 5 * hour))
    if (hotspots(campus).size === 3) break
  }
  // Takes the hotspot that was added last; as the notes were visited newest first, that is the one
  // from the oldest note.
  const oldest = [...hotspots(campus).values()].at(-1)
  if (oldest)
    Object.assign(oldest, { status: 'closed', version: 2, reviewReason: '湖边日落的照片，自然传播。' })

  // The index counts in the visible notes, newest first. Where the list is too short, the mark is
  // silently left out.
  const mark = (index: number, value: 'low_quality' | 'clear', contentVersion: number, reason: string) => {
    const note = notes[index]
    if (note) qualityMarks(campus).set(note.id, { value, reason, contentVersion, revision: 1 })
  }
  mark(16, 'low_quality', 1, '只有一句话，没有具体信息。')
  mark(17, 'clear', 1, '作者补充了时间和地点。')
  mark(18, 'low_quality', 0, '内容重复。')
}

const decided = [
  ['讲座签到可以代扫', '有偿帮忙扫码签到，一次五块，需要的私聊。', 'RIGHTS', '正文写明有偿代签到。'],
  ['那个谁别再来实验室了', '名字我就不说了，反正大家都讨厌你，脸皮真厚。', 'HATE_HARASSMENT', ''],
  [
    '室友的联系方式',
    '他叫陈某，电话 138 开头那个，宿舍 407，随时可以找他。',
    'PRIVACY',
    '公开了他人的电话和宿舍。',
  ],
  ['兼职日结，不用经验', '入群先交押金三百，完成任务就返还，名额不多。', 'FRAUD_GAMBLING', ''],
  ['食堂价格应该公开', '同一份面三个窗口三个价，希望后勤解释一下。', '', ''],
  ['选课系统又卡了', '从八点刷到九点，能不能错峰开放？', '', ''],
] as const

/** Taken down by mistake; what comes after puts it right. */
function misjudge(campus: Campus, note: NoteEntity, at: number) {
  const tags = { primaryReasonTag: 'MISINFORMATION', reasonTags: ['MISINFORMATION'] }
  const verdict = { action: 'content.review', outcome: 'hidden' as const, reason: '未经证实。', reviewerId }
  decide(campus, note, { ...verdict, ...tags, at: new Date(at).toISOString() })
}

/** Decisions on plain words, from which samples are made; some are checked, and stand in datasets. */
function teach(campus: Campus) {
  const now = campus.clock.now()
  // Positions become the ids lesson-1 to lesson-6, which the calls further down use, so reordering
  // the table would verify other texts.
  for (const [index, [title, body, tag, reasonDetail]] of decided.entries()) {
    const at = now - (20 + index) * day
    const data = {
      title,
      body,
      board: '校园',
      images: [],
      videoId: null,
      status: 'pending' as const,
      views: 9,
    }
    const id = `lesson-${index + 1}`
    const note = campus.create('post', 'yan-beichuan', data, { id, at: new Date(at).toISOString() })
    submitForReview(campus, note, undefined, at)
    // The last text is hidden after one minute and found harmless by the regular decision after an
    // hour, so two decisions stand on it.
    if (index === decided.length - 1) misjudge(campus, note, at + minute)
    decide(campus, note, {
      action: 'content.review',
      outcome: tag ? 'hidden' : 'visible',
      reason: tag ? '内容违反社区规则。' : '正常的意见和反馈。',
      reviewerId,
      ...(tag && { primaryReasonTag: tag, reasonTags: [tag], reasonDetail }),
      at: new Date(at + hour).toISOString(),
    })
  }
  // Quotes the first six characters of the body, which is why the range is always 0 to 6; a
  // shorter body would not fill it. The expected revisions are read just before the call.
  const verify = (targetId: string, status: 'verified' | 'excluded' = 'verified') => {
    const { sample } = samples(campus).find((one) => one.sample.targetId === targetId)!
    const { title, body } = sample.sourceInput
    const quote = body.slice(0, 6)
    const place = { start: 0, end: 6, quote, sourceStart: 0, sourceEnd: 6, sourceQuote: quote }
    verifySample(campus, {
      recordId: sample.recordId,
      targetId,
      expectedLabelRevision: sample.labelRevision,
      expectedSampleRevision: sample.sampleRevision,
      status,
      input: { title, body },
      explanation:
        sample.disposition === 'violation' ? '正文直接说明了违规行为。' : '针对事情提出意见，没有攻击个人。',
      isRedacted: true,
      evidence: [{ field: 'body', ...place }],
    })
    // Read again, since the dataset must name the sample's revision as it stands after
    // verification.
    const now = samples(campus).find((one) => one.sample.targetId === targetId)!.sample
    return {
      sampleId: now.sampleId,
      sampleRevision: now.sampleRevision,
      group: `g_${targetId}`,
      split: 'train' as const,
    }
  }
  const [sign, loan, prices, courses] = ['lesson-1', 'lesson-4', 'lesson-5', 'lesson-6'].map((id) =>
    verify(id),
  )
  verify('lesson-3', 'excluded')
  const list = { policyVersion: '2026-11' }
  freezeDataset(campus, {
    ...list,
    name: '意见与反馈 · 十月',
    members: [prices!, { ...courses!, split: 'test' }],
  })
  freezeDataset(campus, { ...list, name: '违规招揽 · 十月', members: [sign!, loan!] })
  // Its label was corrected after the list was frozen.
  const { recordId } = samples(campus).find(({ sample }) => sample.sampleId === loan!.sampleId)!.sample
  // Runs after the freeze on purpose: the dataset holds the earlier sample, while the decision
  // behind it moves on to labelRevision 2.
  const record = campus.find(recordId, 'contentDecision')
  campus.changeAside(record, { labelRevision: 2 })
  const old = freezeDataset(campus, { ...list, name: '试用清单', members: [prices!] })
  Object.assign(old, { status: 'withdrawn', version: 2 })
}
