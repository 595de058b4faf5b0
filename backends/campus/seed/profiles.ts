import { type Campus, changeOwn } from '../campus'

/** Whoever has a nickname finds it in the own profile, too. */
export function seed(campus: Campus) {
  for (const { id, nickname } of campus.accounts.values()) {
    if (nickname) changeOwn(campus, id, 'profile', { nickname, avatar: '', bio: '', cover: '' })
  }
}
