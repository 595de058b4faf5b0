import type { LazyScreen } from '../start/lazy-component'

/** Every screen that a route or the shell draws. Each subject offers its own in `<subject>/screens.ts`. */
export type ScreenName =
  | 'AdminAccounts'
  | 'AdminAuditLog'
  | 'AdminCommunityKeywords'
  | 'AdminHelpCenter'
  | 'AdminMailActivities'
  | 'AdminModeration'
  | 'AdminSupport'
  | 'AdminSystemMode'
  | 'AdminSystemOverview'
  | 'AdminUserActivity'
  | 'AdminVerifications'
  | 'CampusAIChat'
  | 'CampusOrganizations'
  | 'CampusWindowHome'
  | 'ConnectedApp'
  | 'FacultyDirectory'
  | 'FinalExams'
  | 'HelpCenter'
  | 'MovementEntry'
  | 'ProductPage'
  | 'PublicPrivacyPage'
  | 'PublicTermsPage'
  | 'ReferenceCampus'
  | 'ReferenceDiscover'
  | 'ReferenceMe'
  | 'ReferenceWelcome'
  | 'SchoolSyncPrompt'
  | 'SettingsPage'
  | 'ShopPage'
  | 'SidebarCustomizer'
  | 'StaffLogin'
  | 'StudentTimetable'
  | 'TeacherCoffee'
  | 'TeacherMessages'
  | 'TeacherProfile'
  | 'TeacherSchedule'
  | 'V2Activities'
  | 'V2Alumni'
  | 'V2Auth'
  | 'V2CampusExplore'
  | 'V2CoffeeChat'
  | 'V2Community'
  | 'V2ForgotPassword'
  | 'V2Identity'
  | 'V2Messages'
  | 'V2Partners'
  | 'V2Teams'

// biome-ignore lint/suspicious/noExplicitAny: each screen takes the props that its place gives it
export type Screens = Partial<Record<ScreenName, LazyScreen<any>>>

const screens: Screens = {}

/** Called once at start with what the subjects offer. */
export const offerScreens = (offered: Screens) => Object.assign(screens, offered)

export const screenOf = (name: ScreenName) => screens[name]
