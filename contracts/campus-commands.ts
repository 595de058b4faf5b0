/*
 * Gathers the command maps of the campus areas into one type, and their lists of state commands
 * into one table that exists at run time. Two areas that give the same command different types
 * fail to compile, but in `stateCommands` a later spread would silently replace an earlier entry.
 * A name outside the table yields `undefined`, whereas an empty list, as for `coffee.profile`,
 * still marks a state command, so the two mustn't be confused.
 */
import type { AccountCommands } from './accounts'
import { type ActivityCommands, activityStates } from './activities'
import { type AlumniCommands, alumniStates } from './alumni'
import type { AssistantCommands } from './assistant'
import type { CertificationCommands } from './certifications'
import { type CoffeeCommands, coffeeStates } from './coffee'
import { type CommunityCommands, communityStates } from './community'
import type { ConsoleCommands } from './console'
import type { HelpCommands } from './help'
import type { MessageCommands } from './messages'
import type { ModerationCommands } from './moderation'
import type { OrganizationCommands } from './organizations'
import { type PreferenceCommands, preferenceStates } from './preferences'
import { type ProfileCommands, profileStates } from './profiles'
import { type RelationCommands, relationStates } from './relations'
import type { RoomCommands } from './rooms'
import type { ScheduleCommands } from './schedule'
import type { SchoolMailCommands } from './school-mail'
import { type ShopCommands, shopStates } from './shops'
import { type TimetableCommands, timetableStates } from './timetable'

/** Every command of `POST /api/commands`: what it is given, and the `data` of its answer. */
export interface CampusCommands
  extends AccountCommands,
    ActivityCommands,
    AlumniCommands,
    AssistantCommands,
    CertificationCommands,
    CoffeeCommands,
    CommunityCommands,
    ConsoleCommands,
    HelpCommands,
    MessageCommands,
    ModerationCommands,
    OrganizationCommands,
    PreferenceCommands,
    ProfileCommands,
    RelationCommands,
    RoomCommands,
    ScheduleCommands,
    SchoolMailCommands,
    ShopCommands,
    TimetableCommands {}

/**
 * A union of literal names, such as `'post.create'`, that grows by itself with the areas' maps.
 */
export type CampusCommand = keyof CampusCommands
/**
 * `CommandInput<'comment.like'>` is `{ id: string; enabled: boolean }`. Given a union of names, it
 * yields the union of their inputs and no longer ties each input to its command.
 */
export type CommandInput<Action extends CampusCommand> = CampusCommands[Action]['input']
/**
 * For `'post.view'` this holds `id` and `viewCount`.
 */
export type CommandAnswer<Action extends CampusCommand> = CampusCommands[Action]['answer']

/** The commands of which only the last value counts, with the fields that say what they set. */
export const stateCommands: { readonly [action: string]: readonly string[] | undefined } = {
  ...activityStates,
  ...alumniStates,
  ...coffeeStates,
  ...communityStates,
  ...preferenceStates,
  ...profileStates,
  ...relationStates,
  ...shopStates,
  ...timetableStates,
}
