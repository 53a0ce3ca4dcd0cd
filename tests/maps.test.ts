/*
 * Checks maps, playback, the choice of a nearest site, charts and live video by what they draw and
 * how they react. Pure functions are called directly, while components are mounted alone by show
 * or opened as whole pages with openAs. Maps and charts paint on a canvas, so tests read the
 * colours of single pixels and tap at places worked out from the scale of the map. What show and
 * within set up is noted in ends and taken down after each test.
 */
import { afterEach, describe, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createApp, effectScope, h, nextTick, ref, shallowRef, type Component } from 'vue'
import '@/app.css'
import { scopeLayers, siteMarkers, trackLines } from '@/common/map-layers'
import { freeSpace, pointOf, type Point } from '@/common/places'
import ChartView from '@/components/chart/chart-view.vue'
import MapPage from '@/components/map/map-page.vue'
import MapView from '@/components/map/map-view.vue'
import SiteForm from '@/components/map/site-form.vue'
import LiveVideo from '@/components/media/live-video.vue'
import { noteNews } from '@/composables/changes'
import { useNearestSite, type NearestSite } from '@/composables/use-nearest-site'
import { speeds, usePlayback } from '@/composables/use-playback'
import { getPosition } from '@/device'
import { pageKey } from '@/runtime/page'
import { button, openAs, text } from './app'
import { newWorld, until } from './platform'

const ends: (() => void)[] = []
// splice empties the list as it hands it over, so nothing is ended twice, and this runs even when
// a test has failed.
afterEach(() => ends.splice(0).forEach((end) => end()))

function within<T>(run: () => T): T {
  // Watchers made outside a component have no owner that stops them; the scope takes that part.
  const scope = effectScope()
  ends.push(() => scope.stop())
  return scope.run(run)!
}

/** Shows a piece by itself, on a page that can be seen. */
function show(component: Component | (() => unknown)) {
  // The host has to be in the document, because sizes and canvases need a real layout.
  const host = document.body.appendChild(document.createElement('div'))
  const app = createApp(component as Component)
  // Pieces that look for their page get one that is shown and on top; the two refs are all it has,
  // hence the cast.
  app.provide(pageKey, { shown: ref(true), isTop: ref(true) } as never)
  app.mount(host)
  ends.push(() => {
    app.unmount()
    host.remove()
  })
  return host
}

/** The colour that a canvas shows at a point of the screen. */
function colorAt(canvas: HTMLCanvasElement, x: number, y: number) {
  const box = canvas.getBoundingClientRect()
  // A canvas may have more pixels than its box has points: at twice the density, 10 points from
  // the edge are pixel 20.
  const scale = canvas.width / box.width
  const [left, top] = [x - box.left, y - box.top].map((length) => Math.round(length * scale)) as [number, number]
  // Gives red, green, blue and alpha as text, such as "255,0,0,255" for full red.
  return [...canvas.getContext('2d')!.getImageData(left, top, 1, 1).data].join()
}

describe('places', () => {
  // Names may differ and numbers may be text, but zero in either part, an empty text or a missing
  // half is no place. The pair 121.4 and 31.2 is refused because no latitude goes beyond 90.
  test.each([
    [{ lat: 31.2, lng: 121.4 }, true],
    [{ lat: '31.2', lon: '121.4' }, true],
    [{ latitude: 31.2, longitude: 121.4 }, true],
    [{ assetLat: 31.2, assetLng: 121.4 }, true],
    [{ lat: 0, lng: 0 }, false],
    [{ lat: 31.2, lng: 0 }, false],
    [{ lat: '', lng: '' }, false],
    [{ lat: 121.4, lng: 31.2 }, false],
    [{ lat: 31.2 }, false],
    [undefined, false],
  ])('%o', (record, isPlace) => expect(pointOf(record)).toEqual(isPlace ? { lat: 31.2, lng: 121.4 } : undefined))

  test('what is covered is not free', () => {
    const frame = { left: 0, top: 0, right: 300, bottom: 400 }
    const head = { left: 0, top: -50, right: 300, bottom: 100 }
    const dial = { left: 0, top: 300, right: 120, bottom: 400 }
    // Has no extent, as an element that is not displayed, and must not take space away.
    const nothing = { left: 150, top: 200, right: 150, bottom: 200 }
    expect(freeSpace(frame, [])).toEqual(frame)
    // The head leaves 300 by 300, and the dial can be avoided by cutting below (300 by 200) or at
    // the left (180 by 300). A 3:1 shape fits 100 units high into the first and 60 into the
    // second; a 1:3 shape is about 67 wide in the first and 100 in the second, so it goes to the
    // right of the dial.
    expect(freeSpace(frame, [head, dial, nothing], { width: 3, height: 1 })).toEqual({
      ...frame,
      top: 100,
      bottom: 300,
    })
    expect(freeSpace(frame, [head, dial, nothing], { width: 1, height: 3 })).toEqual({ ...frame, top: 100, left: 120 })
  })
})

