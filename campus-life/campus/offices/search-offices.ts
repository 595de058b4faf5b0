import { CAMPUS_SERVICE_OFFICES, type ServiceOffice } from '../../../contracts/service-offices'

/** Full-width letters, digits and signs count as the plain ones. */
const plain = (text: string) => text.normalize('NFKC').toLowerCase()

const haystack = ({ name, category, tasks, phone, email, location }: ServiceOffice) =>
  plain([name, category, ...tasks, phone, email, location].join(' '))

/** The offices in which every word occurs, in the order of the table. */
export function searchServiceOffices(text: string, category = '全部') {
  const words = plain(text).split(/\s+/).filter(Boolean)
  return CAMPUS_SERVICE_OFFICES.filter(
    (office) =>
      (category === '全部' || office.category === category) &&
      words.every((word) => haystack(office).includes(word)),
  )
}
