/*
 * Maps screen names to lazily loaded campus pages, so that listing a screen here does not import
 * its code.
 */
import { lazyComponent, type Screens } from '../core'

/**
 * Each loader picks one named export from its module, and the key may differ from the path but
 * must stay what callers look up. Renaming an export means changing its loader too.
 */
export const screens: Screens = {
  CampusOrganizations: lazyComponent(
    async () => (await import('./clubs/campus-organizations')).CampusOrganizations,
  ),
  CampusAIChat: lazyComponent(async () => (await import('./assistant/campus-ai-chat')).CampusAIChat),
  HelpCenter: lazyComponent(async () => (await import('./help/help-center')).HelpCenter),
  V2CampusExplore: lazyComponent(async () => (await import('./explorer/explore-page')).V2CampusExplore),
  ReferenceCampus: lazyComponent(async () => (await import('./hub/reference-campus')).ReferenceCampus),
  FacultyDirectory: lazyComponent(async () => (await import('./faculty/faculty-directory')).FacultyDirectory),
  ShopPage: lazyComponent(async () => (await import('./shops/shop-page')).ShopPage),
  FinalExams: lazyComponent(async () => (await import('./exams/final-exams')).FinalExams),
}