describe('what people work in', () => {
  const fence = [
    { lat: 31, lng: 121 },
    { lat: 32, lng: 121 },
    { lat: 31, lng: 122 },
  ]
  // The mix covers the odd cases: an empty fence gives no area, one scope with two grids gives
  // two, and number 4 has a fence but is still drawn as a marker. The last one brings its id, type
  // and name under other keys.
  const scopes = [
    { id: 1, gridId: 'g1', taskType: 2, status: 1, gpsFence: fence },
    { id: 2, gridId: 'g2', taskType: 2, status: 0, gpsFence: [] },
    { id: 3, status: 0, gridFence: [{ gridId: 'a', gpsFence: fence }, { gridId: 'b', gpsFence: fence }, {}] },
    { id: 4, taskType: 3, status: 0, gpsFence: fence, lat: 31, lng: 121, gridName: '东门公厕' },
    { id: 5, taskType: 5, status: 1, lat: 31, lng: 121 },
    { sanitationId: 6, sanitationType: 10, status: 0, lat: 31, lng: 121, sanitationName: '中转站' },
  ]

  test('grids are areas and sites are markers, in the colours of their page', () => {
    const choose = vi.fn()
    const { areas, markers } = scopeLayers(scopes, 'tasks', choose)
    // The areas are those of scope 1 and the two grids of scope 3.
    expect(areas.map(({ color }) => color)).toEqual(['#13B97D', '#A7AEC1', '#A7AEC1'])
    expect(markers.map(({ id, icon, label }) => [id, icon?.split('map_')[1], label])).toEqual([
      [4, 'toilets2.png', '东门公厕'],
      [5, 'garbage_station_green.png', undefined],
      [6, 'transfer_station2.png', '中转站'],
    ])
    // The third area is the second grid of scope 3, and a tap on it hands over the whole scope.
    areas[2]!.tap!()
    markers[0]!.tap!()
    expect(choose.mock.calls.map(([scope]) => (scope as { id: number }).id)).toEqual([3, 4])
    expect(scopeLayers(scopes, 'live').areas.map(({ color }) => color)).toEqual(['#FFB070', '#237AE4', '#237AE4'])
  })

  test('what is drawn of a vehicle, by the way it works', () => {
    // The third segment has no workState: it gets a colour of its own unless the second argument
    // makes all of them alike.
    const track = [{ workState: 1 }, { workState: 2 }, {}].map((segment) => ({ ...segment, waypoints: [] }))
    expect(trackLines(track).map(({ color }) => color)).toEqual(['#237AE4', '#237AE4', '#13B97D'])
    expect(trackLines(track, true).map(({ color }) => color)).toEqual(['#237AE4', '#237AE4', '#237AE4'])
    const [site] = siteMarkers([{ id: 1, name: '站', lat: 31, lng: 121, typeCode: '8' }])
    expect(site!.icon).toBe('/static/images/car/car_point_tcc.png')
  })
})

describe('playback', () => {
  // The latitude of a fix is its index, so a recorded move names the fix it went to.
  const way = (length: number) => Array.from({ length }, (_, lat) => ({ lat, lng: 0 }))

  function start(length: number) {
    const moves: [lat: number, duration: number][] = []
    let arrive = () => {}
    const glide = (to: Point, duration: number) => {
      moves.push([to.lat, duration])
      // The move stays unfinished until the test calls arrive, which puts the test in charge of
      // the pace.
      return new Promise<void>((resolve) => (arrive = resolve))
    }
    const fixes = shallowRef(way(length))
    const playback = within(() => usePlayback(fixes, glide))
    const step = async () => {
      arrive()
      // A timer runs after all promise callbacks that are due, so playback has reacted to the
      // arrival when step returns.
      await new Promise((resolve) => setTimeout(resolve))
    }
    return { playback, moves, step, fixes }
  }

  test.each([1, 2, 5])('a way of %i fixes is driven to its end and starts over', async (length) => {
    const { playback, moves, step } = start(length)
    void playback.play()
    // play itself moves to fix 0, so a way of five needs four arrivals to head for the last one,
    // and a way of one needs none.
    for (let count = 1; count < length; count++) await step()
    expect(playback.isPlaying).toBe(true)
    expect(playback.current?.lat).toBe(length - 1)
    // The arrival at the last fix ends the drive and sends the vehicle back: five fixes give the
    // moves 0, 1, 2, 3, 4, 0.
    await step()
    expect(playback.isPlaying).toBe(false)
    expect(moves.map(([lat]) => lat)).toEqual([...way(length).map(({ lat }) => lat), 0])
  })

  test('speed, pause and slider keep the place; another way starts at its beginning', async () => {
    const { playback, moves, step, fixes } = start(5)
    // No play has been called: the first two recorded moves show that choosing a speed sets the
    // vehicle going.
    playback.setSpeed(speeds[2]!)
    await step()
    playback.pause()
    // The move that was under way at the pause still arrives, but it must not start the next one.
    await step()
    expect([playback.index, playback.isPlaying]).toEqual([1, false])
    void playback.play()
    // The slider moves the vehicle to fix 3 in 10 ms and ends the drive, so the arrival leads
    // nowhere until play is called again.
    playback.seek(3, false)
    await step()
    void playback.play()
    expect(moves).toEqual([
      [0, 300],
      [1, 300],
      [1, 300],
      [3, 10],
      [3, 300],
    ])
    // With true as the second argument, the index goes back to 0 instead of staying at the last
    // fix.
    playback.seek(4, true)
    expect(playback.index).toBe(0)
    void playback.play()
    fixes.value = way(2)
    // The change of way is noticed by a watcher, which runs with the next tick.
    await nextTick()
    expect([playback.index, playback.isPlaying, playback.current]).toEqual([0, false, undefined])
  })
})

