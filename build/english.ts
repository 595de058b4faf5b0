/**
 * npm run english            prints the Chinese texts of the app that have no English yet
 * npm run english -- people  only of files whose path holds this word
 */
import { textsWithoutEnglish } from './english-texts'

const lacking = Object.entries(await textsWithoutEnglish(process.argv.slice(2)))
for (const [file, texts] of lacking) console.log(`\n${file}\n${texts.map((text) => `  ${text}`).join('\n')}`)
const count = lacking.flatMap(([, texts]) => texts).length
console.log(count ? `\n${count} texts lack English.` : 'Every text has its English.')
