import type { Account, Campus } from './campus'

/** Staff are vouched for by their identity, whose version guards their password; others have none. */
export function vouchForStaff(campus: Campus, { id, roles }: Account) {
  const role = roles.includes('teacher') ? 'teacher' : roles.some((one) => one !== 'student') && 'admin'
  const known = campus.ofKind('companionIdentity').find(({ ownerId }) => ownerId === id)
  if (!role) campus.entities.delete(known?.id ?? '')
  else if (!known) campus.create('companionIdentity', id, { status: 'verified', role })
  else if (known.data.role !== role) campus.change(known, { role })
}
