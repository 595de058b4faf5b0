/*
 * Checks the running viewer against its build records and measures how this device draws it.
 * runAcceptance holds the viewer, examine collects one report, and save posts it and then writes
 * it into the page. The models come first, one level after another, then frame sampling, then the
 * check at rest. All steps share the global viewer and compare its counters before and after, so
 * they have to run in sequence. A failure at any step ends the run and is shown in place of the
 * report.
 */
import { Box3, Mesh, Vector3 } from 'three'
import { renderFrame } from '../scene/frame-loop'
import { holdViewer } from '../scene/hold-viewer'
import { activateLod } from '../scene/levels'
import { VIEWER_VERSION } from '../shared/features'
import { byId, writeBoth } from '../shared/page'
import { refuseWhenLost } from '../start'
import { viewer } from '../state'
import { sampleFrameIntervals } from './frame-intervals'
import { auditIdleRendering } from './idle-rendering'
import { pageInputs, rounded } from './page-inputs'
import { auditPaintTextures, type PaintRecord, sha256 } from './paint-textures'

interface BuildReport {
  exports: { file: string; sha256: string; bytes: number }[]
}

const say = (chinese: string, english: string) => writeBoth(byId('run-qa'), chinese, english)

/**
 * fetch rejects only when no answer comes, so an answer such as 404 has to be turned into an error
 * here. Otherwise its error page would be hashed or parsed as if it were the file.
 */
async function read(address: string) {
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(`Cannot read ${address}: HTTP ${answer.status}`)
  return answer
}

function describeView() {
  const { stage, controls, camera, region, readyAt, codeReadyAt, renderer } = viewer
  const { width, height } = stage.getBoundingClientRect()
  return {
    app: 'KOLU campus viewer',
    viewerVersion: VIEWER_VERSION,
    timestamp: new Date().toISOString(),
    userAgent: navigator.userAgent,
    viewport: { width, height, dpr: devicePixelRatio, windowInnerSize: [innerWidth, innerHeight] },
    navigation: {
      mode: stage.dataset.dragMode,
      target: controls.target.toArray(),
      camera: camera.position.toArray(),
      distance: controls.getDistance(),
      polarDegrees: (controls.getPolarAngle() * 180) / Math.PI,
      minDistance: controls.minDistance,
      maxDistance: region.maxDistance,
      bounds: region.bounds,
    },
    loadMs: Math.round(readyAt - codeReadyAt),
    webgl: renderer.getContext() instanceof WebGL2RenderingContext ? 'WebGL2' : 'unknown',
  }
}

/**
 * modelRoot is taken for granted because runAcceptance turns back until readyAt is set, and
 * showFirstFrame sets that only after its first level has been activated.
 */
const describeQuality = () => ({
  ...viewer.visuals.diagnostics(),
  materials: viewer.finishFactory.counts,
  textureLibrary: viewer.finishFactory.textureLibrary,
  photoArchitecture: viewer.modelRoot!.userData.photoArchitecture,
  surroundings: viewer.surroundingMap?.diagnostics,
})

/** Shows a level and compares it with what was written down when it was made. */
async function checkLevel(lod: number, build: BuildReport, paint: PaintRecord) {
  say(`核对 LOD ${lod}…`, `Checking LOD ${lod}…`)
  await activateLod(lod)
  // The renderer's counts come from drawing. Without this frame they would still tell of the level
  // shown before.
  renderFrame()
  const root = viewer.modelRoot!
  const { calls, triangles } = viewer.renderer.info.render
  // An empty model gives a size of 0, 0, 0, which is finite. That is why examine also asks for
  // more than zero meshes.
  const size = new Box3().setFromObject(root).getSize(new Vector3()).toArray()
  let meshCount = 0
  root.traverse((node) => {
    if (node instanceof Mesh) meshCount += 1
  })
  const file = `campus-lod${lod}.glb`
  // The file is fetched apart from the model on screen, so size and hash speak of the delivered
  // bytes and not of the geometry in the scene.
  const bytes = await (await read(`/campus-map/exports/${file}`)).arrayBuffer()
  const hash = await sha256(bytes)
  // A file that the build report doesn't list leaves this undefined, and matchesBuild then becomes
  // false instead of throwing.
  const made = build.exports.find((one) => one.file === file)
  return {
    lod,
    sha256: hash,
    bytes: bytes.byteLength,
    matchesBuild: made?.sha256 === hash && made.bytes === bytes.byteLength,
    meshCount,
    paintTextures: await auditPaintTextures(root, viewer.loadedMaterials, lod, paint),
    runtimeBatching: root.userData.runtimeBatching,
    boundsMetres: size.map((metres) => rounded(metres, 3)),
    renderCalls: calls,
    renderTriangles: triangles,
    finiteBounds: size.every(Number.isFinite),
  }
}

