/*
 * Joins the entity maps of the areas into one lookup from an entity's kind to the shape of its
 * data. It consists of types alone, so nothing here checks stored data at run time. A new area's
 * kinds count only once its map stands in the `extends` list, and two maps that disagree about one
 * kind fail to compile.
 */
import type { AccountEntities } from './accounts'
import type { ActivityEntities } from './activities'
import type { AssistantEntities } from './assistant'
import type { CertificationEntities } from './certifications'
import type { CoffeeEntities } from './coffee'
import type { CommunityEntities } from './community'
import type { ConsoleEntities } from './console'
import type { LearningEntities } from './learning'
import type { MessageEntities } from './messages'
import type { OrganizationEntities } from './organizations'
import type { PreferenceEntities } from './preferences'
import type { ProfileEntities } from './profiles'
import type { RoomEntities } from './rooms'
import type { ScheduleEntities } from './schedule'
import type { SchoolMailEntities } from './school-mail'
import type { TimetableEntities } from './timetable'

/** What the workspace's entities hold in `data`, by their kind. */
export interface CampusEntities
  extends AccountEntities,
    ActivityEntities,
    AssistantEntities,
    CertificationEntities,
    LearningEntities,
    CoffeeEntities,
    CommunityEntities,
    ConsoleEntities,
    MessageEntities,
    OrganizationEntities,
    PreferenceEntities,
    ProfileEntities,
    RoomEntities,
    ScheduleEntities,
    SchoolMailEntities,
    TimetableEntities {}

/**
 * Indexing with a kind gives its data: `CampusEntities['answer']` is `Answer`.
 */
export type EntityKind = keyof CampusEntities
