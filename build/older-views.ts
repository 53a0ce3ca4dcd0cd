import { list, type Plugin } from 'postcss'

/** Says in older words what the web views of cheap phones do not know yet. */
export const olderViews: Plugin = {
  postcssPlugin: 'older-views',
  Declaration: {
    // The minifier does this too, but not where a length is a variable.
    inset(declaration) {
      const [top = '', right = top, bottom = top, left = right] = list.space(declaration.value)
      for (const [prop, value] of Object.entries({ top, right, bottom, left })) declaration.cloneBefore({ prop, value })
      declaration.remove()
    },
  },
}
