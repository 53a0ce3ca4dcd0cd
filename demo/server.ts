/*
 * Answers the HTTP and WebSocket traffic of a simulated platform whose records live in memory. A
 * request goes from `handle` to `answer`, which picks a World by the address and branches on the
 * first path segment to the API, the test controls, the pictures, the video or a web page. API
 * calls find their handler in one table merged from the areas, and the World's disturbances can
 * hold, refuse, drop or reshape the answer. Worlds are created and filled when a name is first
 * asked for, and sockets find theirs through the same lookup.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer } from 'ws'
import { accidentRoutes, fillAccidents } from './accidents.ts'
import { approvalRoutes, fillBills } from './approvals.ts'
import { assetBoardRoutes } from './asset-board.ts'
import { assetRoutes, fillAssets } from './assets.ts'
import { attendanceRoutes, planWork } from './attendance.ts'
import { drawTile } from './city.ts'
import { courseRoutes, fillCourses } from './courses.ts'
import { drivingRoutes } from './driving.ts'
import { eventBoardRoutes } from './event-board.ts'
import { eventRoutes, fillEvents } from './events.ts'
import { everydayRoutes, fillEveryday } from './everyday.ts'
import { inspectionRoutes } from './inspections.ts'
import { facilityRoutes, fillFacilities } from './facilities.ts'
import { fieldRecordRoutes, fillFieldRecords } from './filings.ts'
import { fieldWorkRoutes, fillFieldWork } from './field-work.ts'
import { machineBoardRoutes } from './machine-board.ts'
import { fillGates, gateRoutes } from './gates.ts'
import { menuRoutes } from './menus.ts'
import { hire, peopleRoutes } from './people.ts'
import { compressorRoutes, fillCompressors } from './mobile-stations.ts'
import { drawPicture } from './pictures.ts'
import { placeRoutes, settle } from './places.ts'
import { fillRegisterTables, registerRoutes } from './registers.ts'
import { fillSafety, safetyRoutes } from './safety.ts'
import { equipToilets, siteRoutes } from './sites.ts'
import { fillStations, stationRoutes } from './stations.ts'
import { staffBoardRoutes } from './staff-board.ts'
import { staffPlanRoutes } from './staff-plans.ts'
import { fillLeaves, fillStaffRecords, staffRecordRoutes } from './staff-records.ts'
import { statisticRoutes } from './statistics.ts'
import { fillUpkeep, upkeepRoutes } from './upkeep.ts'
import { planVehicles, vehiclePlanRoutes } from './vehicle-plans.ts'
import { park, vehicleRoutes } from './vehicles.ts'
import { answerHub, answerVideo, joinHub, streamTo, videoRoutes } from './video.ts'
import { webPages } from './web-pages.ts'
import { Refusal, World, isRecord, type Call, type Disturbance, type Row, type Routes } from './world.ts'

/** Each area brings its records and its operations. */
const areas: { fill?: (world: World) => void; routes: Routes }[] = [
  { fill: hire, routes: peopleRoutes },
  { fill: park, routes: vehicleRoutes },
  { fill: settle, routes: placeRoutes },
  { fill: fillAssets, routes: assetRoutes },
  { fill: planWork, routes: attendanceRoutes },
  { routes: staffPlanRoutes },
  { fill: planVehicles, routes: vehiclePlanRoutes },
  { routes: inspectionRoutes },
  { fill: fillAccidents, routes: accidentRoutes },
  { fill: fillEvents, routes: eventRoutes },
  { fill: fillStaffRecords, routes: staffRecordRoutes },
  { fill: fillBills, routes: approvalRoutes },
  { fill: fillLeaves, routes: {} },
  { fill: fillEveryday, routes: everydayRoutes },
  { routes: drivingRoutes },
  { fill: fillRegisterTables, routes: registerRoutes },
  { routes: statisticRoutes },
  { fill: fillFieldRecords, routes: fieldRecordRoutes },
  { fill: fillFieldWork, routes: fieldWorkRoutes },
  { routes: videoRoutes },
  { fill: fillUpkeep, routes: upkeepRoutes },
  { fill: fillStations, routes: stationRoutes },
  { routes: machineBoardRoutes },
  { routes: staffBoardRoutes },
  { routes: eventBoardRoutes },
  { routes: assetBoardRoutes },
  { fill: fillFacilities, routes: facilityRoutes },
  { fill: fillSafety, routes: safetyRoutes },
  { fill: equipToilets, routes: siteRoutes },
  { fill: fillCourses, routes: courseRoutes },
  { fill: fillCompressors, routes: compressorRoutes },
  { fill: fillGates, routes: gateRoutes },
  { routes: menuRoutes },
]
const routes: Routes = {}
for (const [route, handler] of areas.flatMap((area) => Object.entries(area.routes))) {
  // Without this check the later area would silently replace the earlier handler, so a route
  // claimed twice stops the module from loading.
  if (routes[route]) throw new Error(`The demo platform answers twice: ${route}`)
  routes[route] = handler
}

