/*
 * Turns a page's chart data into an ECharts option and registers the parts of ECharts that such
 * options use. chartOption settles first which categories are in view, then builds the axes and
 * the series; helpers decide the tick steps, the labels and how a series is drawn. Series and axes
 * are matched by isRight: the left axis comes first, the right one second.
 */
import { BarChart, LineChart } from 'echarts/charts'
import { DataZoomComponent, GridComponent, LegendComponent, TooltipComponent } from 'echarts/components'
import { init, use, type EChartsCoreOption } from 'echarts/core'
import { CanvasRenderer } from 'echarts/renderers'
import { hasValue } from '@/common/js/util'
import type { ChartData, ChartSeries, ValueAxis } from './series'

// The core build of ECharts draws only what has been registered. Importing init from this module
// ensures that this has happened before a chart is made.
use([BarChart, LineChart, DataZoomComponent, GridComponent, LegendComponent, TooltipComponent, CanvasRenderer])

export { init }

const colors = ['#3673E8', '#13B97D', '#F5B763', '#F54C4C']
const small = { fontSize: 10 }

/** What is counted has no halves between its steps. */
const isCounted = (series: readonly ChartSeries[], isRight: boolean) =>
  series.every((one) => Boolean(one.isRight) !== isRight || one.values.every((value = 0) => value % 1 === 0))

/**
 * Just the left axis draws split lines, so that two scales do not lay two grids over each other.
 */
const valueAxis = ({ title, unit = '', max, decimals }: ValueAxis, isRight: boolean, isCounted: boolean) => ({
  type: 'value',
  name: title,
  nameTextStyle: { ...small, align: isRight ? 'right' : 'left' },
  min: 0,
  max,
  minInterval: isCounted ? 1 : undefined,
  axisLabel: {
    ...small,
    // With one decimal and the unit "%", 12 reads "12.0%"; without decimals the number stays as it
    // is.
    formatter: (value: number) => (decimals === undefined ? value : value.toFixed(decimals)) + unit,
  },
  splitLine: { show: !isRight, lineStyle: { type: 'dashed' } },
})

/**
 * Fades from top to bottom by appending two hex digits of opacity, about half and then about 3%.
 * The colour therefore has to be written as six hex digits; a name or an rgba() text would not
 * work.
 */
const shading = (color: string) => ({
  type: 'linear',
  x: 0,
  y: 0,
  x2: 0,
  y2: 1,
  colorStops: [
    { offset: 0, color: `${color}80` },
    { offset: 1, color: `${color}08` },
  ],
})

/** No line leads to a value between gaps, nor to the only one: it is seen by its mark. */
const hasLoneValue = (values: ChartSeries['values']) =>
  values.some((value, index) => hasValue(value) && !hasValue(values[index - 1]) && !hasValue(values[index + 1]))

/**
 * Whatever is not columns is a line, and an area is a line with shading. One lone value turns on
 * the marks of the whole series.
 */
const lookOf = ({ look, values }: ChartSeries, color: string) =>
  look === 'columns'
    ? { type: 'bar', barWidth: 10 }
    : {
        type: 'line',
        smooth: true,
        showSymbol: hasLoneValue(values),
        lineStyle: { width: 2 },
        ...(look === 'area' && { areaStyle: { color: shading(color) } }),
      }

/** Every chart of the app looks like this; pages only say what it shows. */
export function chartOption(data: ChartData): EChartsCoreOption {
  const { categories, series, left = {}, right, inView = Infinity, isFromEnd, hasScrollBar, legend = 'center' } = data
  const isScrolled = categories.length > inView
  // Of 30 categories with 7 in view, the last ones run from 23 to 29; both ends are included,
  // hence the - 1 below. Without inView the limit is Infinity, nothing scrolls, and these numbers
  // go unused.
  const first = isFromEnd ? categories.length - inView : 0
  const view = { startValue: first, endValue: first + inView - 1, zoomLock: true }
  return {
    animationDuration: 300,
    tooltip: {
      trigger: 'axis',
      confine: true,
      axisPointer: { type: 'shadow', shadowStyle: { color: 'rgba(0, 0, 0, 0.08)' } },
    },
    legend: { show: legend !== 'none', top: 0, left: legend, itemWidth: 14, itemHeight: 8 },
    grid: {
      top: (legend === 'none' ? 16 : 36) + (left.title || right?.title ? 18 : 0),
      right: right ? 36 : 12,
      bottom: isScrolled && hasScrollBar ? 44 : 24,
      left: 40,
    },
    dataZoom: isScrolled
      ? [
          // A finger that moves up or down scrolls the page.
          { type: 'inside', ...view, preventDefaultMouseMove: false },
          ...(hasScrollBar
            ? [{ type: 'slider', ...view, bottom: 4, height: 12, brushSelect: false, showDetail: false }]
            : []),
        ]
      : [],
    xAxis: {
      type: 'category',
      data: categories,
      // Where few are in view, each has room for its whole name.
      axisLabel: { ...small, ...(inView < 6 ? { interval: 0, width: 64, overflow: 'break' } : { hideOverlap: true }) },
      axisTick: { show: false },
    },
    yAxis: [left, right].flatMap((axis, index) =>
      axis ? valueAxis(axis, index > 0, isCounted(series, index > 0)) : [],
    ),
    series: series.map((one, index) => {
      // Colours go by position and start over after the last: the fifth series gets the first one
      // again.
      const color = one.color ?? colors[index % colors.length]!
      // Ten decimals hide the noise of floating point: 0.30000000000000004 reads 0.3, as Number
      // drops the trailing zeros.
      const { unit = '', decimals = 10 } = (one.isRight ? right : left) ?? {}
      return {
        ...lookOf(one, color),
        color,
        name: one.name,
        yAxisIndex: one.isRight ? 1 : 0,
        data: one.values.map((value) => value ?? null),
        tooltip: {
          // The tooltip shows a gap as "-", while a 0 keeps its number and unit.
          valueFormatter: (value: unknown) =>
            hasValue(value) ? `${Number(Number(value).toFixed(decimals))}${unit}` : '-',
        },
      }
    }),
  }
}
