/*
 * Shows the community's stories in compact form, through a backend asked for with the home
 * surface.
 */
import { Stories, useCommunityBackend } from '../community'

export const HomeStories = () => <Stories community={useCommunityBackend({ surface: 'home' })} compact />
