/*
 * Writes the people list out as a folder of static files. It clears the folder, then draws,
 * compresses and stores the portraits, then writes one JSON page per person and a search index
 * with the shorter fields. Portrait files are named after their content, so portraits.json is what
 * leads from a person's id to a picture; whoever is missing there has none.
 */
import { createHash } from 'node:crypto'
import { rmSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { chance } from '../plan/chance'
import { projectFolder, write } from '../write'
import { people } from './people'
import { drawPortrait } from './portrait'

/** The folder carries the day on which the school's pages were read. */
const folder = 'static/assets/kolu-faculty-20261031'
const portraitCount = 420

/** Those who teach are more likely to have sent a picture. */
function withPortrait() {
  const random = chance('portraits')
  const ranked = people.map((person) => {
    const { title, id } = person.profile
    // The lowest shares win. Id 1042 gets 0 and takes no draw; a 讲师 who draws 0.5 keeps 0.5, while
    // a 馆员 without a title who draws 0.3 ends at 0.9. The ^ binds only to 教授, so 客座教授 also gets
    // the extra 0.6.
    const share = id === '1042' ? 0 : random() + (/^(副|助理)?教授|讲师|导师/.test(title) ? 0 : 0.6)
    return { person, share }
  })
  ranked.sort((a, b) => a.share - b.share)
  return ranked.slice(0, portraitCount).map(({ person }) => person)
}

async function makePortrait(person: (typeof people)[number]) {
  const drawing = Buffer.from(drawPortrait(person.profile.id, person))
  const bytes = await sharp(drawing).webp({ quality: 78, effort: 5, smartSubsample: true }).toBuffer()
  const src = `portraits/${createHash('sha256').update(bytes).digest('hex').slice(0, 20)}.webp`
  write(`${folder}/${src}`, bytes)
  return [person.profile.id, { src }] as const
}

/** The school's directory: everybody in one index, a page for each person, and portraits. */
export async function make() {
  // This has to come before the first write. A changed portrait gets a new file name, so old ones
  // would otherwise pile up.
  rmSync(join(projectFolder, folder), { recursive: true, force: true })
  const portraits = await Promise.all(withPortrait().map(makePortrait))
  write(`${folder}/portraits.json`, JSON.stringify(Object.fromEntries(portraits)))

  const profiles = people.map(({ profile, searchText }) => {
    const { id, name, nameEn, title, administrativeTitle, units, research, education, source } = profile
    write(`${folder}/${id}.json`, JSON.stringify(profile))
    return {
      id,
      name,
      nameEn,
      title,
      administrativeTitle,
      units,
      research,
      education,
      ...(searchText && { searchText }),
      source,
    }
  })
  write(
    `${folder}/search-index.json`,
    JSON.stringify({ retrievedAt: '2026-10-31T10:20:00.000000+00:00', profiles }),
  )
  return `${people.length} people, ${portraits.length} portraits`
}