/** What the app asks for before anybody has signed in. */
const open = /\/auth\/login$|getLaunchPage|\/file\/get\/|\/diagram\/|app-user-info\/page/

const worlds = new Map<string, World>()
/** How long a platform with a name waits for another request before it makes room; tests end theirs. */
const patience = 60_000

function createWorld(name: string): World {
  // Room is made only when another world is created; no timer runs. The test of `other` spares the
  // shared world, however long it has been idle.
  for (const [other, { askedAt }] of worlds) if (other && askedAt < Date.now() - patience) worlds.delete(other)
  const world = new World()
  // The fills run one after another in the order of `areas` and see what earlier ones stored.
  // `equipToilets`, for one, reads staff and sites, so whatever brings those has to stand before
  // it.
  for (const { fill } of areas) fill?.(world)
  worlds.set(name, world)
  return world
}

/** Tests use `/w/<name>` as the server's address and get a platform of their own; everybody else shares one. */
function locate(url: string) {
  // `/w/t1/admin-api/x` gives the name `t1` and the rest `/admin-api/x`, query included; plain
  // `/admin-api/x` gives no name and keeps its path. `/w/t1` alone falls back to `/`.
  const [, name = '', rest = '/'] = /^(?:\/w\/([\w-]+))?(\/.*)?$/.exec(url) ?? []
  const world = worlds.get(name) ?? createWorld(name)
  world.wake()
  // URL needs a base to parse a bare path. Callers read just the path and the query, so the host
  // in it has no effect.
  return { world, url: new URL(rest, 'http://demo') }
}

async function readBody(request: IncomingMessage): Promise<Buffer> {
  // The bytes are joined before anything decodes them, because a chunk may end in the middle of a
  // character or of an uploaded picture.
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  return Buffer.concat(chunks)
}

/**
 * Merges query and body, where the body wins: `?pageNo=1` with a JSON body holding `pageNo: 2`
 * gives 2. It consumes the request's stream, so it may run once per request.
 */
async function readParams(request: IncomingMessage, url: URL): Promise<Pick<Call, 'params' | 'file'>> {
  const query = Object.fromEntries(url.searchParams)
  const type = request.headers['content-type'] ?? ''
  const body = await readBody(request)
  // This comes before the look at the content type, so an empty body announced as JSON never
  // reaches JSON.parse, which would throw.
  if (!body.length) return { params: query }
  if (type.includes('json')) return { params: { ...query, ...JSON.parse(body.toString()) } }
  if (type.includes('multipart')) {
    // Response serves here as the multipart parser. It needs the whole content-type header, since
    // that carries the boundary between the parts. Of the form, just the part named `file` is
    // passed on.
    const form = await new Response(new Uint8Array(body), { headers: { 'content-type': type } }).formData()
    const file = form.get('file') as File
    return { params: query, file: { name: file.name, type: file.type, bytes: Buffer.from(await file.arrayBuffer()) } }
  }
  return { params: { ...query, ...Object.fromEntries(new URLSearchParams(body.toString())) } }
}

function findRoute(method: string, path: string) {
  const exact = routes[`${method} ${path}`]
  if (exact) return { handler: exact, tail: '' }
  const end = path.lastIndexOf('/') + 1
  return { handler: routes[`${method} ${path.slice(0, end)}*`], tail: path.slice(end) }
}

/** The same answer with null in place of what it could lack. */
function withNulls(data: unknown, lacks: Disturbance['lacks']): unknown {
  // Here the shape of the data does not matter: a list, too, is answered with an empty object.
  if (lacks === 'everything') return {}
  if (!lacks || !isRecord(data)) return data
  if (Array.isArray(data)) return lacks === 'lists' ? null : data.map((entry) => withNulls(entry, lacks))
  // With `lists`, nested objects become null as well as arrays, while plain values stay. Otherwise
  // nesting is kept and just ids survive: `{ id: 7, name: 'A', dept: { deptId: 3, title: 'B' } }`
  // becomes `{ id: 7, name: null, dept: { deptId: 3, title: null } }`.
  const reduce = (key: string, value: unknown) => {
    if (lacks === 'lists') return isRecord(value) ? null : value
    return isRecord(value) ? withNulls(value, lacks) : /id$/i.test(key) ? value : null
  }
  return Object.fromEntries(Object.entries(data).map(([key, value]) => [key, reduce(key, value)]))
}