/**
 * Must run after the earlier level is back and drawn, so that the counts belong to the picture
 * that measureFrames samples. The buffer size is in device pixels, unlike the viewport in
 * describeView.
 */
function describeSampling() {
  const { renderer, shownLod, campusView, selectedBuilding } = viewer
  const { calls, triangles } = renderer.info.render
  const { width, height } = renderer.domElement
  return {
    lod: shownLod,
    view: campusView,
    selectionId: selectedBuilding?.id ?? null,
    renderCalls: calls,
    renderTriangles: triangles,
    renderPixelRatio: renderer.getPixelRatio(),
    drawingBufferPixels: [width, height],
  }
}

/** Draws without a pause, to see how well the device keeps up. */
async function measureFrames() {
  // The option's value is in milliseconds: 5000 would be announced as 5 s.
  const duration = Number(byId<HTMLSelectElement>('qa-duration').value)
  const seconds = duration / 1000
  say(
    `采样至少 ${seconds} 秒，请保持页面激活…`,
    `Sampling for at least ${seconds} s, please stay on this page…`,
  )
  // These numbers are copies from before the sampling. The live counters minus them give what was
  // drawn meanwhile.
  const { framesDrawn, shadowUpdates, scheduler } = viewer
  // A fresh list keeps the times of earlier frames out of the average and the 95th percentile.
  viewer.sampledRenderTimes = []
  scheduler.setContinuous(true)
  const frameTime = await sampleFrameIntervals(pageInputs, duration)
  scheduler.setContinuous(false)

  // Sorted as numbers, since the default order compares text and puts 10 before 9. The 95th
  // percentile is the entry at its rounded-up rank: of 20 samples the 19th, at index 18. With no
  // samples the index is -1, and both figures become null.
  const times = [...viewer.sampledRenderTimes].sort((a, b) => a - b)
  const { length } = times
  return {
    frameTime,
    renderActivity: {
      mode: 'forced-continuous-for-qa',
      renderedFrames: viewer.framesDrawn - framesDrawn,
    },
    renderWork: {
      scope: 'Main-thread renderer submission and labels, not GPU completion or refresh rate',
      samples: length,
      averageMs: length ? times.reduce((sum, time) => sum + time, 0) / length : null,
      p95Ms: times[Math.ceil(0.95 * length) - 1] ?? null,
      shadowUpdatesDuringSampling: viewer.shadowUpdates - shadowUpdates,
    },
  }
}

async function checkRest() {
  say('检查静止时是否停止绘制…', 'Checking that nothing is drawn at rest…')
  // The counters are changed in place, so a copy is needed; a mere reference would make every
  // difference below 0.
  const before = { ...viewer.counters }
  const audit = await auditIdleRendering(() => ({
    idle: viewer.scheduler.idle,
    renderedFrames: viewer.framesDrawn,
  }))
  const eventCounts = Object.fromEntries(
    Object.entries(viewer.counters).map(([name, count]) => [
      name,
      count - before[name as keyof typeof before],
    ]),
  )
  return { ...audit, eventCounts }
}

