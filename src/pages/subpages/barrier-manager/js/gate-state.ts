import { statesOf } from '@/common/record'
import type { GateRecord } from '@/network/apis/barrier-manager'

/** Which way a gate leads; ways out are green. */
export const gateState = (inOutType: unknown, unknown = '') => {
  const state = statesOf('gate_in_out_type', { 1: 2 }, unknown)(inOutType)
  return state.title ? state : undefined
}

export const carKind = ({ ftSysCar }: GateRecord) => (ftSysCar === 1 ? '系统内车辆' : '社会车辆')
