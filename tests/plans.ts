/*
 * Works out dates and fills in the pickers for people and days that the scheduling tests share.
 */
import dayjs from 'dayjs'
import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { topPage } from '@/runtime/stack'
import { button, take, text } from './app'
import { until } from './platform'

export const dayFromNow = (days: number) => dayjs().add(days, 'day').format('YYYY-MM-DD')

/** Finds people in the address book. */
export async function choosePeople(...names: string[]) {
  for (const name of names) {
    await page.getByRole('searchbox').fill(name)
    await text(name).last().click()
  }
  // A picker for several people needs its choice confirmed; with a single one the tap is enough.
  if (topPage.value!.query.text('multiple') === '1') await take()
}

/** Chooses today and tomorrow. */
export async function chooseDays() {
  await text('请选择日期范围').click()
  const open = () => document.querySelectorAll<HTMLElement>('.van-calendar__day:not(.van-calendar__day--disabled)')
  // Two days are tapped below, so both must have been drawn.
  await until(() => expect(open().length).toBeGreaterThan(1))
  for (const day of [0, 1]) open()[day]!.click()
  await button('确认').click()
}
