import { type InputOptions, rolldown } from 'rolldown'

/**
 * A module and what it imports as one classic script, for what can't wait for modules or stands alone. With a
 * name, the module's exports are in a variable of that name.
 */
export async function classicScript(input: string, name?: string, options: InputOptions = {}) {
  const bundle = await rolldown({ input, logLevel: 'silent', ...options })
  const { output } = await bundle.generate({ format: 'iife', name, minify: true })
  await bundle.close()
  return output[0].code.replace(/\/\/# sourceMappingURL.*/, '').trim()
}
