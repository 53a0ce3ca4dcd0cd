/*
 * Fills the notices and the feedback of the demo world, and answers the app's requests for
 * messages, weather, addresses, counts and files. The staff have to be in the world before
 * fillEveryday runs, because notices list their readers by staff id. Whether a notice is read is
 * derived from that list for the person who asks, so marking it as read changes both the count and
 * the page. Weather is computed from the clock, and pictures are drawn on request unless an upload
 * is stored under the id.
 */
import { badge, backdrop } from '../pictures/glyphs.mjs'
import { aroundThePhone } from './at-the-phone.ts'
import type { Place } from './city.ts'
import { dictionary } from './dictionary.ts'
import { page } from './engine.ts'
import { departmentsBelow } from './organisation.ts'
import { withAccount } from './people.ts'
import { idCard } from './pictures.ts'
import { areaOf, fullAddress, middleOfCompany } from './places.ts'
import type { Table } from './tables.ts'
import { date, day, time } from './times.ts'
import { readMedia } from './video.ts'
import type { Call, Row, Routes, World } from './world.ts'

const notices = [
  ['关于做好恶劣天气应急保障的通知', '各项目部：<b>即日起</b>执行恶劣天气值班制度，雨后 30 分钟内完成主干道清扫。'],
  ['车辆年检提醒', '有车辆的<span style="color:#FF7A00">年检即将到期</span>，请车队长及时安排。'],
  ['早晚高峰作业时间调整', '07:30 至 09:00 主干道暂停洒水和机扫，改在高峰之后进行。'],
  ['安全学习日安排', '本周五 15:00 组织安全驾驶培训，请全体驾驶员参加。'],
]

export function fillEveryday(world: World) {
  // Twenty-four notices share four texts by turns, 0.7 days apart: number 5 takes text 5 % 4 = 1
  // and was sent 3.5 days ago.
  for (let number = 0; number < 24; number++) {
    const [title, text] = notices[number % notices.length]!
    const sent = time(-number * 0.7 * day)
    // The first five are unread by everybody, so there is something to count. The others list the
    // whole staff table as it stands at this moment; somebody added later finds them unread.
    world.table('notices').push({
      id: `notice${number}`,
      title,
      content: `<p>${text}</p><p>请相互转告，落实到人。</p>`,
      createTime: sent,
      notifyTime: sent,
      readers: number < 5 ? [] : world.table('staff').map(({ id }) => id),
    })
  }
  for (const person of withAccount(world)) {
    const { id: feedbackId } = world.add('feedback', {
      creatorId: person.userId,
      feedType: '2',
      remark: '希望加油登记可以自动带出上次的油价',
      status: 1,
      feedImg: [{ id: 'photo-1', name: '' }],
    })
    world.add('feedback replies', {
      feedbackId,
      userName: '平台客服',
      remark: '<p>已在 1.5.0 版本中支持，感谢反馈。</p>',
    })
  }
}

/** How warm the days of this month are. */
const warmth = () => [8, 10, 14, 20, 25, 28, 32, 32, 28, 23, 17, 11][new Date().getMonth()]!

/**
 * getDay counts from Sunday as 0, the forecast from Monday as 1: Sunday becomes (0 + 6) % 7 + 1 =
 * 7, and Monday 0 + 1 = 1.
 */
const weekday = (offset: number) => String(((new Date(Date.now() + offset).getDay() + 6) % 7) + 1)

/** Today and the days after it, also when the platform has run for some. */
const forecast = () =>
  ['多云', '小雨', '晴', '阴'].map((dayweather, index) => ({
    date: date(index * day),
    week: weekday(index * day),
    dayweather,
    daytemp: String(warmth() - index),
    nighttemp: String(warmth() - 9 - index),
  }))

/**
 * Two degrees below the forecast's high for today: 30 in July, when warmth gives 32.
 */
const sky = (city?: string) => ({ weather: '多云', temperature: String(warmth() - 2), windpower: '3', city })

/** Where the phone is, in the city that lies around it. */
const addressAround = aroundThePhone(({ params }) => {
  const { proviceName, cityName } = areaOf(params as Row & Place)
  return { formatted_address: `${proviceName}${cityName}${fullAddress(params as Row & Place)}` }
})

/** Everybody reads their messages for themselves. */
const readStatus = ({ readers = [] }: Row, { user }: Call) => Number(readers.includes(user.id))
/**
 * Times are text that begins with the day, so comparing the start is enough.
 */
const todaysAlarms = (world: World, kind: Table) =>
  world.table(kind).filter(({ beginTime }) => beginTime.startsWith(date())).length

const drawings: Record<string, () => string> = {
  portrait: () => badge('user', '#7fa8d8'),
  'card-portrait': idCard.portrait,
  'card-emblem': idCard.emblem,
}

