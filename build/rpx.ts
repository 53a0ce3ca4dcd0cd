import type { Plugin } from 'postcss'

/** Styles are written in rpx: the app is always 750 rpx wide, on a phone and in a wide browser window. */
export const rpx: Plugin = {
  postcssPlugin: 'rpx',
  Declaration(declaration) {
    if (declaration.value.includes('rpx')) {
      declaration.value = declaration.value.replace(/(-?\d*\.?\d+)rpx\b/g, 'calc($1 * var(--rpx))')
    }
  },
}
