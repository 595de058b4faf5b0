/*
 * Gathers the English for Chinese interface texts, with the Chinese text itself as the key.
 */
import { settingsEnglish } from './settings-english'

/**
 * The spread stands first, so a key written below it wins over the same key from the settings.
 */
export default {
  ...settingsEnglish,

  一个更丰富的校园生活: 'A richer campus life',
  开始探索: 'Start exploring.',
}
