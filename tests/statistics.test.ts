/*
 * Opens the report and statistics pages as a manager and compares the figures they show with the
 * requests behind them. Tests that need certain figures add trips and waterings to a world before
 * opening the page with it; the others use the data a new world brings along. The recorded
 * requests are compared as whole lists, so a request too many fails a test just as a missing one
 * does.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { dayRange, thisMonth, today } from '@/common/period'
import { pressBack } from '@/runtime/stack'
import { button, openAs, text } from './app'
import { newWorld, until, type TestWorld } from './platform'

/**
 * A page named like its directory needs only one argument.
 */
const pathOf = (directory: string, name = directory) => `/pages/subpages/car-manager/${directory}/${name}`
const asked = async (world: TestWorld, path: string) => (await world.requests(path)).map(({ params }) => params)

interface Car {
  id: string
  carNo: string
  modelId: string
  specCode: string
  typeNum: number
  equipmentNo: string
}
const carOf = async (world: TestWorld, typeNum: number) =>
  (await world.records<Car>('cars')).find((car) => car.typeNum === typeNum)!

/** A whole day of a vehicle: 40 km within 5 hours. */
const trip = ({ id: assetId }: Car, day: string) => ({
  assetId,
  outTime: `${day} 08:00:00`,
  collectTime: `${day} 13:00:00`,
  out: { odometer: 1000 },
  collect: { odometer: '1040' },
})

test('the sweeping report asks once for today, then for the chosen vehicle, whose trip it adds up', async () => {
  const { world } = await openAs('manager', pathOf('car-work-report'))
  await expect.element(button('详情').first()).toBeVisible()
  const whole = { times: dayRange(today()).join(), key: '' }
  // A list with exactly one entry: opening the page may not ask for the totals twice.
  expect(await asked(world, 'getCarTitleForApp')).toEqual([whole])
  expect(await asked(world, 'getCleanCarListForApp')).toEqual([{ ...whole, pageNo: '1', pageSize: '20' }])

  await button('全部车辆').click()
  await text('东A·10003').click()
  await button(/^确定/).click()
  await until(async () => expect((await asked(world, 'getCarTitleForApp'))[1]).toEqual({ ...whole, key: '东A·10003' }))
  // With a single vehicle left in the list, the total has to equal the distance on its row.
  await until(() => expect(button('详情').elements()).toHaveLength(1))
  const distance = page.getByText('行驶里程', { exact: true }).element().parentElement!.querySelector('b')!.textContent
  await expect.element(text(`行驶总里程：${distance}`)).toBeVisible()
})

test('a detail leaves out what a vehicle that stayed in cannot have used on the way', async () => {
  // Without an outTime the vehicle never left. Its consumption of 38.123 is handed over all the
  // same, and must not be shown.
  const report = { carNo: '东A·10003', typeNum: 40, workCompletionRate: 88.456, hundredConsume: 38.123 }
  await openAs('manager', pathOf('car-work-report', 'car-work-report-detail'), { data: report })
  await expect.element(text('机扫车')).toBeVisible()
  await expect.element(text('88.46%')).toBeVisible()
  await expect.element(text('百公里能耗')).not.toBeInTheDocument()
  await openAs('manager', pathOf('car-work-report', 'car-work-report-detail'), {
    data: { ...report, outTime: '2024-02-29 08:00:00' },
  })
  await expect.element(text('2024-02-29')).toBeVisible()
  await expect.element(text('38.12L/100km')).toBeVisible()
})

test('energy is asked for tab by tab, in litres for fuel and in kWh for current', async () => {
  const { world } = await openAs('manager', pathOf('car-energy-statistics', 'car-energy-statistics-list'))
  // The figure has to begin with a digit from 1 to 9, so a zero does not pass as a loaded value.
  const shown = (unit: string) => text(new RegExp(`百公里能耗：[1-9][\\d.]*${unit}/100km`)).first()
  await expect.element(shown('L')).toBeVisible()
  const types = async () =>
    (await asked(world, 'getCarEnergyConsumeByTypeForApp')).map(({ carModelType }) => carModelType as string)
  // Only the open tab has asked; the other one waits until it is chosen.
  expect(await types()).toEqual(['1'])
  await page.getByRole('tab', { name: '纯电' }).click()
  await expect.element(shown('kwh')).toBeVisible()
  expect(await types()).toEqual(['1', '2'])

  await button('车型选择').click()
  await button('DXA5160GSS').click()
  await expect.element(button('DXA5160GSS')).toBeVisible()
  await expect.element(shown('kwh')).not.toBeInTheDocument()
  await page.getByRole('tab', { name: '燃油' }).click()
  // The second '2' comes from choosing a model, the last '1' from returning to the fuel tab, which
  // asks afresh instead of showing its earlier list.
  await until(async () => expect(await types()).toEqual(['1', '2', '2', '1']))
})

