/*
 * Turns a workspace snapshot into what a student sees of coffee talks: the teachers, their slots,
 * one's own confirmed bookings and the slots of one's own cancelled ones. readCoffee derives all
 * of it afresh on each call and keeps nothing. The slot checks below take a slot, its teacher and
 * the time as a number, so the caller's clock decides what has begun.
 */
import type { CoffeeBooking, CoffeeSlot } from '../../../contracts/coffee'
import { colleges } from '../../../contracts/colleges'
import type { WorkspaceEntity, WorkspaceSnapshot } from '../../../contracts/workspace'
import { entitiesOf } from '../../core'

export interface CoffeeTeacher {
  id: string
  name: string
  avatar: string
  department: string
  topics: string[]
  bio: string
  location: string
  enabled: boolean
}
export type StudentSlot = CoffeeSlot & { id: string; teacherId: string }
export type StudentBooking = WorkspaceEntity<CoffeeBooking>

const faculties = colleges.slice(0, 4)
const innovation = '创新创业' // stays Chinese: part of a department's name
export const FACULTY_PILLS = ['全部', ...faculties.map(({ code }) => code), innovation, '其他']

/**
 * A faculty has to match by its whole name, while 创新创业 may stand anywhere in the department's
 * name. Anything else, an empty name included, falls to 其他.
 */
export const pillOf = (department: string) =>
  faculties.find(({ name }) => name === department)?.code ??
  (department.includes(innovation) ? innovation : '其他')

/** Who offers talks, when, and what one has booked. */
export function readCoffee(workspace: WorkspaceSnapshot | null) {
  const me = workspace?.account.id
  const own = entitiesOf(workspace, 'coffeeBooking').filter(({ ownerId }) => ownerId === me)
  const bookings = own.filter(({ data }) => data.status === 'confirmed')
  const slots = entitiesOf(workspace, 'coffeeSlot').map(
    ({ id, ownerId = '', data }): StudentSlot => ({
      ...data,
      id,
      teacherId: ownerId,
      closed: data.closed === true,
    }),
  )
  const profiles = new Map(
    entitiesOf(workspace, 'teacherProfile').map(({ ownerId, data }) => [ownerId, data] as const),
  )
  // Someone with slots but no profile still counts as a teacher, and the Set keeps one who has
  // both from being listed twice.
  const ids = new Set([...profiles.keys(), ...slots.map(({ teacherId }) => teacherId)])
  const teachers = [...ids].flatMap((id): CoffeeTeacher[] => {
    // Slots without an owner were given '' as teacherId above; no teacher is made from them.
    if (!id) return []
    const profile = profiles.get(id)
    const person = workspace?.people?.find((one) => one.id === id)
    const enabled = profile?.enabled ?? true
    // A teacher who has paused drops out, except for a student who still holds a confirmed booking
    // there.
    if (!enabled && !bookings.some(({ data }) => data.teacherId === id)) return []
    return [
      {
        id,
        enabled,
        name: profile?.nickname || person?.name || '老师',
        avatar: person?.avatar ?? '',
        department: person?.organization ?? '',
        topics: (profile?.topics ?? '').split('、').filter(Boolean),
        bio: profile?.bio ?? '',
        location: profile?.location ?? '',
      },
    ]
  })
  // A slot that was cancelled and then booked again is in both bookings and cancelled, so look at
  // bookings first.
  return {
    teachers,
    slots,
    bookings,
    cancelled: new Set(own.flatMap(({ data }) => (data.status === 'cancelled' ? data.slotId : []))),
  }
}
export type Coffee = ReturnType<typeof readCoffee>

const isFull = ({ occupied, capacity }: StudentSlot) => occupied >= capacity

/**
 * A slot that starts at this very moment is already too late: the start must lie after now.
 */
export const isBookable = (slot: StudentSlot, { enabled }: CoffeeTeacher, now: number) =>
  !slot.closed && Date.parse(slot.startAt) > now && enabled && !isFull(slot)

/** Why a slot can be booked, or can't. */
export function slotState(slot: StudentSlot, { enabled }: CoffeeTeacher, now: number) {
  // The first reason that applies wins: a closed slot that is also full reads 时段已关闭.
  if (slot.closed) return '时段已关闭'
  if (!enabled) return '老师暂停预约'
  if (Date.parse(slot.startAt) <= now) return '已开始或结束'
  return isFull(slot) ? '已约满' : '可预约'
}
