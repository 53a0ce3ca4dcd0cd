/*
 * Measures the distance between two buttons, lets replaceGaps rewrite the style sheet and measures
 * again.
 */
import { expect, test } from 'vitest'
import styles from '@/app.css?inline'
import { replaceGaps } from '@/flex-gaps'

test('buttons stand as far apart in a web view that leaves no gaps', () => {
  const host = document.body.appendChild(document.createElement('div'))
  host.style.setProperty('--rpx', '1px')
  const row = host.attachShadow({ mode: 'open' })
  row.innerHTML = `<style>${styles}</style><div class="button-row"><button>取消</button><button>确定</button></div>`
  const distance = () => {
    const [left, right] = [...row.querySelectorAll('button')].map((button) => button.getBoundingClientRect())
    return right!.left - left!.right
  }
  expect(distance()).toBe(24)
  replaceGaps(row.styleSheets[0]!)
  // With the gap switched off inline, the 24 pixels can come only from the rewritten rules. One
  // rpx is set to 1px above.
  row.querySelector('div')!.style.gap = '0'
  expect(distance()).toBe(24)
})