/**
 * The text must survive the round trip unchanged: `12` counts as a number, but `007` would come
 * back as `7` and stays text. So does an id with more digits than a number can hold exactly.
 */
const readsAsNumber = (value: unknown) => typeof value === 'string' && String(Number(value)) === value
/**
 * These are replacers for JSON.stringify, which calls them for nested values too, so the change
 * reaches every depth of the answer.
 */
const writers: Record<NonNullable<Disturbance['writes']>, (key: string, value: unknown) => unknown> = {
  texts: (_, value) => (typeof value === 'number' ? String(value) : value),
  numbers: (_, value) => (readsAsNumber(value) ? Number(value) : value),
}
/** The same answer from a platform that knows only texts, or only numbers, where there could be either. */
const rewritten = (data: unknown, writes: Disturbance['writes']): unknown =>
  writes && data !== undefined ? JSON.parse(JSON.stringify(data, writers[writes])) : data

/**
 * The staff id stands between `token-` and the next hyphen: `Bearer token-12-x` belongs to 12.
 * Without such a header nobody is signed in.
 */
function signedIn(world: World, request: IncomingMessage): Row | undefined {
  const [, id] = /^Bearer token-(\w+)-/.exec(request.headers.authorization ?? '') ?? []
  return id ? world.find('staff', id) : undefined
}

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/**
 * Takes the first disturbance whose path occurs anywhere in the request's path, and uses it up by
 * one. With `times` 2 it applies twice and is then skipped at 0; without `times` it stays in
 * force. Because of this countdown it must be called once per request.
 */
function disturbance(world: World, path: string): Disturbance | undefined {
  const found = world.disturbances.find((one) => path.includes(one.path) && one.times !== 0)
  if (found?.times) found.times--
  return found
}

