export interface ChartSeries {
  name: string
  /** One for each category; a missing one leaves a gap. */
  values: readonly (number | undefined)[]
  /** "#RRGGBB" */
  color?: string
  /** A plain line without it. */
  look?: 'columns' | 'area'
  /** Measured on the right axis. */
  isRight?: boolean
}

export interface ValueAxis {
  title?: string
  unit?: string
  max?: number
  decimals?: number
}
