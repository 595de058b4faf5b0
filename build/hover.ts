import type { Plugin } from 'postcss'

/** A finger would leave the colours of `:hover` behind, as if it had chosen something: it shows them while it presses. */
export const hoverOrPress = (): Plugin => ({
  postcssPlugin: 'hover-or-press',
  Rule(rule, { AtRule }) {
    const { selector } = rule
    if (!selector.includes(':hover')) return
    for (let around = rule.parent; around; around = around.parent as typeof around) {
      if ('params' in around && String(around.params).includes('hover:')) return
    }
    const where = (hover: string, selector: string) =>
      new AtRule({ name: 'media', params: `(hover: ${hover})`, nodes: [rule.clone({ selector })] })
    rule.replaceWith(where('hover', selector), where('none', selector.replaceAll(':hover', ':active')))
  },
})
