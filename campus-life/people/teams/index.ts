export { PartnersPage } from './partners-page'
export { TeamsPage } from './teams-page'
