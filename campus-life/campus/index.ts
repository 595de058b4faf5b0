import { lazyComponent } from '../core'

/** What other subjects may use of the campus pages. Whole screens and panels are offered as lazy components. */
export const CampusOrganizations = lazyComponent(
  async () => (await import('./clubs/campus-organizations')).CampusOrganizations,
)
export const HelpCenter = lazyComponent<{ compact?: boolean; supportOnly?: boolean }>(
  async () => (await import('./help/help-center')).HelpCenter,
)

/** The words of an answer, without their marks; it belongs into an element with the class `ai-answer`. */
export const AnswerProse = lazyComponent(
  async () => (await import('./assistant/answer/answer-prose')).AnswerProse,
)

/** Chooses a house on the map: `onPick` gets its id and name, and the owner closes it. */
export const CampusBuildingPicker = lazyComponent(
  async () => (await import('./explorer/building-picker')).CampusBuildingPicker,
)

/** Another first page for students; no address shows it yet. */
export const V2Home = lazyComponent(async () => (await import('./hub/reference-home')).CampusReferenceHome)
