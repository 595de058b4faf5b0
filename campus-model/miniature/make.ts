import { createHash } from 'node:crypto'
import { readdirSync, rmSync } from 'node:fs'
import { glb, type ModelNode } from '../models/glb'
import { levels } from '../models/levels'
import { paints } from '../models/materials'
import { constant, writeContract } from '../pictures/contract'
import { createMedia } from '../pictures/media'
import { projectFolder } from '../write'

const folder = '/promo/editorial'
const around = /^(Hills|Trees outside)/

/** The viewer looks at the teaching and living houses by their names, and those of phase 2 lie far from the lake. */
const named = (node: ModelNode) =>
  node.extras.phase === 2 && /^[TV]\d/.test(node.name) ? { ...node, name: `二期 ${node.name}` } : node

/** Without a sky above them, panels on the roofs would look like holes. */
const panels = { ...paints.solar, color: '#5b7c90' }
const lit = ({ surfaces, ...node }: ModelNode) => ({
  ...node,
  surfaces: new Map([...surfaces].map(([paint, faces]) => [paint === paints.solar ? panels : paint, faces])),
})

/** The campus in one small file, for the promotional page. */
export async function make() {
  const nodes = levels[1]!()
    .filter(({ name }) => !around.test(name))
    .map(named)
    .map(lit)
  const bytes = glb('Campus in small', nodes)
  for (const name of readdirSync(`${projectFolder}static${folder}`)) {
    if (name.endsWith('.glb')) rmSync(`${projectFolder}static${folder}/${name}`)
  }
  const url = createMedia().putTagged(`${folder}/kolu-campus-*.glb`, bytes)
  const sha256 = createHash('sha256').update(bytes).digest('hex')
  writeContract(
    'promo-model',
    [constant('PROMO_CAMPUS_MODEL', { url, sha256, bytes: bytes.length })],
    'miniature',
  )
  return 'the campus in small'
}