describe('a map', () => {
  const center = { lat: 31.23, lng: 121.47 }
  // The corners run north-west, north-east, south-east, south-west, so the outline does not cross
  // itself.
  const square = [-1, 1, 1, -1].map((east, index) => ({
    lat: center.lat + (index < 2 ? 0.002 : -0.002),
    lng: center.lng + east * 0.002,
  }))

  test('draws areas, circles and markers; a tap does what belongs to what it hit', async () => {
    const [onMarker, onArea, onRegion] = [vi.fn(), vi.fn(), vi.fn()]
    const selected = ref<number | string>()
    const host = show(() =>
      h(MapView, {
        style: { height: '400px' },
        center,
        own: center,
        selected: selected.value,
        'onUpdate:selected': (id) => (selected.value = id),
        markers: [
          { ...square[0], id: 'corner', label: '东仓库\n未巡检', labelBackground: '#ff00ff', tap: onMarker },
          { id: 'nowhere', lat: 0, lng: 0, tap: onMarker },
        ],
        lines: [
          { points: square, color: '#ff0000' },
          {
            points: square.map(({ lat, lng }) => ({ lat: String(lat), lng })),
            color: '#ff0000',
            fill: '#00ff00',
            // This area and the next have the same outline and both could take the tap, but one
            // tap must reach one of them. The circle on top has no tap of its own and must let it
            // through.
            tap: () => onArea('first'),
          },
          { points: square, color: '#ff0000', tap: () => onArea('second') },
        ],
        circles: [{ ...center, radius: 80, color: '#0000ff', fill: '#0000ff' }],
        onRegion,
      }),
    )
    const canvas = await until(() => host.querySelector('canvas')!)
    const { left, top, width } = host.getBoundingClientRect()
    const color = (x: number, y: number) => colorAt(canvas, left + x, top + y)
    const middle = width / 2
    // At zoom 15 a point is about 4 metres here, so the circle of 80 metres reaches some 20
    // points: 17 to the right is still blue, and 25 is already the green of the area.
    await until(() => expect(color(middle + 17, 200)).toBe('0,0,255,255'))
    expect(color(middle + 25, 200)).toBe('0,255,0,255')

    const tap = (x: number, y: number) => page.elementLocator(host).click({ position: { x, y } })
    await tap(middle, 200)
    await until(() => expect(onArea.mock.calls).toEqual([['first']]))

    // A marker's tip is its place: this one is about 47 points to the left of the middle and 55 above it.
    const labelled = () => color(middle - 47, 200 - 55 - 42 - 3)
    expect(labelled()).not.toBe('255,0,255,255')
    await tap(middle - 47, 200 - 55 - 20)
    await until(() => expect(onMarker).toHaveBeenCalledOnce())
    expect(selected.value).toBe('corner')
    await until(() => expect(labelled()).toBe('255,0,255,255'))
    // None of the taps may pass for a move of the map.
    expect(onRegion).not.toHaveBeenCalled()
  })

  test('a tap means the marker below the finger, not one beside it that lies higher', async () => {
    const onMarker = vi.fn()
    // Turns points into degrees: at zoom 15 the world is 256 * 2^15 points wide. So an east of 30
    // puts a marker 30 points to the right.
    const marker = (id: string, east: number) => ({
      ...{ id, lat: center.lat, lng: center.lng + (east * 360) / (256 * 2 ** 15), width: 28, height: 28 },
      tap: () => onMarker(id),
    })
    const markers = [marker('lower', 0), marker('higher', 30)]
    const host = show(() => h(MapView, { style: { height: '400px' }, center, markers }))
    const tap = (x: number) =>
      page.elementLocator(host).click({ position: { x: host.offsetWidth / 2 + x, y: 200 - 14 } })
    await until(() => expect(host.querySelector('canvas')).not.toBeNull())
    // The markers cover -14 to 14 and 16 to 44. A tap at 10 lies inside the first although the
    // second is close by, and one at 50 misses the second by 6 points.
    await tap(10)
    await until(() => expect(onMarker).toHaveBeenLastCalledWith('lower'))
    // Gloves: what is missed by little is still meant.
    await tap(50)
    await until(() => expect(onMarker).toHaveBeenLastCalledWith('higher'))
  })

  test('what is fitted stays clear of what lies over it; only the user’s own moves are told', async () => {
    const map = ref<InstanceType<typeof MapView>>()
    const onRegion = vi.fn()
    // Makes the outline about four times as tall as wide in degrees, so it can hardly avoid the
    // covers by chance.
    const far = square.map(({ lat, lng }) => ({
      lat: center.lat + (lat - center.lat) * 8,
      lng: center.lng + (lng - center.lng) * 2,
    }))
    const host = show(() =>
      h(
        MapPage,
        { title: '地图', style: { height: '700px' } },
        {
          map: () => h(MapView, { ref: map, onRegion, lines: [{ points: far, color: '#ff0000', width: 6 }] }),
          header: () => h('div', { style: { height: '120px' } }),
          corner: () => h('div', { style: { width: '150px', height: '140px' } }),
          tools: () => h('div', { style: { width: '60px', height: '260px' } }),
          default: () => '下面',
        },
      ),
    )
    const canvas = await until(() => host.querySelector('canvas')!)
    // The place at 0, 0 is no real one and has to be left out, or the map would zoom out to half
    // the world.
    map.value!.fit([...far, { lat: 0, lng: 0 }])

    /** How much of the red outline can be seen, and how much of it lies under something. */
    const outline = () => {
      const covers = [...host.querySelectorAll('[data-cover] > div')].map((cover) => cover.getBoundingClientRect())
      const stage = host.querySelector('.map-page__stage')!.getBoundingClientRect()
      let [seen, covered] = [0, 0]
      // The line is 6 points wide, so a grid of 4 cannot step over it.
      for (let x = stage.left; x < stage.right; x += 4)
        for (let y = stage.top; y < stage.bottom; y += 4) {
          // Takes pure red alone, which leaves out the blended pixels at the edges of the line.
          if (colorAt(canvas, x, y) !== '255,0,0,255') continue
          if (covers.some((box) => x >= box.left && x <= box.right && y >= box.top && y <= box.bottom)) covered++
          else seen++
        }
      // An empty canvas has nothing covered either, so enough of the outline has to be seen as
      // well.
      return [seen > 20, covered]
    }
    await until(() => expect(outline()).toEqual([true, 0]))
    await button('收起').click()
    // Folding the panel takes a moment; without the wait, the old picture would pass the check
    // below.
    await new Promise((resolve) => setTimeout(resolve, 400))
    await until(() => expect(outline()).toEqual([true, 0]))
    expect(onRegion).not.toHaveBeenCalled()
    // Stands for the user: both fits before it were the program's moves and were not reported, but
    // a turn of the wheel is.
    host.querySelector('.leaflet-container')!.dispatchEvent(new WheelEvent('wheel', { deltaY: 200, bubbles: true }))
    await until(() => expect(onRegion).toHaveBeenCalled())
  })
})

