import { expect, test } from 'vitest'
import { openEveryPage } from './every-page'

test('every page says so when the platform fails', async () => {
  expect((await openEveryPage({ path: '', status: 503 })).faults).toEqual([])
}, 120_000)
