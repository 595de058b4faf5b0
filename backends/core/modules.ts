import { readdirSync } from 'node:fs'
import { basename } from 'node:path'
import { fileURLToPath } from 'node:url'

/** Loads every module of a folder, so that a new subject adds a file and edits nobody else's. */
export const loadModules = async <Module>(folder: URL) => [
  ...(await loadNamedModules<Module>(folder)).values(),
]

export async function loadNamedModules<Module>(folder: URL): Promise<Map<string, Module>> {
  const names = readdirSync(fileURLToPath(folder))
    .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
    .sort()
  const modules = await Promise.all(names.map((name) => import(new URL(name, folder).href)))
  return new Map(names.map((name, index) => [`${basename(folder.pathname)}/${name}`, modules[index]]))
}

/** Joins one table of all modules. Where two files define the same, one would silently win: that ends the start. */
export function joinTables<Key extends string, Table extends object>(
  modules: Map<string, { [Name in Key]?: Table }>,
  key: Key,
) {
  const joined: { [name: string]: Table[keyof Table] } = {}
  const owners = new Map<string, string>()
  for (const [file, module] of modules) {
    for (const [name, value] of Object.entries(module[key] ?? {})) {
      const other = owners.get(name)
      if (other) throw new Error(`${other} and ${file} both define "${name}" in their "${key}".`)
      owners.set(name, file)
      joined[name] = value
    }
  }
  return joined
}
