/*
 * Mounts an empty map and fills it with a heavy load once draw is called on window, which gives
 * back the milliseconds until the map is painted. The data is computed at load and so stays out of
 * the time. Only shown decides whether the map gets it, and no code sets it back: a second
 * measurement needs a fresh page.
 */
import { createApp, h, ref } from 'vue'
import MapView from '@/components/map/map-view.vue'

/** A busy day on one map: 2,000 labelled markers, 1,000 lines and a track of 20,000 fixes. */
const place = (number: number) => ({
  lat: 31.23 + Math.sin(number * 1.7) * 0.03 * Math.cos(number),
  lng: 121.47 + Math.cos(number * 2.3) * 0.03,
})
const markers = Array.from({ length: 2000 }, (_, id) => ({
  ...place(id),
  id,
  label: `东A·${10_000 + id}`,
  icon: '/static/images/car/car_27.png',
  isLabelShown: true,
}))
const lines = Array.from({ length: 1000 }, (_, line) => ({
  points: Array.from({ length: 12 }, (_, step) => ({ lat: place(line).lat + step * 0.0004, lng: place(line).lng })),
  color: '#A7AEC1',
}))
const track = {
  points: Array.from({ length: 20_000 }, (_, fix) => ({
    lat: 31.23 + Math.sin(fix / 900) * 0.02,
    lng: 121.47 + Math.cos(fix / 700) * 0.02,
  })),
  color: '#13B97D',
}

const shown = ref(false)
createApp(() =>
  h(MapView, {
    style: { height: '100vh' },
    center: { lat: 31.23, lng: 121.47 },
    zoom: 13,
    markers: shown.value ? markers : [],
    lines: shown.value ? [...lines, track] : [],
  }),
).mount('#map')

const isDrawn = () => {
  const canvas = document.querySelector('canvas')!
  // One column of pixels in the middle, over the whole height, is enough: a single byte other than
  // zero means that something is painted.
  const { data } = canvas.getContext('2d')!.getImageData(canvas.width / 2, 0, 1, canvas.height)
  return data.some(Boolean)
}

Object.assign(window, {
  async draw() {
    const begun = performance.now()
    shown.value = true
    do await new Promise(requestAnimationFrame)
    while (!isDrawn())
    await new Promise(requestAnimationFrame)
    return performance.now() - begun
  },
})