test('a vehicle turns with its way and never stands on its head', async () => {
  const map = ref<InstanceType<typeof MapView>>()
  const center = { lat: 31.23, lng: 121.47 }
  const icon = '/static/images/car/car_27.png'
  const host = show(() =>
    h(MapView, { ...{ ref: map, style: { height: '400px' }, center }, mover: { ...center, icon } }),
  )
  for (const east of [1, -1]) {
    await map.value!.glide({ lat: center.lat + 0.001, lng: center.lng + 0.01 * east }, 0)
    // In the matrix, a is the direction of the picture's width and d that of its height. Going
    // west must mirror it, which makes a negative and leaves d positive; a plain half turn would
    // make both negative.
    const { a: right, d: down } = new DOMMatrix(getComputedStyle(host.querySelector('.map-mover img')!).transform)
    expect([Math.sign(right), Math.sign(down)]).toEqual([east, 1])
  }
})

test('a map goes where it is told while a zoom still runs', async () => {
  const map = ref<InstanceType<typeof MapView>>()
  const [first, second] = [
    { lat: 31.23, lng: 121.47 },
    { lat: 31.235, lng: 121.475 },
  ]
  const host = show(() =>
    h(MapView, {
      ...{ ref: map, style: { height: '400px' }, center: first },
      circles: [{ ...second, radius: 20, color: '#ff0000', fill: '#ff0000' }],
    }),
  )
  const canvas = await until(() => host.querySelector('canvas')!)
  // Waits until the zoom is really running, as the second order has to come in the middle of it.
  const zoomed = () => until(() => expect(host.querySelector('.leaflet-zoom-anim')).not.toBeNull())
  const { left, top, width } = host.getBoundingClientRect()
  map.value!.moveTo(first, 16)
  await zoomed()
  map.value!.moveTo(second, 17)
  await until(() => expect(host.querySelector('.leaflet-zoom-anim')).toBeNull())
  // The red circle lies around the second place, so red in the middle of the map means that the
  // map got there.
  await until(() => expect(colorAt(canvas, left + width / 2, top + 200)).toBe('255,0,0,255'))
})