/** Stored files: what was uploaded, icons by their name, and sample photos for everything else. */
function showFile(world: World, id: string): Row {
  const stored = world.find('files', id)
  if (stored) return stored.file
  if (id === 'clip') return { type: 'video/mp4', bytes: readMedia('clip.mp4') }
  // icon-user-ff0000 gives the glyph user in #ff0000. An id that does not fit leaves glyph
  // undefined; the next choice is a drawing by that id, then the backdrop, so photo-1 still shows
  // something.
  const [, glyph, color] = /^icon-(\w+)-(\w+)$/.exec(id) ?? []
  const svg = glyph ? badge(glyph, `#${color}`) : (drawings[id]?.() ?? backdrop('#6b8f71', '#c9d8b6'))
  return { type: 'image/svg+xml', bytes: Buffer.from(svg) }
}

/** What a company has set, by its data code. */
const companySettings: Record<string, string> = { valid_distance: '500' }

export const everydayRoutes: Routes = {
  'GET /admin-api/system/data-set/sel-company-or-tenant-code': ({ params }) => companySettings[params.dataCode],
  'GET /app-api/system/launchpage-config/getLaunchPage': ({ world, params }) =>
    world.find('launch pages', params.showType) ?? { showFlag: 0 },
  'GET /admin-api/system/dict-data/list-all-simple': () => dictionary,
  'GET /app-api/system/app-user-info/page': ({ world }) =>
    world.table('versions')[0] ?? {
      appVersion: '1.5.0',
      updateTime: date(-20 * day),
      remark: '1、优化加油登记\n2、修复已知问题',
    },
  'GET /app-api/system/app-user-info/getAbout': () => '/server_images/other/agreement.html',
  'GET /app-api/system/my/weather': () => ({ lives: [sky()] }),
  // The city lies around every phone: what differs is the district that the company works in.
  'GET /app-api/system/my/weatherForecast': ({ world }) => ({
    lives: [sky(areaOf(middleOfCompany(world)).countyName)],
    forecasts: [{ casts: forecast() }],
  }),
  'GET /app-api/car/app-safety-alarm/getGaodeGeocode'(call) {
    call.user.lastPlace = { lat: Number(call.params.lat), lng: Number(call.params.lng) }
    return addressAround(call)
  },

  'GET /app-api/system/my/getWorkbenchDataStatistics': ({ world }) => [
    { code: 'plate_item_04', count: todaysAlarms(world, 'car alarms') + todaysAlarms(world, 'staff alarms') },
    { code: 'plate_item_05', count: world.table('plan items').filter(({ workDay }) => workDay === date()).length },
    { code: 'plate_item_10', count: world.table('events').filter(({ eventState }) => eventState === 3).length },
  ],
  // The list behind it begins with the user's own department, in the company that has it.
  'GET /app-api/system/staff/get-staff-certification-num'({ world, user }) {
    // The count is narrowed to the user's departments if the department table holds their own one.
    // Otherwise everybody in the staff table with authFaceStatus 0 counts.
    const isHere = world.table('departments').some(({ deptId }) => deptId === user.deptId)
    const own = departmentsBelow(user.deptId)
    return world
      .table('staff')
      .filter(({ authFaceStatus, deptId }) => authFaceStatus === 0 && (!isHere || own.includes(deptId))).length
  },

  'GET /admin-api/system/notify-message/findNotifyCount': (call) => ({
    messageCount: call.world.table('notices').filter((notice) => !readStatus(notice, call)).length,
  }),
  'GET /admin-api/system/notify-message/msg/page': page('notices', {
    ignore: ['readStatus', 'category'],
    // 0 asks for unread notices, 1 for read ones and a negative number for both. The status is
    // worked out per user, not stored, so it has to be compared here.
    where: (notice, call) => {
      const wanted = Number(call.params.readStatus)
      return wanted < 0 || readStatus(notice, call) === wanted
    },
    show: (notice, call) => ({ ...notice, readers: undefined, readStatus: readStatus(notice, call) }),
  }),
  'PUT /admin-api/system/notify-message/read/*'({ world, user, tail }) {
    const notice = world.get('notices', tail)
    // Somebody who reads twice is listed twice, which makes no difference, as readStatus asks just
    // whether the id is included.
    notice.readers = [...(notice.readers ?? []), user.id]
    return true
  },

  'GET /admin-api/system/feedback/page': page('feedback'),

  'POST /admin-api/infra/file/upload'({ world, file }) {
    // The upload is kept as it came; its id ends the url, and the download route hands that ending
    // to showFile.
    const { id } = world.add('files', { file })
    return { id, url: `/admin-api/infra/file/get/${id}`, name: file!.name, type: 'image' }
  },
  'GET /admin-api/infra/file/get/*': ({ world, tail }) => showFile(world, tail),
}
