/*
 * Prints the start-up guide to the terminal: addresses, demo accounts, sports students and
 * invitations. The lists are read from the current backends at the time of the call, so it shows
 * their state at that moment.
 */
import { demoPassword } from './campus/seed/accounts'
import type { Backends } from './server'
import { demoCode } from './sports/challenges'
import { sportsGuide } from './sports/steering'

const list = (rows: string[][]) => {
  const width = (column: number) => Math.max(...rows.map((row) => row[column]!.length)) + 2
  // Each column is as wide as its longest cell plus two, counted in string length. Chinese
  // characters usually take two terminal cells, so names go last, where their padding is trimmed
  // and shifts nothing.
  return rows
    .map((row) => `  ${row.map((cell, column) => cell.padEnd(width(column))).join('')}`.trimEnd())
    .join('\n')
}

/** What somebody needs who has just started everything. */
export function printGuide({ current }: Backends, port: number) {
  const address = `http://localhost:${port}`
  const accounts = [...current.campus.campus.accounts.values()]
  const { students, invitations } = sportsGuide(current.sports.sports)
  console.log(`
澜汀舍 / campus life    ${address}/v2
三维校园 / 3D campus    ${address}/campus-map/viewer/
KOLU Sports            ${address}/student/

Demo accounts: id, address, name, roles. Those with a * have the password ${demoPassword}.
${list(accounts.map(({ id, email, name, roles, password }) => [`${password ? '*' : ' '} ${id}`, email, roles.join(', ') || '—', name ?? '（还没有姓名）']))}

Students of KOLU Sports (code: ${demoCode})
${list(students.map(({ email, name, status }) => [email, status, name]))}

Course invitations
${invitations.map((token) => `  ${token}`).join('\n')}

Codes sent by mail appear here. Ctrl-C ends everything.
`)
}
