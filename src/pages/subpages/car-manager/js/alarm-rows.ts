/*
 * Lists, for each kind of alarm, the rows of its detail: a title, then a field name or a function
 * that works out the value, then options such as unit, dictionary or color. Small helpers build
 * the recurring rows, and rows used by several kinds are defined once and shared.
 */
import { alarmMark } from '@/common/alarm-mark'
import { dictTypes } from '@/common/js/dictionary'
import { $util } from '@/common/js/util'
import type { DetailRow } from '@/components/detail/rows'
import type { CarAlarmDetail } from '@/network/apis/car'

type Row = DetailRow<CarAlarmDetail>
/**
 * Ties the rows built by `number` to real fields of an alarm, so a misspelt name fails to compile.
 */
type Field = keyof CarAlarmDetail

/**
 * A missing figure is shown as 0, not left blank.
 */
const number = (title: string, field: Field, unit = ''): Row => [title, (alarm) => alarm[field] || 0, { unit }]
/** Seconds, shown as minutes with one decimal. */
const minutes = (title: string, unit: string): Row => [
  title,
  ({ continueTime = 0 }) => Math.round(continueTime / 6) / 10,
  { unit },
]
/** The platform's records have no field for it. */
const unknown = (title: string): Row => [title, () => undefined]

const begin: Row = ['开始时间：', 'beginTime']
const end: Row = ['截止时间：', 'endTime']
const kind: Row = ['告警类型：', 'alarmType', { dict: dictTypes.machineCarEquipmentAlarmType }]
const alarmNo: Row = ['报警号：', 'alarmNo']
/**
 * The same two fields as `begin` and `end` under other titles, kept as a list to be spread into a
 * kind's rows.
 */
const alarmSpan: Row[] = [
  ['报警开始时间：', 'beginTime'],
  ['报警结束时间：', 'endTime'],
]

/** Once somebody has judged the alarm, the judgement is its state. */
function oilState(alarm: CarAlarmDetail) {
  const mark = alarmMark(alarm)
  // An unmarked alarm falls back on its feedback: 0 gives '-', 1 gives 无效, 2 gives 有效. Without
  // feedback the index is -1, which finds nothing, so the state is undefined.
  return mark === '未标记' ? ['-', '无效', '有效'][alarm.feedbackState ?? -1] : mark
}

/** A tank can be emptied to the last drop. */
const oilChange = ({ beginHeight, endHeight }: CarAlarmDetail) =>
  $util.keepTwoDecimal(Number(endHeight) - Number(beginHeight))

/**
 * Kinds 2 and 4 both use this very list, so a change here shows in both. A stop of 100 seconds
 * reads 1.7: 100 / 6 rounds to 17, which is then divided by 10.
 */
const stop: Row[] = [
  begin,
  end,
  minutes('停车时长：', '分钟'),
  number('异常停车时长阀值(分钟)：', 'continueTimeAlarm'),
  number('停车统计点数：', 'dataPointNum'),
  ['位置：', 'address'],
]

/** What is shown of an alarm, by its kind. */
export const alarmRows: Record<string, readonly Row[]> = {
  1: [
    ['状态：', oilState, { color: (alarm) => (oilState(alarm) === '无效' ? 'var(--danger)' : undefined) }],
    ['发生时间：', 'beginTime'],
    number('开始油量：', 'beginHeight', 'L'),
    ['油量变化：', oilChange, { unit: 'L' }],
    number('单位油量：', 'fuelLoss', 'L'),
  ],
  2: stop,
  3: [
    begin,
    end,
    ['掉线最后一次位置：', 'address'],
    ['重新上线时位置：', 'endAddress'],
    number('直线距离：', 'distance', 'km'),
    minutes('掉线时长：', 'min'),
  ],
  4: stop,
  5: [
    kind,
    begin,
    end,
    number('超速持续时长：', 'continueTime', 'min'),
    ['期间速度范围：', ({ minSpeed = 0, maxSpeed = 0 }) => `${minSpeed}-${maxSpeed}km/h`],
    number('期间平均速度：', 'averageSpeed', 'km/h'),
    number('期间定义阀值：', 'continueAlarm', 'km/h'),
    number('超速统计点数：', 'dataPointNum'),
  ],
  6: [
    alarmNo,
    ['报警类型：', 'safeAlarmType', { dict: dictTypes.carSafeWarnningType }],
    ...alarmSpan,
    ['ACC状态：', 'accState', { dict: dictTypes.assetVercielAccStatus }],
    number('报警开始速度：', 'beginSpeed'),
    number('报警结束速度：', 'endSpeed'),
  ],
  7: [
    ['离开时间：', 'endTime'],
    ['进入时间：', 'beginTime'],
    unknown('停留时长'),
    number('开始里程：', 'startMileage', 'km'),
    number('结束里程：', 'endMileage', 'km'),
    unknown('最大速度'),
    unknown('平均速度'),
    ['开始位置：', 'startAddress'],
    ['结束位置：', 'endAddress'],
  ],
  8: [alarmNo, kind, ...alarmSpan, unknown('持续时长')],
}
