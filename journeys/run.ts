/*
 * Runs the checks and both kinds of tests one after the other and turns the outcome into one line
 * and an exit code. Each vitest run leaves a JSON report in a temporary directory, from which
 * `run` adds to the shared `total`. The build is refreshed between the unit tests and the
 * journeys.
 */
import { spawnSync } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { bringChromium, findChromium } from '../build/chromium'
import { buildIfStale } from '../build/fresh'

const filters = process.argv.slice(2)
const reports = mkdtempSync(join(tmpdir(), 'campus-tests-'))
const total = { passed: 0, failed: 0 }

function step(title: string, command: string, args: string[]) {
  console.log(`\n— ${title}`)
  const { status } = spawnSync('npx', ['--no-install', command, ...args], { stdio: 'inherit' })
  return status === 0
}

/** Runs one kind of tests and adds what it counted. */
function run(title: string, config: string) {
  const report = join(reports, 'report.json')
  const args = ['run', '--config', config, '--passWithNoTests']
  args.push('--reporter=default', '--reporter=json', `--outputFile.json=${report}`, ...filters)
  const fine = step(title, 'vitest', args)
  const { numPassedTests, numFailedTests, numFailedTestSuites } = JSON.parse(readFileSync(report, 'utf8'))
  total.passed += numPassedTests
  // A run can fail without a failed test, for example when a file doesn't load. With 0 failed
  // tests and 0 failed suites it still counts as 1.
  total.failed += numFailedTests || (fine ? 0 : Math.max(1, numFailedTestSuites))
}

try {
  bringChromium()
  findChromium()
  // Arguments narrow the tests and leave these checks out. A failed check adds one failure, but
  // the tests still run.
  const checked = filters.length > 0 || (step('Types', 'tsc', []) && step('Format', 'biome', ['check']))
  if (!checked) total.failed += 1
  run('Unit tests', 'vitest.config.ts')
  await buildIfStale()
  run('Journeys', 'journeys/vitest.config.ts')
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  total.failed += 1
} finally {
  rmSync(reports, { recursive: true })
}

console.log(`\n${total.passed} passed, ${total.failed} failed`)
process.exitCode = total.failed > 0 ? 1 : 0