/** The map of the page that is shown, how far it has been moved down, and a finger that drags it up. */
async function mapAtHand() {
  const map = await until(() => document.querySelector<HTMLElement>('.leaflet-map-pane')!.parentElement!)
  // Leaflet shifts this pane when the map moves, and m42 is its shift downwards: dragging up makes
  // it smaller, and going north makes it larger.
  const place = () => new DOMMatrix(getComputedStyle(map.querySelector('.leaflet-map-pane')!).transform).m42
  const tell = (type: string, clientY: number) =>
    map.dispatchEvent(new MouseEvent(type, { bubbles: true, clientX: 200, clientY }))
  // Presses and drags 100 points up but does not let go, so that a test can let something happen
  // while the finger is down.
  function hold() {
    map.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
    tell('mousedown', 400)
    tell('mousemove', 300)
    return { release: () => tell('mouseup', 300) }
  }
  async function drag() {
    const before = place()
    hold().release()
    // Asks for half of the way only, since what matters is that the map has clearly moved.
    await until(() => expect(place()).toBeLessThan(before - 50))
  }
  return { place, hold, drag }
}

const detail = '/pages/subpages'
test.each([
  ['staff alarms', `${detail}/personwork-manager/personal-work-alarm/personal-work-alarm-detail`, '反馈内容', '确定'],
  ['car alarms', `${detail}/car-manager/car-work-alarm/car-work-alarm-detail`, '闭环管理', '有效提交'],
] as const)(
  'a map stays where it was moved while its record is answered: %s',
  async (table, address, field, accept) => {
    const world = newWorld()
    // Picks a record that can still be answered, or the field and the button would not be there.
    // The page must get the same world, because the id comes from it.
    const isOpen = ({ feedbackState, alarmType }: Record<string, unknown>) => !feedbackState && Number(alarmType) !== 10
    const { id, alarmType } = (await world.records<Record<string, unknown>>(table)).find(isOpen)!
    await openAs('captain', address, { id, alarmType }, world)
    const map = await mapAtHand()
    await map.drag()
    const moved = map.place()

    await page.getByLabelText(field).fill('已核实')
    await button(accept).click()
    await button('确定').last().click()
    // The button goes when the answer has been taken in, so the record has changed by then.
    await expect.element(button(accept)).not.toBeInTheDocument()
    // A map that jumps back would need some time for it, so the place is compared after a pause.
    await new Promise((resolve) => setTimeout(resolve, 500))
    expect(map.place()).toBe(moved)
  },
)

test.each([
  ['sites', `${detail}/sanitation-env/sanitation-env/sanitation-env-map`, { type: { assetExtend: 8 } }],
  ['a round', `${detail}/personwork-manager/inspection-area/inspection-area-kx`, {}],
])('a map of %s stays where it was moved when something has changed on the platform', async (_, address, params) => {
  // Without a position the map cannot be led by the user's own place, and what is left to move it
  // is the reload.
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((_, fail) =>
    fail!({ code: 2 } as GeolocationPositionError),
  )
  const { world } = await openAs('manager', address, params)
  const map = await mapAtHand()
  // Until it has gone to what lies on it.
  await new Promise((resolve) => setTimeout(resolve, 1000))
  await map.drag()
  const [moved, { length }] = [map.place(), await world.requests()]
  noteNews()
  // New requests show that the news has arrived; otherwise a map that stands still would prove
  // nothing.
  await until(async () => expect((await world.requests()).length).toBeGreaterThan(length))
  await new Promise((resolve) => setTimeout(resolve, 700))
  expect(map.place()).toBe(moved)
})

