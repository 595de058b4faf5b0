import type { OperationsModule } from '../operations'

export const visible: OperationsModule['visible'] = {
  organization: { to: ({ data }) => data.status === 'approved' && data.visibility === 'visible' },
}
