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

/** Lines and columns over one row of categories. */
export interface ChartData {
  categories: readonly string[]
  series: readonly ChartSeries[]
  left?: ValueAxis
  /** A second axis, for those series that name it. */
  right?: ValueAxis
  /** How many categories are seen at once; the others are reached by dragging. */
  inView?: number
  /** Begins with the last categories. */
  isFromEnd?: boolean
  hasScrollBar?: boolean
  legend?: 'center' | 'right' | 'none'
}
