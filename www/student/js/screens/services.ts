/*
 * Joins the exemption actions, the renderers for exemption and endurance and the back interceptor
 * for import from one place.
 */
import '../../css/screens/services.css'
import type { ActionTable } from '../shell/contract'
import { exemptionActions, exemptionBackInterceptor } from './exemption'
import { exemptionFormActions } from './exemption-form'
import { submitApplication } from './exemption-submission'

export { enduranceExemptionTypeForGender } from '../applications/application-form'
export { renderEnduranceScoring } from './endurance'
export { renderExemption } from './exemption'

export const servicesActions: ActionTable = {
  'services.back'(app) {
    // The endurance state goes when its screen is left, so the next opening doesn't find old
    // entries.
    delete app.ui.endurance
    app.closeSub()
  },
  ...exemptionActions,
  ...exemptionFormActions,
  'exemption.submit': (app) => submitApplication(app),
}
export const servicesBackInterceptor = exemptionBackInterceptor
