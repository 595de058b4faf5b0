import type { OperationsModule } from '../operations'

export const visible: OperationsModule['visible'] = {
  activity: { to: ({ data }) => data.status === 'published' && data.visibility !== 'hidden' },
}

export const noticePaths: OperationsModule['noticePaths'] = {
  activity: ({ id }) => `/v2/activities/${id}`,
}
