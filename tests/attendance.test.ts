import { describe, expect, test } from 'vitest'
import type { ClockTimeRange } from '@/network/apis/person-manager'
import { clockState, rangeAt } from '@/pages/subpages/personal-manager/js/clock'

const day = '2024-02-29'
const at = (clock: string) => new Date(`${day}T${clock}`).getTime()

/** A shift from eight to twelve: in from 7:30 to 9:00, out from 11:30 to 13:00. */
const range = (changes: Partial<ClockTimeRange> = {}): ClockTimeRange => ({
  durationId: 'shift',
  durationItemId: 'morning',
  durationItemDesc: '08:00-12:00',
  beginTime: `${day} 08:00:00`,
  endTime: `${day} 12:00:00`,
  floatTime: 10,
  upWorkBeforeTime: `${day} 07:30:00`,
  upWorkAfterTime: `${day} 09:00:00`,
  downWorkBeforeTime: `${day} 11:30:00`,
  downWorkAfterTime: `${day} 13:00:00`,
  ...changes,
})

describe('the clock button', () => {
  const came = { beginAttendantTime: `${day} 07:55:00` }
  const went = { endAttendantTime: `${day} 12:01:00` }

  test.each([
    ['07:29:59', {}, '上班打卡 grey'],
    ['07:30:01', {}, '上班打卡 green 1'],
    ['08:09:59', {}, '上班打卡 green 1'],
    ['08:10:00', {}, '上班打卡 orange 1'],
    ['08:30:00', came, '已签到 blue'],
    ['09:00:00', {}, '上班打卡 grey'],
    ['11:30:00', came, '已签到 blue'],
    ['11:30:01', came, '下班打卡 orange 2 asks'],
    ['11:49:59', {}, '下班打卡 orange 2 asks'],
    ['11:50:00', {}, '下班打卡 green 2'],
    ['12:59:59', came, '下班打卡 green 2'],
    ['12:30:00', { ...came, ...went }, '已签退 blue'],
    ['13:00:00', came, '下班打卡 grey'],
    ['13:00:00', went, '已签退 blue'],
  ])('at %s with %o: %s', (clock, clocked, expected) => {
    const offer = (isInside: boolean) => {
      const { text, color, clickType, question } = clockState(range(clocked), at(clock), isInside)
      return [text, color, clickType, question && 'asks'].filter(Boolean).join(' ')
    }
    expect(offer(true)).toBe(expected)
    // Outside the areas nothing can be clocked.
    expect(offer(false)).toBe(expected.replace(/(green|orange) .*/, 'grey'))
  })

  test('a missing tolerance is none', () => {
    expect(clockState(range({ floatTime: undefined }), at('08:00:00'), true).color).toBe('orange')
  })

  const evening = range({
    durationItemId: 'evening',
    upWorkBeforeTime: `${day} 17:30:00`,
    downWorkAfterTime: `${day} 23:00:00`,
  })
  const overlapping = range({ durationItemId: 'noon', upWorkBeforeTime: `${day} 12:30:00` })

  test.each([
    ['08:00:00', [range(), evening], 'morning'],
    ['12:45:00', [range(), overlapping, evening], 'noon'],
    ['12:45:00', [overlapping, range()], 'morning'],
    // Outside all of them the nearest start counts, though the other shift has ended only just now.
    ['13:30:00', [range(), evening], 'evening'],
    ['05:00:00', [evening, range()], 'morning'],
    ['05:00:00', [], undefined],
  ])('at %s the window that counts is chosen', (clock, ranges, expected) => {
    expect(rangeAt(ranges, at(clock))?.durationItemId).toBe(expected)
  })
})
