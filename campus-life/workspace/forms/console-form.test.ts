import { test } from 'vitest'
import type { OpenConsoleForm } from './console-form'

const open: OpenConsoleForm = () => {}
const label = ''
const reason = { key: 'reason', label, type: 'textarea' } as const

test('a form that its command would refuse does not compile', () => {
  open('', 'report.create', [reason], { id: '' })
  // @ts-expect-error what no field asks for has to be given
  open('', 'report.create', [reason])
  // @ts-expect-error a misspelled key
  open('', 'report.create', [{ key: 'raeson', label }], { id: '' })
  // @ts-expect-error stars are a number
  open('', 'room.review', [{ key: 'stars', label }], { id: '', targetId: '', comment: '' })
  // @ts-expect-error the command knows nothing of it
  open('', 'report.create', [reason], { id: '', occupied: 1 })
})
