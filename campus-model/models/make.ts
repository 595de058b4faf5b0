/*
 * Builds the levels one after another, writes each as a binary model named by its index, then
 * writes the evidence and reports the sizes.
 */
import { write } from '../write'
import { writeEvidence } from './evidence'
import { glb } from './glb'
import { levels } from './levels'

export async function make() {
  const sizes = levels.map((level, index) => {
    const bytes = glb(`Campus LOD ${index}`, level())
    write(`static/campus-map/exports/campus-lod${index}.glb`, bytes)
    return (bytes.length / 1e6).toFixed(2)
  })
  writeEvidence()
  return `three levels of ${sizes.join(', ')} MB`
}
