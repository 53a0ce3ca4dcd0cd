import { list, parse, type Plugin, type Rule } from 'postcss'

/** Holds up to Chrome 83 and before iOS 14.5, where `gap` counts in a grid but not in a flex box. */
const withoutGaps = 'not ((inset: 0) or (ruby-position: over))'

/** Margins that keep the parts of a flex box as far apart as its gap does. */
function marginsFor(rule: Rule): string {
  const own: Record<string, string> = {}
  rule.each((node) => void (node.type === 'decl' && (own[node.prop] = node.value)))
  if (!own.display?.endsWith('flex') || !own.gap) return ''
  const [row = '', column = row] = list.space(own.gap)
  const [before, after, size] = own['flex-direction'] ? ['top', 'bottom', row] : ['left', 'right', column]
  const margins = own['flex-wrap']
    ? {
        '': `margin-right: -${column}; margin-bottom: -${row}`,
        '>*': `margin-right: ${column}; margin-bottom: ${row}`,
      }
    : {
        '>*+*': `margin-${before}: ${size}`,
        '::before': `margin-${after}: ${size}`,
        '::after': `margin-${before}: ${size}`,
        // Bare words are no part of their own. Signs stand before them, pictures on either side.
        '>:only-child:empty': `margin-${after}: ${size}`,
        '>img:only-child': `margin-${before}: ${size}`,
      }
  return Object.entries(margins)
    .map(([part, margin]) => `${rule.selectors.map((selector) => selector + part)} { ${margin} }`)
    .join(' ')
}

/** Says in older words what the web views of cheap phones do not know yet. */
export const olderViews: Plugin = {
  postcssPlugin: 'older-views',
  Once(root) {
    let margins = ''
    root.walkRules((rule) => void (margins += marginsFor(rule)))
    // They stand first, so that a part's own margin wins.
    if (margins) root.prepend(parse(`@supports ${withoutGaps} { ${margins} }`, { from: root.source?.input.from }))
  },
  Declaration: {
    // The minifier does this too, but not where a length is a variable.
    inset(declaration) {
      const [top = '', right = top, bottom = top, left = right] = list.space(declaration.value)
      for (const [prop, value] of Object.entries({ top, right, bottom, left })) declaration.cloneBefore({ prop, value })
      declaration.remove()
    },
  },
}
