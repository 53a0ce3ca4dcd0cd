import { backdrop, badge, icon } from '../pictures/glyphs.mjs'

/** Weather pictures by their number: those of the home tab, then the coarser ones of the board tab. */
const weather = [
  'sun sun wind wind storm storm cloud fog fog fog wind fog fog fog fog wind wind rain rain rain rain rain storm rain rain storm snow snow snow snow snow',
  'sun sun cloud wind storm fog fog wind wind rain rain rain storm snow snow snow snow',
].map((names) => names.split(' '))

const signs: [pattern: RegExp, glyph: string, color: string][] = [
  [/white/, 'satellite', '#ffffff'],
  [/arrow.?down/, 'down', '#999999'],
  [/arrow.?right/, 'right', '#999999'],
  [/calendar/, 'calendar', '#999999'],
  [/satellite/, 'satellite', '#237AE4'],
  [/location/, 'pin', '#237AE4'],
  [/call|phone/, 'phone', '#237AE4'],
  [/profile_car|car_driver|qr_code/, 'truck', '#237AE4'],
  [/psw/, 'lock', '#237AE4'],
  [/setting/, 'gear', '#237AE4'],
  [/feedback/, 'message', '#237AE4'],
  [/eye/, 'eyeOff', '#999999'],
  [/edit/, 'edit', '#237AE4'],
  [/music/, 'music', '#ffffff'],
  [/id.?card/, 'card', '#237AE4'],
  [/check_state1/, 'clock', '#FF7A00'],
  [/check_state2/, 'check', '#13B97D'],
]

const discs: [pattern: RegExp, glyph: string, color: string][] = [
  [/congratulations/, 'star', '#FFB400'],
  [/user_test|kaoshi/, 'edit', '#FF7A00'],
  [/user_course|peixun/, 'book', '#237AE4'],
  [/todo/, 'list', '#237AE4'],
  [/warning/, 'alarm', '#FF4747'],
  [/robot/, 'message', '#237AE4'],
  [/remote_open/, 'lock', '#237AE4'],
  [/user|driver|shooting/, 'user', '#7fa8d8'],
  [/toilets/, 'toilet', '#237AE4'],
  [/jiayou|oil/, 'fuel', '#FF7A00'],
  [/garbage_station/, 'bin', '#13B97D'],
  [/park|tip/, 'truck', '#237AE4'],
  [/add_water/, 'drop', '#237AE4'],
  [/transfer_station/, 'refresh', '#13B97D'],
  [/love_station/, 'heart', '#FF4747'],
  [/ludeng/, 'lamp', '#FF7A00'],
  [/jiashui|nenghao/, 'drop', '#237AE4'],
  [/weixiu|baoyang/, 'wrench', '#13B97D'],
  [/test|course|train/, 'book', '#237AE4'],
  [/board_pbjh/, 'calendar', '#237AE4'],
  [/board_ssjk|video/, 'film', '#7B61FF'],
  [/board_zysjcl|ring_event/, 'message', '#FF7A00'],
  [/board_zygjqk/, 'alarm', '#FF4747'],
  [/pancun|ring_asset/, 'list', '#13B97D'],
  [/charge/, 'torch', '#13B97D'],
  [/inventory-end/, 'check', '#13B97D'],
]

/** How the attendance of a day went, by the word in the picture's name. */
const attendance: Record<string, [glyph: string, color: string]> = {
  normal: ['check', '#13B97D'],
  error: ['alarm', '#FF4747'],
  leave: ['home', '#13B97D'],
  overtime: ['clock', '#13B97D'],
  rest: ['cloud', '#999999'],
  today: ['star', '#237AE4'],
}

/** The tabs of the course centre. */
const courseTabs: Record<string, string> = { home: 'message', train: 'film', test: 'edit', profile: 'user' }

/** A dark veil with a hole for the face: an oval for identity photos, a circle for recognition. */
const veil = (hole: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 750 1624" preserveAspectRatio="xMidYMid slice"><path fill="#000" fill-opacity=".5" fill-rule="evenodd" d="M-400-400h1550v2424H-400z${hole}"/></svg>`
const oval = 'M375 380c-160 0-250 130-250 300s100 340 250 340 250-170 250-340-90-300-250-300z'
const circle = 'M375 492a280 280 0 1 0 1 0z'

/** The interface's fixed pictures, for every path that anybody asks for. */
export function drawPicture(path: string): string {
  const sky = /weather(2?)\/(\d\d)/.exec(path)
  if (sky) {
    const glyph = weather[sky[1] ? 1 : 0]![Number(sky[2]) - 1] ?? 'sun'
    return icon(glyph, glyph === 'sun' ? '#FFB400' : '#ffffff')
  }
  const [, day = '', white] = /attendance_([a-z]+)(_white)?/.exec(path) ?? []
  if (attendance[day]) return icon(attendance[day][0], white ? '#ffffff' : attendance[day][1])
  const [, tab = '', isSelected] = /course\/tabbar\/([a-z]+)(_sel)?/.exec(path) ?? []
  if (courseTabs[tab]) return icon(courseTabs[tab], isSelected ? '#237AE4' : '#9E9E9E')
  if (/course_video/.test(path)) return backdrop('#2f6f5e', '#7fc0a5')
  if (/idphotoskin/.test(path)) return veil(oval)
  if (/auth_mask/.test(path)) return veil(circle)
  if (/letter|2024/.test(path) && !/icon/.test(path)) return backdrop('#d9452f', '#f3a04a')
  if (/bg|banner|advert/.test(path)) return backdrop('#1c6ad0', '#4ba0f5')
  const sign = signs.find(([pattern]) => pattern.test(path))
  if (sign) return icon(sign[1], sign[2])
  const disc = discs.find(([pattern]) => pattern.test(path))
  return disc ? badge(disc[1], disc[2]) : badge('star', '#A7AEC1')
}
