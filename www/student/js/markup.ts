/** Makes any value safe as text of a page and between double quotes. */
export const esc = (value: unknown) =>
  String(value ?? '')
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replaceAll('"', '&quot;')

/** Text that enters a page as it stands. `html` makes it; any other string is words. */
export class Markup extends String {
  /** Tells the two apart while compiling. */
  declare readonly isMarkup: true
}

/**
 * What a screen puts into its markup. A missing value leaves nothing, nor does a condition that doesn't hold
 * (`isNew && badge`); an attribute that says `true` or `false` gets them as words (`String(isOpen)`).
 */
export type Content = Markup | string | number | false | null | undefined | readonly Content[]

function fill(value: Content): string {
  if (value instanceof Markup) return value.toString()
  if (Array.isArray(value)) return value.map(fill).join('')
  return value === false ? '' : esc(value).replaceAll("'", '&#39;')
}

/** Markup with values in it: ``html`<b>${student.name}</b>` ``. Words are made safe; markup and lists of it stay. */
export const html = (parts: TemplateStringsArray, ...values: Content[]) =>
  new Markup(parts.reduce((text, part, index) => text + fill(values[index - 1]) + part))

/** For drawings and marks that are part of the client itself. */
export const trusted = (markup: string) => new Markup(markup)
