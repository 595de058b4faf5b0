/*
 * Answers questions about one's teams from a single workspace snapshot. readTeams picks out rooms,
 * applications and reviews once and returns lists together with functions that close over them, so
 * it must be called again for a newer snapshot.
 */
import type { Room, RoomApplication, RoomReview } from '../../../contracts/rooms'
import type { WorkspaceEntity, WorkspaceSnapshot } from '../../../contracts/workspace'
import { entitiesOf } from '../../core'

export type RoomEntity = WorkspaceEntity<Room>

/** The mean of a team's stars; nothing before three people have said something. */
export function averageRoomRating(reviews: Pick<RoomReview, 'roomId' | 'stars'>[], roomId: string) {
  // Stars 5, 4 and 3 give 4; with 5 and 4 alone the answer is undefined, which callers must tell
  // apart from a number.
  const stars = reviews.flatMap((review) => (review.roomId === roomId ? review.stars : []))
  return stars.length < 3 ? undefined : stars.reduce((sum, one) => sum + one, 0) / stars.length
}

/** What the workspace says of one's teams. */
export function readTeams(workspace: WorkspaceSnapshot | null) {
  const me = workspace?.account.id ?? ''
  const rooms = entitiesOf(workspace, 'room')
  const applications = entitiesOf(workspace, 'roomApplication')
  const reviews = entitiesOf(workspace, 'roomReview')
  const isReviewed = (roomId: string, member: string) =>
    reviews.some(({ ownerId, data }) => ownerId === me && data.roomId === roomId && data.targetId === member)
  return {
    me,
    rooms,
    own: rooms.filter(({ ownerId, data }) => ownerId === me || data.isMember),
    applications: applications.filter(({ ownerId }) => ownerId === me),
    // Compares the owner alone, while own also holds teams that one has merely joined.
    isOwner: ({ ownerId }: RoomEntity) => ownerId === me,
    // Here applications means the whole list above, not the returned property of that name, which
    // holds one's own.
    applicants: ({ id }: RoomEntity): WorkspaceEntity<RoomApplication>[] =>
      applications.filter(
        ({ ownerId, data }) => ownerId !== me && data.roomId === id && data.status === 'pending',
      ),
    // With members me, A and B and a review of A by me, B is left. A team that isn't finished, or
    // that one isn't a member of, gives an empty list.
    toReview: ({ id, data }: RoomEntity) =>
      data.status === 'finished' && data.isMember
        ? data.members.filter((member) => member !== me && !isReviewed(id, member))
        : [],
    rating: ({ id }: RoomEntity) =>
      averageRoomRating(
        reviews.map(({ data }) => data),
        id,
      ),
  }
}
export type Teams = ReturnType<typeof readTeams>
