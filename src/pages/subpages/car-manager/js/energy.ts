import type { EnergyFigure } from '@/network/apis/car'

/** Vehicles of power type 1 burn litres, all others use kWh; the platform has a field for each. */
export function energyOf(powerType: string) {
  const isFuel = powerType === '1'
  const unit = isFuel ? 'L' : 'kwh'
  return {
    unit,
    perDistance: `${unit}/100km`,
    field: <F extends EnergyFigure>(figure: F) =>
      isFuel ? (`${figure}Consume` as const) : (`${figure}EleConsume` as const),
  }
}
