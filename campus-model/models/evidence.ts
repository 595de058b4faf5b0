/*
 * Records what the exported models hold, as two JSON files: a report with the hash and size of
 * each model found on disk, and a note on the wall paint with the buildings that carry it. Those
 * buildings are read back out of the binary model, so the exports must be written before
 * writeEvidence runs. A level without a file is left out of the report.
 */
import { createHash } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { paintPixels, paintSize } from '../materials/paint'
import { projectFolder, write } from '../write'

interface Node {
  mesh?: number
  children?: number[]
  extras?: { id?: string; kind?: string }
}

interface Model {
  nodes: Node[]
  meshes: { primitives: { material?: number }[] }[]
  materials?: { normalTexture?: object }[]
}

const sha256 = (bytes: Uint8Array) => createHash('sha256').update(bytes).digest('hex')

/**
 * The length of the JSON stands at byte 12, after the file header; with the 8 bytes that open the
 * chunk, its text begins at byte 20. Spaces that pad the text do not trouble JSON.parse.
 */
function readModel(bytes: Buffer): Model {
  const length = bytes.readUInt32LE(12)
  return JSON.parse(bytes.toString('utf8', 20, 20 + length))
}

/** The buildings whose walls carry the paint, by the record of the nearest node above each wall. */
function paintedBuildings({ nodes, meshes, materials = [] }: Model) {
  const found = new Set<string>()
  const parents = new Map(
    nodes.flatMap((node, at) => (node.children ?? []).map((child) => [child, at] as const)),
  )
  for (const [at, node] of nodes.entries()) {
    if (node.mesh === undefined) continue
    const painted = meshes[node.mesh]!.primitives.some(
      ({ material }) => materials[material ?? -1]?.normalTexture,
    )
    if (!painted) continue
    // Climbs until a node has an id or a kind. A node with a kind but no id ends the climb too,
    // and its wall then counts for no building.
    let owner: number | undefined = at
    while (owner !== undefined && !nodes[owner]!.extras?.id && !nodes[owner]!.extras?.kind)
      owner = parents.get(owner)
    const id = owner === undefined ? undefined : nodes[owner]!.extras!.id
    if (id) found.add(id)
  }
  return [...found].sort()
}

/** What the map's own check compares with what it loaded. */
export function writeEvidence() {
  const models = [0, 1, 2].flatMap((level) => {
    const file = `campus-lod${level}.glb`
    const path = join(projectFolder, 'static/campus-map/exports', file)
    return existsSync(path) ? [{ file, bytes: readFileSync(path) }] : []
  })
  const exports = models.map(({ file, bytes }) => ({ file, sha256: sha256(bytes), bytes: bytes.length }))
  write('static/evidence/build-report.json', `${JSON.stringify({ exports }, null, 2)}\n`)

  const image = { width: paintSize, height: paintSize, rgba_sha256: sha256(paintPixels()) }
  // Takes the first model found, so level 1 serves when level 0 is absent; with no model the list
  // stays empty.
  const building_ids = models[0] ? paintedBuildings(readModel(models[0].bytes)) : []
  write(
    'static/campus-map/data/processed/paint-material/material.json',
    `${JSON.stringify({ source: 'Made by this project', image, building_ids }, null, 2)}\n`,
  )
}