test('the map of the clock-in page goes with the user until they move it, and again when they ask where they are', async () => {
  // One object is handed out with every measurement, so changing it moves the user from then on.
  const here = { latitude: 31.2304, longitude: 121.4737 } as GeolocationCoordinates
  const position = vi.spyOn(navigator.geolocation, 'getCurrentPosition')
  position.mockImplementation((take) => take({ coords: here, timestamp: Date.now() } as GeolocationPosition))
  await openAs('driver', `${detail}/personal-manager/clock-in/clock-in`)
  await expect.element(text('您已进入考勤区域内')).toBeVisible()
  const map = await mapAtHand()
  /** A live page measures at once when it is looked at again. */
  async function walkNorth() {
    const measured = position.mock.calls.length
    Object.assign(here, { latitude: here.latitude + 0.001 })
    const state = vi.spyOn(document, 'visibilityState', 'get')
    // The page has to be hidden first, since it measures again when it comes back into view. The
    // tick after each step lets the app see both states.
    for (const value of ['hidden', 'visible'] as const) {
      state.mockReturnValue(value)
      document.dispatchEvent(new Event('visibilitychange'))
      await nextTick()
    }
    await until(() => expect(position.mock.calls.length).toBeGreaterThan(measured))
    // The map may glide to the new place, so its shift is read after the move is over.
    await new Promise((resolve) => setTimeout(resolve, 700))
  }
  const start = map.place()
  await walkNorth()
  // Walking 0.001 degrees north is about 111 metres, and a map that follows shifts its contents
  // down.
  expect(map.place()).toBeGreaterThan(start + 20)

  const held = map.hold()
  // A position that comes in while the finger is down must not make the app forget that the user
  // has moved the map: the next walk leaves it where it is.
  await walkNorth()
  held.release()
  await new Promise((resolve) => setTimeout(resolve, 700))
  const moved = map.place()
  await walkNorth()
  expect(map.place()).toBe(moved)
  // The button takes up following again, and the map has to catch up on the way walked meanwhile.
  await button('定位').click()
  await until(() => expect(map.place()).toBeGreaterThan(moved + 20))
})

describe('the nearest site', () => {
  const question = '离目标范围超过100米，是否选择？'

  async function start() {
    const { latitude, longitude: lng } = await getPosition()
    const world = newWorld()
    // The last number is degrees north of the user: 0.0002 is about 22 metres, 0.0012 about 133
    // and 0.005 about 556. With a limit of 100 metres, only the first lies within reach.
    const site = (assetExtend: number, equipmentName: string, north: number) =>
      world.add('sites', { assetExtend, equipmentName, lat: latitude + north, lng })
    await site(901, '远处', 0.005)
    await site(901, '这里', 0.0002)
    await site(902, '别处', 0.005)
    await site(903, '选中的', 0.0002)
    await site(903, '旁边的', 0.0012)
    await openAs('driver', '/pages/message/message-detail', {}, world)
    const kind = ref(901)
    let nearest: NearestSite
    // The composable is run in the setup of a component that draws nothing, so it finds the page
    // that show provides.
    show({
      setup() {
        nearest = useNearestSite(kind, { picture: (isNear) => (isNear ? 'near' : 'far') })
        return () => undefined
      },
    })
    // Waits for the list of sites, because until then a missing site could also mean that nothing
    // has come yet.
    await until(() => expect(nearest.answered).toBe(true))
    return { world, kind, nearest: nearest! }
  }

  test('is proposed; one beyond the radius is taken when it is meant, and another kind starts anew', async () => {
    const { kind, nearest } = await start()
    await until(() => expect(nearest.site?.assetName).toBe('这里'))
    // Sorted by distance, not in the order in which the two were added.
    expect(nearest.markers.map(({ label, icon }) => [label, icon])).toEqual([
      ['这里', 'near'],
      ['远处', 'far'],
    ])
    // The far site is asked about before it is taken, and declining keeps the near one.
    nearest.markers[1]!.tap!()
    await expect.element(text(question)).toBeVisible()
    await button('取消').click()
    expect(nearest.site?.assetName).toBe('这里')

    kind.value = 902
    await nextTick()
    // The site of the old kind goes at once, before the new list is there, so it cannot be sent
    // under the wrong kind.
    expect(nearest.site).toBeUndefined()
    // The single site of this kind lies too far away, so it is put to the user without a tap.
    await expect.element(text(question)).toBeVisible()
    await button('确定').click()
    await until(() => expect(nearest.site?.assetName).toBe('别处'))
  })

  test('stays marked on the map when another one is declined, and after a tap beside all', async () => {
    const { kind, nearest } = await start()
    kind.value = 903
    await until(() => expect(nearest.site?.assetName).toBe('选中的'))
    const host = show(() =>
      h('div', { style: { height: '700px' } }, h(SiteForm, { nearest, heading: '清运确认', isReady: true })),
    )
    const canvas = await until(() => host.querySelector('canvas')!)
    const { left, top, width, height } = host.querySelector('.map-view')!.getBoundingClientRect()
    /** How far down the white label of the marked one begins. */
    const label = () => {
      const rows = Array.from({ length: Math.floor(height) }, (_, row) => row)
      // Goes down a column a little to the left of the middle and takes the first pure white pixel
      // as the upper edge of the label.
      const found = rows.find((row) => colorAt(canvas, left + width / 2 - 20, top + row) === '255,255,255,255')
      // Throws while no label has been drawn, which makes until try again.
      expect(found).toBeDefined()
      return found!
    }
    const chosen = await until(label)
    const map = page.elementLocator(host.querySelector('.map-view')!)
    // The other site lies 0.001 degrees further north, so its marker is found above the label of
    // the chosen one.
    await map.click({ position: { x: width / 2, y: chosen - 70 } })
    await expect.element(text(question)).toBeVisible()
    // While the question is open, the mark is on the site asked about, though it has not been
    // taken.
    expect(nearest.marked?.assetName).toBe('旁边的')
    await button('取消').click()
    // A quarter of the way across there is no marker. Such a tap must leave the mark on the chosen
    // site, whose label is then at the same height as before.
    await map.click({ position: { x: width / 4, y: chosen - 70 } })
    await new Promise((resolve) => setTimeout(resolve, 100))
    expect(label()).toBe(chosen)
  })

  test('does not exist without a position', async () => {
    const locate = vi.spyOn(navigator.geolocation, 'getCurrentPosition')
    const fail = (_: PositionCallback, refuse?: PositionErrorCallback | null) =>
      refuse?.({ code: 2 } as GeolocationPositionError)
    const { world, kind, nearest } = await start()
    await until(() => expect(nearest.site).toBeDefined())
    // Set after start, which needs a working position to place its sites and to get a first
    // proposal.
    locate.mockImplementation(fail)
    ends.push(() => locate.mockRestore())
    kind.value = 902
    await until(() => expect(nearest.markers.map(({ label }) => label)).toEqual(['别处']))
    // The sites of the new kind are still listed, but the old position is not used for them:
    // nothing is near, nothing is proposed and no radius is drawn.
    expect([nearest.here, nearest.site, nearest.circles]).toEqual([undefined, undefined, []])
    // The first request belongs to the kind before; the second must carry empty coordinates, not
    // those measured earlier.
    const [, asked] = await world.requests('getSanitationListWithDistance')
    expect(asked!.params).toEqual({ assetExtend: '902', lat: '', lng: '' })
  })
})

