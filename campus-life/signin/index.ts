export { SchoolSyncPanel } from './school-sync-panel'
