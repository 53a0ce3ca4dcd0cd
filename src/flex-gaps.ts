/** The parts of a value, each of which can be a calculation. */
const partsOf = (value: string) => value.match(/(?:[^\s(]|\((?:[^()]|\([^()]*\))*\))+/g) ?? []

function marginsFor({ selectorText, style }: CSSStyleRule): string {
  const [row, column = row] = partsOf(style.getPropertyValue('gap'))
  if (!row || !style.display.endsWith('flex')) return ''
  const [before, after, size] = style.flexDirection === 'column' ? ['top', 'bottom', row] : ['left', 'right', column]
  const margins =
    style.flexWrap === 'wrap'
      ? {
          '': `margin-right: calc(-1 * ${column}); margin-bottom: calc(-1 * ${row})`,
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
    .map(([part, margin]) => `${selectorText.split(',').map((selector) => selector + part)} { ${margin} }`)
    .join('')
}

/** Keeps the parts of flex boxes apart with margins. They stand first, so that a part's own margin wins. */
export function replaceGaps(sheet: CSSStyleSheet) {
  const margins = [...sheet.cssRules].map((rule) => (rule instanceof CSSStyleRule ? marginsFor(rule) : ''))
  sheet.insertRule(`@media all { ${margins.join('')} }`)
}

/** For web views that know `gap` in a grid, but not in a flex box; others never load this file. */
export function replaceAllGaps() {
  for (const sheet of document.styleSheets) replaceGaps(sheet)
  // The styles of a page come with it.
  const onLoad = ({ target }: Event) => target instanceof HTMLLinkElement && target.sheet && replaceGaps(target.sheet)
  document.addEventListener('load', onLoad, true)
}
