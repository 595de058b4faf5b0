/*
 * Holds the tabs of the console and works out, for a workspace and a path, which of them the menu
 * lists and which one is shown. `tabsFor` turns roles into groups, filters the menu by `isListed`,
 * and then looks the id up twice: in the menu for the title, among all tabs for the body. A
 * workspace with `firstLoginOnly` skips this choice and gets a single entry, whatever the path.
 */
import type { ComponentType } from 'react'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { icons } from '../../core'
import { HomeTab } from '../home/home-tab'
import { SportsTab } from '../sports/sports-tab'
import { StaffTab } from '../staff/staff-tab'
import { ActivitiesTab } from '../tabs/activities-tab'
import { AlumniTab } from '../tabs/alumni-tab'
import { CampusTab } from '../tabs/campus-tab'
import { CoffeeTab } from '../tabs/coffee-tab'
import { CommunityTab } from '../tabs/community-tab'
import { NotificationsTab } from '../tabs/notifications-tab'
import { ProfileTab } from '../tabs/profile-tab'
import { TeamsTab } from '../tabs/teams-tab'
import { type Groups, groupsOf } from './groups'

interface Tab {
  /**
   * The part of the address behind `/workspace/`. It has to be unique, since `find` takes the
   * first match.
   */
  id: string
  title: string
  icon: string
  Body: ComponentType
  /** Whether the menu has it; its address works for everybody. */
  isListed(groups: Groups, workspace: WorkspaceSnapshot): boolean
}

const everybody = () => true
const students = ({ isStudent }: Groups) => isStudent
/**
 * Stands in for an unknown id, so that the frame is still drawn, around an empty page.
 */
const Nothing = () => null

/**
 * The order is that of the menu. `firstLogin` takes its tab by position, so sports has to stay
 * second.
 */
export const CONSOLE_TABS: readonly Tab[] = [
  { id: 'home', title: '概览', icon: icons.home, Body: HomeTab, isListed: everybody },
  {
    id: 'sports',
    title: '体育课程',
    icon: icons.run,
    Body: SportsTab,
    // Operators have the entry even if their workspace carries no `sports`; everybody else needs
    // it.
    isListed: ({ operates }, { sports }) => Boolean(sports) || operates,
  },
  { id: 'activities', title: '校园活动', icon: icons.calendar, Body: ActivitiesTab, isListed: students },
  { id: 'community', title: '社区', icon: icons.chat, Body: CommunityTab, isListed: students },
  { id: 'teams', title: '找搭子', icon: icons.users, Body: TeamsTab, isListed: students },
  { id: 'alumni', title: '校友同行', icon: icons.medal, Body: AlumniTab, isListed: students },
  { id: 'campus', title: '校园服务', icon: icons.building, Body: CampusTab, isListed: students },
  {
    id: 'coffee',
    title: 'Coffee Chat',
    icon: icons.coffee,
    Body: CoffeeTab,
    isListed: ({ isStudent, isTeacher, operates }) => isStudent || isTeacher || operates,
  },
  {
    id: 'admin',
    title: '审核与运营',
    icon: icons.shield,
    Body: StaffTab,
    // `groupsOf` sets both flags for super administrators, so they need no mention here.
    isListed: ({ reviews, operates }) => reviews || operates,
  },
  { id: 'notifications', title: '消息通知', icon: icons.bell, Body: NotificationsTab, isListed: everybody },
  { id: 'profile', title: '个人资料', icon: icons.user, Body: ProfileTab, isListed: everybody },
]

/**
 * Keeps the id `sports`, by which `tabsFor` finds the same body under this other title.
 */
const firstLogin: Tab = { ...CONSOLE_TABS[1]!, title: '首次改密', isListed: everybody }

/** The menu of an account, and what an address shows to it. */
export function tabsFor(workspace: WorkspaceSnapshot, path: string) {
  const groups = groupsOf(workspace)
  const listed = workspace.firstLoginOnly
    ? [firstLogin]
    : CONSOLE_TABS.filter(({ isListed }) => isListed(groups, workspace))
  // `/workspace/teams/7` splits into an empty part, `workspace`, `teams` and `7`, so index 2 is
  // the tab and deeper parts don't matter. `/workspace`, with or without a closing slash, gives
  // `home`.
  const id = workspace.firstLoginOnly ? 'sports' : path.split('/')[2] || 'home'
  // A teacher who isn't a student and opens `/workspace/teams` gets `TeamsTab` under the general
  // title, as the menu doesn't list it.
  return {
    id,
    listed,
    title: listed.find((tab) => tab.id === id)?.title ?? '澜汀舍',
    Body: CONSOLE_TABS.find((tab) => tab.id === id)?.Body ?? Nothing,
  }
}
