import { execFileSync } from 'node:child_process'
import { projectFolder, write } from '../write'

export const constant = (declaration: string, value: unknown) =>
  `export const ${declaration} = ${JSON.stringify(value)}\n`

/** Writes a module of `contracts/` in the house's own format; `step` says how to write it again. */
export function writeContract(name: string, parts: string[], step = 'pictures') {
  const path = `contracts/${name}.ts`
  write(path, [`// Written by \`npm run campus ${step}\`.`, ...parts].join('\n'))
  execFileSync('npx', ['biome', 'check', '--write', '--log-level=error', path], { cwd: projectFolder })
}
