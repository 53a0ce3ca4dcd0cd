/*
 * Opens every page on answers that lack lists or fields and expects no faults.
 */
import { expect, test } from 'vitest'
import { openEveryPage } from './every-page'

test.each(['lists', 'fields'] as const)(
  'every page can do without the %s of an answer',
  async (lacks) => expect((await openEveryPage({ path: '', lacks })).faults).toEqual([]),
  120_000,
)
