import type { CarNode } from '@/network/apis/car'
import type { Id } from '@/store'
import { today } from './period'

/** A vehicle handed to the live map and to track playback. */
export interface MonitorTarget {
  assetId: Id
  carNo?: string
  deviceNum?: string
  /** 4 serves collection points; everything else works along roads. */
  lineWorkType: number
  /** The day whose track is shown. */
  workDayStr: string
  typeNum: number
}

const collectingTypes = [29, 36]
const workTypeOf = (typeNum = 0) => (collectingTypes.includes(Number(typeNum)) ? 4 : typeNum)

export const targetOf = (
  { assetId = '', name, deviceNum, typeNum = 0 }: Pick<CarNode, 'assetId' | 'name' | 'deviceNum' | 'typeNum'>,
  workDayStr?: string,
): MonitorTarget => ({
  assetId,
  carNo: name,
  deviceNum,
  lineWorkType: workTypeOf(typeNum),
  workDayStr: workDayStr || today(),
  typeNum,
})

export const carPicture = (typeNum?: number) =>
  `/static/images/car/car_${typeNum && typeNum >= 27 && typeNum <= 31 ? typeNum : 27}.png`
