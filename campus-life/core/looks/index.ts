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
} from './campus-photographs'
export type { DevicePreferences, ResolvedAppearance } from './device-preferences'
export { Banner, ErrorLine, LiveFeedback, NewErrorLine, OutcomeLine, useOutcome } from './feedback'
export { useFrameColour } from './frame-colour'
export { Icon } from './icon'
export { legalMetadata } from './legal-metadata'
export { NoteVideo } from './note-video'
export { OrganizationStrip } from './organization-strip'
export { OutwardLink, outwardAddress } from './outward-link'
export { EmptyState, PageHeader, SectionHeading } from './page-pieces'
export * as icons from './paths'
export {
  currentAppearance,
  saveDevicePreferences,
  subscribeDevicePreferences,
} from './preference-store'
export { ReferenceHeader } from './reference-header'
export { ShoreDrawing } from './shore-drawing'
export { AssistantBanner, ReferenceEmpty, ReferenceSection } from './small-pieces'
export { StaffStyles } from './staff-styles'
export { StaffTabs } from './staff-tabs'
export { useDevicePreferences, useUiLanguage } from './use-device-preferences'
