import type { CampusCommand, CommandInput } from '../../../contracts/campus-commands'

export interface Choice {
  value: string
  label: string
}

/** The fields that can say a value of this type. Without a type a field takes one line of text. */
type KindOf<Value> = [Value] extends [boolean | undefined]
  ? { type: 'checkbox'; value?: boolean }
  : [Value] extends [number | undefined]
    ? { type: 'number'; value?: number }
    : [Value] extends [string | null | undefined]
      ?
          | { type?: 'textarea' | 'datetime-local' | 'image'; value?: string }
          | { type: 'select'; value?: string; options: readonly Choice[] }
      : [Value] extends [readonly string[] | undefined]
        ? { type: 'images' }
        : never

/** One entry of a form, which fills the field `key` of a command's input. */
export type ConsoleField<Input> = {
  [Key in keyof Input]-?: { key: Key; label: string; optional?: boolean } & KindOf<Input[Key]>
}[keyof Input]

/** The same without its command. */
export interface ShownField {
  key: string
  label: string
  optional?: boolean
  type?: 'textarea' | 'datetime-local' | 'image' | 'select' | 'checkbox' | 'number' | 'images'
  value?: string | number | boolean
  options?: readonly Choice[]
}

export interface ConsoleForm {
  title: string
  action: string
  fields: readonly ShownField[]
  /** Sent without being shown. */
  fixed: Record<string, unknown>
}

export interface OpenedForm extends ConsoleForm {
  /** What the record is called that it is about, or who. */
  about: string
  /** How the record stood that it is about, if colleagues may decide about it too. */
  shown: string
  /** What was entered last time, when the record had changed before it was sent. */
  entered: Record<string, ShownField['value']>
}

/** Asks for the input of a command. What the fields don't fill has to be in `fixed`. */
export type OpenConsoleForm = <Action extends CampusCommand, Key extends keyof CommandInput<Action>>(
  title: string,
  action: Action,
  fields: readonly (ConsoleField<CommandInput<Action>> & { key: Key })[],
  ...fixed: Partial<CommandInput<Action>> extends Omit<CommandInput<Action>, Key>
    ? [fixed?: Omit<CommandInput<Action>, Key>]
    : [fixed: Omit<CommandInput<Action>, Key>]
) => void

/** Each value is its own label. */
export const choices = (values: readonly string[]): Choice[] =>
  values.map((value) => ({ value, label: value }))

export const reason = { key: 'reason', label: '处理原因', type: 'textarea' } as const
