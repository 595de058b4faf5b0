// Runs on any Node.js, so it keeps to old syntax and needs no package.
import { execSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(
    `需要 Node.js 20.19 或更新的版本 / Node.js 20.19 or later is needed; this is ${process.versions.node}.`,
  )
  process.exit(1)
}

const installed = 'node_modules/.package-lock.json'
if (!existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs) {
  console.log('Installing packages …')
  execSync('npm ci --no-fund --no-audit --loglevel=error', { stdio: 'inherit' })
}
