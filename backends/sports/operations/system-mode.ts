/*
 * Serves the backend's current `systemMode` through a single open route.
 */
import { type OperationsModule, openRoute } from '../operations'

export const routes: OperationsModule['routes'] = {
  'GET /system-mode/announcement': openRoute({ always: true, run: ({ sports }) => sports.systemMode }),
}
