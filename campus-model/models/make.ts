import { write } from '../write.ts'
import { writeEvidence } from './evidence.ts'
import { glb } from './glb.ts'
import { levels } from './levels.ts'

export async function make() {
  const sizes = levels.map((level, index) => {
    const bytes = glb(`Campus LOD ${index}`, level())
    write(`static/campus-map/exports/campus-lod${index}.glb`, bytes)
    return (bytes.length / 1e6).toFixed(2)
  })
  writeEvidence()
  return `three levels of ${sizes.join(', ')} MB`
}
