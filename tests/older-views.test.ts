/*
 * Measures the distance between two buttons of a row under the app's stylesheet, once as it stands
 * and once altered to act like a web view that leaves no gaps.
 */
import { expect, test } from 'vitest'
import styles from '@/app.css?inline'

/** How far two buttons of a row stand apart. */
function distance(css: string) {
  const host = document.body.appendChild(document.createElement('div'))
  host.style.setProperty('--rpx', '1px')
  const row = host.attachShadow({ mode: 'open' })
  row.innerHTML = `<style>${css}</style><div class="button-row"><button>取消</button><button>确定</button></div>`
  const [left, right] = [...row.querySelectorAll('button')].map((button) => button.getBoundingClientRect())
  return right!.left - left!.right
}

test('the parts of a row stand as far apart in a web view that leaves no gaps', () => {
  // The fallback's condition becomes one that holds everywhere, and the gaps are deleted.
  const older = styles.replace(/@supports not [^{]+/, '@media all ').replace(/\bgap: [^;]+;/g, '')
  expect([distance(styles), distance(older)]).toEqual([24, 24])
})
