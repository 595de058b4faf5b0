import { readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

/** Loads every module of a folder, so that a new subject adds a file and edits nobody else's. */
export async function loadModules<Module>(folder: URL): Promise<Module[]> {
  const names = readdirSync(fileURLToPath(folder))
    .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
    .sort()
  return Promise.all(names.map((name) => import(new URL(name, folder).href)))
}