test('an empty month leaves nothing of the month before', async () => {
  const counts = ref([5, 5, 5])
  const host = show(() =>
    h(ChartView, {
      categories: counts.value.map((_, day) => String(day + 1)),
      series: [{ name: '次数', look: 'columns', color: '#ff0000', values: counts.value }],
    }),
  )
  const isRed = () => {
    const canvas = host.querySelector('canvas')!
    // A single row of pixels at half height is enough, because columns of equal height have to
    // cross it.
    const { data } = canvas.getContext('2d')!.getImageData(0, canvas.height / 2, canvas.width, 1)
    // Pixels lie in fours, so every fourth value from 0 is a red one, and the value after it is
    // the green of the same pixel.
    return data.some((value, index) => index % 4 === 0 && value === 255 && data[index + 1] === 0)
  }
  await until(() => expect(isRed()).toBe(true))
  // No categories and no values at all: old columns would remain if the chart merely merged the
  // new data into the old.
  counts.value = []
  await until(() => expect(isRed()).toBe(false))
  await expect.element(text('暂无数据')).toBeVisible()
})

// A line needs two neighbouring values. A lone one, or one between gaps, has none beside it and
// must be drawn as a dot.
test.each([[[5]], [[undefined, 5, undefined]]])('a value that no line leads to can be seen: %j', async (values) => {
  const categories = values.map((_, index) => String(index))
  const series = [{ name: '次数', color: '#ff0000', values }]
  const host = show(() => h(ChartView, { categories, series, legend: 'none' }))
  await until(() => {
    const canvas = host.querySelector('canvas')!
    const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height)
    expect(data.some((value, index) => index % 4 === 0 && value === 255 && data[index + 1] === 0)).toBe(true)
  })
})

