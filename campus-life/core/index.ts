/** What subjects may use. Modules behind it are private to the ground of the app. */

export { type ActivityRecord, readLiveActivities } from './activities/activity-record'
export { editorialInputKey } from './activities/editorial'
export { activityEndTime, isActivityExpired, isNewsOrInformation } from './activities/expiry'
export { decodeHtmlEntities, extractActivityCapacity } from './activities/mail-text'
export { createActivityTextCover } from './activities/text-cover'
export { type AdminAccount, useAdminAccount } from './admin/admin-account'
export { type AgendaItem, isDeadlineItem } from './agenda/agenda-item'
export {
  cleanDeadlineTitle,
  courseDisplayName,
  deadlineDisplayTitle,
  normalizeCourseKey,
  normalizeCourseName,
} from './agenda/course-names'
export { readLiveSchedule } from './agenda/live-schedule'
export { readSchedulePreferences, type SchedulePreferences } from './agenda/schedule-preferences'
export { describeSchoolSync, type SchoolSyncStatus } from './agenda/school-sync'
export { agendaDayOffset, agendaItemProgress, splitTodayAgenda, type TodayAgenda } from './agenda/today'
export { CampusApiError, messageOf } from './api/errors'
export type { ApiAnswer } from './api/fetch'
export type { HomeAccess } from './api/home-access'
export { apiRequest } from './api/request'
export { isAlumniAccount, isBrowseOnlyRoute, isStudyOnlyRoute } from './chrome/access'
export { effectiveAlumniBookingStatus } from './chrome/alumni-booking'
export { Avatar } from './chrome/avatar'
export {
  countsAsUnread,
  countTeamUnread,
  type GroupConversation,
  notificationPreferences,
  personDisplay,
  teamConversations,
} from './chrome/conversations'
export { NoteVideo } from './chrome/note-video'
export { isOfficialAccount } from './chrome/official-accounts'
export { StudentUtilityLinks } from './chrome/utility-links'
export { runCommand } from './commands/run-command'
export { type LiveWorkspace, useWorkspace } from './commands/use-workspace'
export { COVER_PRESETS, resolveCoverImage } from './crop/cover-presets'
export { ImageCropEditor } from './crop/image-crop-editor'
export { ProfileCoverEditor } from './crop/profile-cover-editor'
export { Icon } from './icons/icon'
export * as icons from './icons/paths'
export { dateLocale, translate, translateTemplate } from './language/language'
export { isLoadingStatusText, LoadingText } from './language/loading-text'
export { DEMO_ACTIVITIES } from './local-state/demo-activities'
export { DEMO_ALUMNI_STATE, DEMO_USER_NAME } from './local-state/demo-seed'
export type { LocalState } from './local-state/local-state'
export { useLocalState } from './local-state/local-state-provider'
export { buildRelationshipGraph } from './local-state/relationship-graph'
export {
  buildRelationships,
  RELATIONSHIP_KIND_LABELS,
  RELATIONSHIP_RELATION_LABELS,
  type Relationship,
  ROOM_TYPE_LABELS,
} from './local-state/relationships'
export { MOTION_TOKENS } from './navigation/motion-tokens'
export { LeaveGuardContext, useBackTarget } from './navigation/navigation-router'
export { EXPLICIT_NAVIGATION_KEY } from './navigation/navigation-stack'
export { opensElsewhere } from './navigation/opens-elsewhere'
export { currentPortal, portalHref } from './navigation/portal'
export { parentRoute } from './navigation/routes'
export { rememberScrollForSports } from './navigation/scroll-memory'
export { Drawer } from './overlays/drawer'
export { chooseByArrows, controlsIn, goRound, holdPage, returnFocus } from './overlays/focus'
export { Modal, TrappedModal } from './overlays/modal'
export { usePanelGripGesture } from './overlays/panel-grip'
export { StudentUtilityPanel } from './overlays/utility-panel'
export {
  BICYCLE_GALLERY_PHOTO,
  CAMPUS_LAKE_PHOTO,
  CAMPUS_LAKE_PHOTOS,
  CAMPUS_LAKE_SIZES,
  CAMPUS_LAKE_SRCSET,
  CAMPUS_PHOTOGRAPHS,
  CAMPUS_SERVICES_PHOTO,
  EVENING_CAMPUS_PHOTO,
  HOME_BACKGROUND_PHOTO,
  NIGHT_WALKWAY_PHOTO,
} from './photos/campus-photographs'
export { compressCommunityImage } from './photos/compress-image'
export { ActivityCard } from './pieces/activity-card'
export { activityImageUrl } from './pieces/activity-image'
export { AgendaPreview } from './pieces/agenda-preview'
export { legalMetadata } from './pieces/legal-metadata'
export { OrganizationStrip } from './pieces/organization-strip'
export { EmptyState, PageHeader, SectionHeading } from './pieces/page-pieces'
export { ReferenceHeader } from './pieces/reference-header'
export { AssistantBanner, LiveFeedback, ReferenceEmpty, ReferenceSection } from './pieces/small-pieces'
export { StaffStyles } from './pieces/staff-styles'
export { StaffTabs } from './pieces/staff-tabs'
export type { DevicePreferences, ResolvedAppearance } from './preferences/device-preferences'
export {
  currentAppearance,
  saveDevicePreferences,
  subscribeDevicePreferences,
} from './preferences/preference-store'
export { useDevicePreferences, useUiLanguage } from './preferences/use-device-preferences'
export { CampusSearch } from './search/campus-search'
export { AccountDeletion } from './session/account-deletion'
export { isStaff, postLoginDestination } from './session/destination'
export { isAllowedLoginEmail, isSchoolEmail, SCHOOL_EMAIL_HINT, STUDENT_ENTRY_HINT } from './session/email'
export { useCountdown } from './session/use-countdown'
export { useTask } from './session/use-task'
export { DEFAULT_SIDEBAR_IDS, OPTIONAL_SIDEBAR_IDS, SIDEBAR_ITEMS_BY_ID } from './shell/navigation'
export type { Screens } from './shell/screens'
export { SETTINGS_SECTION_TITLES } from './shell/settings-titles'
export { PROFILE_SKELETON_HTML } from './start/entry-markup'
export { HOME_PHOTO, HOME_PHOTO_AVIF_SRCSET, HOME_PHOTO_SIZES, HOME_PHOTO_SRCSET } from './start/home-photo'
export { lazyComponent } from './start/lazy-component'
export { isLoginNight } from './start/login-period'
export { canPrefetch, idlePrefetch } from './start/prefetch'
export { RouteBoundary } from './start/route-boundary'
export {
  appReferencesWorkspaceStore,
  appWorkspaceStore,
  dropListCache,
  invalidateCommunityFeed,
  invalidateShopLists,
  loadPrivateImage,
  mailWorkspaceStore,
  mainStore,
  ownDisplayName,
  peekListCache,
  readOwnProfileCache,
  readWorkspace,
  refreshWorkspace,
  resetSession,
  shownOnceTracker,
  teacherWorkspaceStore,
  ttlCache,
  verificationWorkspaceStore,
} from './stores/app-stores'
export { ownEntity } from './stores/own-entity'
export { WORKSPACE_UPDATED_EVENT } from './stores/session-workspace-store'
export { structuralShare } from './stores/structural-share'
export { ACADEMIC_CALENDAR_WEEKS, teachingWeekOf } from './timetable/academic-calendar'
export {
  addDays,
  isTimeOfDay,
  noonOf,
  shanghaiDateKey as beijingDate,
  shanghaiDateKey,
  shanghaiWeekday,
} from './timetable/business-time'
export { type CourseEvent, expandLessonsToCourseEvents } from './timetable/course-events'
export { type Lesson, lessonsOfWeekday, parseRecognizedLessons, WEEKDAY_LABELS } from './timetable/lesson'
export {
  type RecognitionPhase,
  recognizeSampleTimetable,
  recognizeTimetablePhoto,
  validateTimetablePhoto,
} from './timetable/photo-recognition'
export { isMondayDate, matchesWeekExpression } from './timetable/week-expression'
export { cancelSharedTransition } from './transitions/media-flight'
export { SharedMediaLink } from './transitions/shared-media-link'
export { isSharedTransitionActive, startSharedTransition } from './transitions/shared-transition'
export { CampusLocationLink } from './viewer-bridge/campus-location-link'
export {
  buildingFromParams,
  CAMPUS_BUILDINGS,
  type CampusBuildingEntry,
  campusExploreLink,
  campusPointToLonLat,
  resolveCampusBuilding,
  safeExploreReturnPath,
} from './viewer-bridge/campus-map-links'
export type {
  CampusSceneController,
  CampusSceneOptions,
  CampusSceneSelection,
} from './viewer-bridge/campus-scene'

/** The bridge to the 3D campus is large: screens load it when they show the map. */
export const loadCampusScene = () => import('./viewer-bridge/campus-scene')