async function answerApi(world: World, request: IncomingMessage, response: ServerResponse, url: URL) {
  const method = request.method!
  const path = url.pathname
  const read = await readParams(request, url)
  // The request is recorded before any disturbance applies, so a test also sees those that are
  // held back or refused.
  world.requests.push({ method, path, params: read.params, headers: request.headers as Record<string, string> })

  const trouble = disturbance(world, path)
  // The request waits here until the `disturb` command calls its resolver. It then continues with
  // the disturbance it had already found, not with the new list.
  if (trouble?.silent) await new Promise<void>((answer) => world.heldBack.push(answer))
  if (trouble?.delay) await wait(trouble.delay)
  if (trouble?.status) return response.writeHead(trouble.status).end()

  const send = (code: number, msg: string, data?: unknown) => {
    response.setHeader('content-type', 'application/json; charset=utf-8')
    // Some gateways say so of everything; the app has to ask anew all the same.
    response.setHeader('cache-control', 'max-age=60')
    // Refusals travel in the body's `code` while the HTTP status stays 200. When there is no data,
    // JSON.stringify leaves the `data` key out.
    response.end(JSON.stringify({ code, msg, data }))
  }
  if (trouble?.code !== undefined) return send(trouble.code, trouble.msg ?? '')

  const user = signedIn(world, request)
  if (!user && !open.test(path)) return send(401, '账号未登录')
  const { handler, tail } = findRoute(method, path)
  if (!handler) {
    console.warn(`The demo platform has no answer to ${method} ${path}`)
    world.unanswered.add(`${method} ${path}`)
    return response.writeHead(404).end()
  }
  // Keeps whatever stands before the API path, so `/w/t1/admin-api/x` yields an address ending in
  // `/w/t1` and links built on it lead back to the same world.
  const address = `http://${request.headers.host}${request.url!.slice(0, request.url!.indexOf(path))}`
  try {
    const data = await handler({
      world: world.seenBy(request.headers['company-id']),
      method,
      path,
      tail,
      address,
      user: user ?? {},
      ...read,
    })
    // The handler has already run at this point, so what it stored remains although the app never
    // receives the answer.
    if (trouble?.lost) {
      // Before its first bytes have come, a browser would ask again by itself.
      response.flushHeaders()
      return setTimeout(() => response.destroy(), 50)
    }
    if (!/\/file\/get\/|\/diagram\//.test(path))
      return send(0, '', rewritten(withNulls(data, trouble?.lacks), trouble?.writes))
    // Files and diagrams go out as raw bytes without the JSON envelope, so their handlers have to
    // return `type` and `bytes`.
    const { type, bytes } = data as { type: string; bytes: Buffer }
    response.setHeader('content-type', type)
    response.end(bytes)
  } catch (error) {
    // A Refusal is an ordinary answer with its own code; any other error goes on to `handle`,
    // which turns it into status 500.
    if (!(error instanceof Refusal)) throw error
    send(error.code, error.message)
  }
}

/** Lets a test look into its platform and disturb it. */
async function control(world: World, request: IncomingMessage, response: ServerResponse, url: URL) {
  const { params } = await readParams(request, url)
  const commands: Record<string, () => unknown> = {
    requests: () => world.requests.filter(({ path }) => path.includes(params.path ?? '')),
    unanswered: () => [...world.unanswered],
    disturb() {
      // The new list replaces the old one before the waiting requests are let go. Taking them out
      // with splice empties the queue, so none is released twice.
      world.disturbances = params.list
      for (const answer of world.heldBack.splice(0)) answer()
    },
    records: () => world.table(params.table),
    add: () => world.add(params.table, params.row),
    notify: () => world.notify(params.message),
    // The world is found by identity, because its name is not passed in here. The next request
    // under that name gets a freshly filled one.
    end: () => [...worlds].forEach(([name, one]) => one === world && worlds.delete(name)),
  }
  response.setHeader('content-type', 'application/json')
  // Commands without a result answer null, since JSON.stringify(undefined) would not produce any
  // JSON. An unknown command throws and ends as status 500.
  response.end(JSON.stringify(commands[url.pathname.slice('/control/'.length)]!() ?? null))
}

const pictures: Record<string, (path: string) => string> = { 'server-images': drawPicture, 'server-tiles': drawTile }

async function answer(request: IncomingMessage, response: ServerResponse) {
  const { world, url } = locate(request.url!)
  // The leading slash makes the first piece of the split blank: `/server-tiles/3/4` gives the kind
  // `server-tiles` and later the path `3/4`.
  const [, kind, ...rest] = url.pathname.split('/')
  if (kind === 'admin-api' || kind === 'app-api') return answerApi(world, request, response, url)
  if (kind === 'control') return control(world, request, response, url)
  const path = rest.join('/')
  if (kind === 'server-hub') return answerHub(path, response)
  if (kind === 'server-video') {
    const params = Object.fromEntries(url.searchParams)
    // Video requests bypass `answerApi`, so they are recorded here for tests to find.
    world.requests.push({ method: 'GET', path: url.pathname, params, headers: {} })
    return answerVideo(path, request, response)
  }
  const draw = pictures[kind!]
  response.setHeader('content-type', draw ? 'image/svg+xml' : 'text/html; charset=utf-8')
  if (draw) response.setHeader('cache-control', 'max-age=86400')
  response.end(draw ? draw(path) : (webPages[path] ?? 'ok'))
}

/** Answers what belongs to the platform; everything else is the app's. */
export async function handle(request: IncomingMessage, response: ServerResponse, next: () => void) {
  // The kind must be followed by a slash. `/w/t1/control/end` is answered here and so is a bare
  // `/w/t1`, but `/w/t1/staff` goes on to the app.
  const own = /^(\/w\/[\w-]+)?\/(admin-api|app-api|server[-_]\w+|control)\//.test(request.url!)
  if (!own && !/^\/w\/[\w-]+\/?$/.test(request.url!)) return next()
  try {
    // Without the await, a rejected answer would slip past this catch.
    await answer(request, response)
  } catch (error) {
    // Whoever breaks off in the middle of an upload hears no answer.
    if (!request.complete) return
    console.error(error)
    response.writeHead(500).end()
  }
}

/**
 * With `noServer` it does not listen itself; `upgrade` hands it the connections that belong to the
 * platform.
 */
const sockets = new WebSocketServer({ noServer: true })

/** The notice socket, whose heartbeat is only listened to, and the cameras' streams. */
export function upgrade(request: IncomingMessage, socket: Duplex, head: Buffer) {
  const [, , kind] = /^(\/w\/[\w-]+)?\/(ws-api|server-video|server-hub)\//.exec(request.url!) ?? []
  // Other upgrades are left untouched, so another listener on the same server can still take them.
  if (!kind) return
  const { world } = locate(request.url!)
  sockets.handleUpgrade(request, socket, head, (connection) => {
    if (kind === 'server-video') return streamTo(world, connection)
    if (kind === 'server-hub') return joinHub(connection)
    world.sockets.add(connection)
    connection.on('close', () => world.sockets.delete(connection))
  })
}
