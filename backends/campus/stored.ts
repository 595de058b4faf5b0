import type { CampusEntities, EntityKind } from '../../contracts/campus-entities'
import type { HelpArticle, StoredTicket } from '../../contracts/help'
import type { StoredCommunity } from './community/records'
import type { StoredDeliveries } from './messages/deliveries'
import type { StoredSlot } from './operations/coffee'
import type { StoredDeadline } from './operations/learning'
import type { StoredRoom, StoredRoomApplication } from './operations/rooms'
import type { StoredAlumni } from './people/alumni'
import type { StoredShops } from './shops/records'

/** Kinds that hold more here than the workspace brings, or that never leave; each subject adds its own. */
interface Stored extends StoredAlumni, StoredCommunity, StoredShops {
  coffeeSlot: StoredSlot
  helpArticle: HelpArticle
  learningItem: StoredDeadline
  noticeDelivery: StoredDeliveries
  room: StoredRoom
  roomApplication: StoredRoomApplication
  supportTicket: StoredTicket
}

export type StoredKind = EntityKind | keyof Stored

/** What an entity holds, by its kind. */
export type DataOf<Kind extends StoredKind> = Kind extends keyof Stored
  ? Stored[Kind]
  : Kind extends EntityKind
    ? CampusEntities[Kind]
    : never
