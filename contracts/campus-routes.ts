import type { AccountRoutes } from './accounts'
import type { ActivityRoutes } from './activities'
import type { AssistantRoutes } from './assistant'
import type { CertificationRoutes } from './certifications'
import type { CommunityRoutes } from './community'
import type { ConsoleRoutes } from './console'
import type { HelpRoutes } from './help'
import type { LearningRoutes } from './learning'
import type { MessageRoutes } from './messages'
import type { ModerationRoutes } from './moderation'
import type { MovementRoutes } from './movement'
import type { PlaceRoutes } from './places'
import type { ProfileRoutes } from './profiles'
import type { RoomRoutes } from './rooms'
import type { SchoolMailRoutes } from './school-mail'
import type { ShopRoutes } from './shops'
import type { SignInRoutes } from './signin'
import type { TimetableRoutes } from './timetable'
import type { UsageRoutes } from './usage'

/**
 * Every read and write of the campus backend besides commands and the workspace, by method and path: the `query`
 * or `body` it takes, and its `answer`. A `Blob` is a file as it is, `FormData` a form with files.
 */
export interface CampusRoutes
  extends AccountRoutes,
    ActivityRoutes,
    AssistantRoutes,
    CertificationRoutes,
    CommunityRoutes,
    ConsoleRoutes,
    HelpRoutes,
    LearningRoutes,
    MessageRoutes,
    ModerationRoutes,
    MovementRoutes,
    PlaceRoutes,
    ProfileRoutes,
    RoomRoutes,
    SchoolMailRoutes,
    ShopRoutes,
    SignInRoutes,
    TimetableRoutes,
    UsageRoutes {}

export type CampusRoute = keyof CampusRoutes