test('what a chart says about a point stays on the screen', async () => {
  // The names are long on purpose, so that the box beside the finger would run off a narrow
  // screen.
  const series = ['东城环境服务有限公司作业车辆里程合计', '西城环境服务有限公司作业车辆里程合计']
  const host = show(() =>
    h(ChartView, { categories: ['1日', '2日', '3日'], series: series.map((name) => ({ name, values: [1, 2, 3] })) }),
  )
  // The chart's hint is the box that lets the pointer through, which tells it apart from the other
  // divs.
  const told = () => [...host.querySelectorAll('div')].filter((box) => box.style.pointerEvents === 'none')[0]
  await until(() => {
    const canvas = host.querySelector('canvas')!
    const { left, top, width, height } = canvas.getBoundingClientRect()
    const finger = { clientX: left + width / 2, clientY: top + height / 2, bubbles: true }
    // Sent again with each try, because a chart that is not drawn yet has no point to tell about.
    canvas.dispatchEvent(new MouseEvent('mousemove', finger))
    expect(told()?.textContent).toContain(series[1])
  })
  await new Promise((resolve) => setTimeout(resolve, 500))
  const { left, right } = told()!.getBoundingClientRect()
  expect([left >= 0, right <= innerWidth]).toEqual([true, true])
})

test('a camera in a list is open only while its row can be seen', async () => {
  const world = newWorld()
  // The token holds characters with a meaning in an address, so it arrives whole only if it has
  // been encoded.
  const camera = (name: string) => ({
    accessToken: `${name}&=`,
    liveAddress: `${world.address}/server-video/live.flv?channel=${name}`,
  })
  // The gap of 1000 points in a box of 400 keeps the two cameras from being seen together. The
  // third has no address and shows what stands in its slot.
  const host = show(() =>
    h('div', { style: { height: '400px', overflow: 'auto' } }, [
      h(LiveVideo, { camera: camera('one') }),
      h('div', { style: { height: '1000px' } }),
      h(LiveVideo, { camera: camera('two') }),
      h(LiveVideo, { camera: { accessToken: 'three' } }, () => '设备离线'),
    ]),
  )
  const [first, second] = host.querySelectorAll('video')
  const opened = async () =>
    (await world.requests('live.flv')).map(({ params }) => [params.channel, params.accessToken])
  await until(() => expect(first!.readyState).toBeGreaterThan(1))
  expect(await opened()).toEqual([['one', 'one&=']])
  // More than there is to scroll, so the browser stops at the end, where the second camera is.
  host.firstElementChild!.scrollTop = 2000
  await until(() => expect(second!.readyState).toBeGreaterThan(1))
  // Zero means that the video holds nothing any more: the first stream was let go, not just
  // paused.
  expect(first!.readyState).toBe(0)
  expect(await opened()).toHaveLength(2)
  await expect.element(text('设备离线')).toBeVisible()
})

/** A live stream that the server ends, or stops sending, when its picture is there. */
function breakStream(how: 'ends' | 'falls silent') {
  const { fetch, setTimeout } = window
  vi.spyOn(window, 'fetch').mockImplementation(async (url, init) => {
    const answer = await fetch(url, init)
    if (!String(url).includes('live.flv')) return answer
    // The first eight parts pass, enough for a picture. After them the stream is either closed or
    // stays open without another part, as the rest is swallowed.
    let rest = 8
    const cut = new TransformStream<Uint8Array, Uint8Array>({
      transform: (part, stream) =>
        rest-- > 0 ? stream.enqueue(part) : how === 'ends' ? stream.terminate() : undefined,
    })
    return new Response(answer.body!.pipeThrough(cut))
  })
  // For a silent stream, the timer of 20 seconds is cut to 4 and all others keep their time.
  if (how === 'ends') return
  // Nobody who tests wants to wait as long as somebody who watches.
  vi.spyOn(window, 'setTimeout').mockImplementation(((run: () => void, time: number) =>
    setTimeout(run, time === 20_000 ? 4000 : time)) as typeof setTimeout)
}

test.each(['ends', 'falls silent'] as const)('a live picture whose stream %s does not look live', async (how) => {
  const camera = { liveAddress: `${newWorld().address}/server-video/live.flv` }
  // Has to be in place before the component asks for its stream.
  breakStream(how)
  const host = show(() => h(LiveVideo, { camera }))
  const video = host.querySelector('video')!
  await until(() => expect(video.readyState).toBeGreaterThan(1))
  // After silence the sign of waiting comes first and the failure later; a stream that has ended
  // may go straight to the failure.
  if (how === 'falls silent') await expect.element(page.getByRole('progressbar')).toBeVisible()
  const again = button('获取视频失败，请稍后重试')
  await expect.element(again).toBeVisible()
  // Gives back the real fetch and timer, so that the tap gets a whole stream.
  vi.restoreAllMocks()
  await again.click()
  // More than two seconds of playing show that the picture runs and is not just a first frame.
  await until(() => expect(video.currentTime).toBeGreaterThan(2))
  await expect.element(page.getByRole('progressbar')).not.toBeInTheDocument()
})
