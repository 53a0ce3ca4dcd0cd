import type { CarAlarm } from '@/network/apis/car'

/** How an alarm has been judged. */
export const alarmMark = ({ feedbackValidFlag: flag }: Pick<CarAlarm, 'feedbackValidFlag'>) =>
  flag === undefined ? '未标记' : flag ? '有效' : '无效'