async function examine() {
  const view = describeView()
  // Copied before the levels change, so the report lists what was logged up to here. The verdict
  // below reads the live log and therefore also counts errors that the check itself brings about.
  const errors = [...viewer.errorLog]
  const visualQuality = describeQuality()
  const build: BuildReport = await (await read('/evidence/build-report.json')).json()
  const paint: PaintRecord = await (
    await read('/campus-map/data/processed/paint-material/material.json')
  ).json()

  // checkLevel leaves its own level on screen, so the one that was shown is remembered and brought
  // back before the sampling.
  const { shownLod } = viewer
  const models = []
  // One at a time, because each level takes the place of the last in the same scene and its counts
  // are read from the same renderer.
  for (const lod of [0, 1, 2]) models.push(await checkLevel(lod, build, paint))
  await activateLod(shownLod)
  renderFrame()
  const samplingContext = describeSampling()
  const work = await measureFrames()
  const idleRendering = await checkRest()
  // A picture lost on the way throws here, so no report of it is saved.
  refuseWhenLost()

  const isSound =
    viewer.errorLog.length === 0 &&
    models.every(
      ({ meshCount, finiteBounds, matchesBuild, paintTextures }) =>
        meshCount > 0 && finiteBounds && matchesBuild && paintTextures.pass,
    )
  const isMeasured = work.frameTime.valid
  // A failed model check or an idle status of FAIL makes the whole FAIL. Sound models with invalid
  // frame times and an idle PASS give PASS_WITH_LIMITS, as does any idle status other than PASS
  // and FAIL.
  const isFine = isMeasured && idleRendering.status === 'PASS'
  return {
    ...view,
    models,
    errors,
    limitations: [
      'Current desktop browser only; viewport tests do not establish physical mobile-device acceptance.',
      'Spatial baseline with partial photo-estimated detail; no surveyed terrain or complete facades.',
    ],
    visualQuality,
    samplingContext,
    ...work,
    idleRendering,
    selection: { id: viewer.selectedBuilding?.id ?? null, title: byId('detail-title').textContent },
    currentView: viewer.campusView,
    resources: (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).map(
      ({ name, transferSize, duration }) => ({
        url: name,
        bytes: transferSize,
        durationMs: rounded(duration, 2),
      }),
    ),
    assetStatus: isSound ? 'PASS' : 'FAIL',
    performanceStatus: isMeasured ? 'MEASURED' : 'INCONCLUSIVE',
    status: !isSound || idleRendering.status === 'FAIL' ? 'FAIL' : isFine ? 'PASS' : 'PASS_WITH_LIMITS',
  }
}

/**
 * Needs an entry for each status that examine can return, because save looks it up without a
 * fallback.
 */
const RESULTS: Record<string, [chinese: string, english: string]> = {
  PASS: ['加载通过 · 采样完成', 'Loaded well · measured'],
  PASS_WITH_LIMITS: ['加载通过 · 性能待复测', 'Loaded well · to be measured again'],
  FAIL: ['检查发现问题', 'Something is wrong'],
}

/**
 * The report reaches the page only once the server has accepted it, with the server's `saved`
 * added. A refusal throws, and runAcceptance shows that instead.
 */
async function save(report: Awaited<ReturnType<typeof examine>>) {
  const headers = { 'Content-Type': 'application/json' }
  const answer = await fetch('/api/evidence', { method: 'POST', headers, body: JSON.stringify(report) })
  if (!answer.ok) throw new Error(`Cannot save evidence: HTTP ${answer.status}`)
  const { saved } = await answer.json()
  byId('qa-report').textContent = JSON.stringify({ ...report, saved }, null, 2)
  say(...RESULTS[report.status]!)
}

/** Compares the models with their records and measures how this device draws them. */
export async function runAcceptance() {
  // Before the first picture readyAt is still empty, and there is nothing to check. The hold is
  // taken only after this line, so an early return has nothing to release.
  if (viewer.exclusiveRun || !viewer.readyAt) return
  const release = holdViewer('check', ['.map-label'])
  say('正在检查…', 'Checking…')
  try {
    await save(await examine())
  } catch (failure) {
    byId('qa-report').textContent = (failure instanceof Error && failure.stack) || String(failure)
    say('验收失败', 'The check failed')
    // While the entry stays in the log, a later run comes out as FAIL too.
    viewer.errorLog.push(String(failure))
  } finally {
    // measureFrames switches this off itself, but not when the sampling throws. Without this line
    // the viewer would then go on drawing without a pause.
    viewer.scheduler.setContinuous(false)
    release()
  }
}