test('a curve that cannot be loaded leaves nothing of the month before, and can be asked for again', async () => {
  const world = newWorld()
  const car = await carOf(world, 28)
  // Stays within the current year, so the picker needs only a new month: January takes February,
  // any other month the one before.
  const other = dayjs().add(dayjs().month() ? -1 : 1, 'month')
  const mileage = pathOf('car-energy-statistics', 'car-energy-statistics-mileage')
  await openAs('manager', mileage, { data: { id: car.id, modelId: car.modelId } }, world)
  await expect.element(text('里程分析')).toBeVisible()
  // Fails only once, so the retry below can succeed.
  await world.disturb({ path: 'getCarEnergyAnalysisForApp', status: 503, times: 1 })
  await text(dayjs().format('YYYY年MM月')).click()
  await page.getByRole('dialog').getByText(other.format('MM'), { exact: true }).click()
  await button('确定').click()
  await expect.element(button(/点击重试/)).toBeVisible()
  await expect.element(text('里程分析')).not.toBeInTheDocument()
  await button(/点击重试/).click()
  await expect.element(text('里程分析')).toBeVisible()
  const months = (await asked(world, 'getCarEnergyAnalysisForApp')).map(({ time }) => time as string)
  // The failed request and its retry both name the chosen month; the retry must not fall back to
  // the current one.
  expect(months).toEqual([thisMonth(), other.format('YYYY-MM'), other.format('YYYY-MM')])
})

test('a month in which the vehicle never drove has empty charts', async () => {
  const world = newWorld()
  const car = (await world.records<Car & { carStatus: number }>('cars')).find(({ carStatus }) => carStatus !== 1)!
  await openAs('manager', pathOf('car-energy-statistics', 'car-energy-statistics-mileage'), { data: car }, world)
  // Both charts have to say that there is no data, rather than one of them staying blank.
  await until(() => expect(text('暂无数据').elements()).toHaveLength(2))
})

test('water is shown for the model and the day that were handed over, the last of February too', async () => {
  const world = newWorld()
  const day = '2024-02-29'
  const car = await carOf(world, 28)
  await world.add('trips', trip(car, day))
  // Watered in the last second of the day, so an end of the range that is set too early would lose
  // it. The 6000 added here show up as 6t.
  await world.add('waterings', { assetId: car.id, waterDate: `${day} 23:59:59`, waterAddition: '6000' })
  const data = { carModelName: car.specCode, carModelId: car.modelId, reportDate: day }
  await openAs('manager', pathOf('car-water-statistics'), { data }, world)
  await expect.element(text('作业总水耗：6t')).toBeVisible()
  // 40 km, of which it worked on three quarters.
  await expect.element(text('作业百公里水耗：0.2t/km')).toBeVisible()
  await expect.element(button(car.specCode)).toBeVisible()
  // The day handed over becomes a range from its first to its last second, and the model is passed
  // on by its id.
  expect(await asked(world, 'getCarWaterConsumeTitleForApp')).toEqual([
    { times: `${day} 00:00:00,${day} 23:59:59`, carModelId: car.modelId },
  ])

  await button('能耗曲线').click()
  await expect.element(text('2024年02月29日').last()).toBeVisible()
  // The curve is asked for by the equipment number of a single vehicle, no longer by model, but
  // for the same day.
  await until(async () =>
    expect(await asked(world, 'getWaterConsumeCurveForApp')).toEqual([
      { times: dayRange(day).join(), equipmentNo: car.equipmentNo },
    ]),
  )
  pressBack('phone')
  await button('详情').click()
  // Three quarters of the 40 km driven were work, which makes 30 km.
  await expect.element(text('30km')).toBeVisible()
})
