import { createContext, useContext } from 'react'

export interface AdminAccount {
  id: string
  name: string
  roles: string[]
  email?: string
  organization?: string
}

const nobody: AdminAccount = { id: '', name: '', roles: [] }

export const AdminAccountContext = createContext(nobody)

/** The account that the admin layout was drawn for; outside of one it has no id. */
export const useAdminAccount = () => useContext(AdminAccountContext)
