/*
 * Answers the path of a picture with SVG markup put together from strings. The tables map words in
 * a path to a glyph and a color, the small functions wrap glyphs, text and shapes in frames, and
 * drawPicture at the end chooses among them by trying its tests from top to bottom. Many paths fit
 * several tests, so the order of the tests and of the table rows decides what is drawn. A path
 * that fits none of them still gets a grey star.
 */
import { backdrop, badge, glyphs, icon } from '../pictures/glyphs.mjs'

/** Weather pictures by their number: those of the home tab, then the coarser ones of the board tab. */
const weather = [
  'sun sun wind wind storm storm cloud fog fog fog wind fog fog fog fog wind wind rain rain rain rain rain storm rain rain storm snow snow snow snow snow',
  'sun sun cloud wind storm fog fog wind wind rain rain rain storm snow snow snow snow',
].map((names) => names.split(' '))

/**
 * The patterns are tried in order against the whole path, folders included, and the first hit
 * wins. Because white comes first, a path with that word gets the white satellite even if it also
 * contains call or edit.
 */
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
  [/check_state1/, 'clock', '#FF7A00'],
  [/check_state2/, 'check', '#13B97D'],
]

/**
 * These are searched only after no sign has matched. Narrow patterns must stay above the broad
 * ones: user_test gives the edit glyph here, but would give user or book if the rows for user or
 * test came earlier.
 */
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

/**
 * Leaves the svg element open, so the caller has to add the closing tag. Extra attributes are
 * glued straight onto the last quote and must therefore begin with a space, as in the call for the
 * photographed card.
 */
const open = (width: number, height: number, at = '') =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" font-family="sans-serif"${at}>`
/**
 * A nested svg scales the 24 by 24 glyph to the wanted size and moves it, so callers think only in
 * the units of their own picture. The name must be a key of glyphs, or the word undefined ends up
 * in the markup.
 */
const sign = (glyph: string, x: number, y: number, size: number, color = '#fff') =>
  `<svg x="${x}" y="${y}" width="${size}" height="${size}" viewBox="0 0 24 24" color="${color}" stroke="${color}" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round" fill="none">${glyphs[glyph]}</svg>`

/** What the pages of the course centre are about, with some words where they write nothing over it. */
const banners: Record<string, [glyph: string, color: string, words?: string]> = {
  home_banner: ['message', '#237AE4', '学安全 保平安'],
  train_banner: ['film', '#13A06F', '在线培训 随时学'],
  test_banner: ['edit', '#E8720C', '学完就考 考过上岗'],
  course_bg: ['book', '#13A06F'],
  train_detail_bg: ['edit', '#E8720C'],
}
/**
 * The glyph covers 500 to 660 across and 40 to 200 down, which centres it on the right circle at
 * 580, 120. Banners without words keep an empty text element.
 */
const banner = ([glyph, color, words = '']: (typeof banners)[string]) =>
  `${open(702, 240)}<path fill="${color}" d="M0 0h702v240H0z"/><g fill="#fff" fill-opacity=".12"><circle cx="580" cy="120" r="150"/><circle cx="60" cy="250" r="90"/></g>${sign(glyph, 500, 40, 160)}<text x="40" y="134" fill="#fff" font-size="42" font-weight="bold">${words}</text></svg>`
const plate = `${open(220, 70)}<rect width="220" height="70" rx="10" fill="#1d4fb8"/><rect x="4" y="4" width="212" height="62" rx="7" fill="none" stroke="#fff" stroke-width="2"/></svg>`
/**
 * Like the plate, this takes no input and is built once when the module loads. The film glyph of
 * 100 units starts at 100 and 50, in the middle of 300 by 200.
 */
const cover = `${open(300, 200)}<path fill="#2f6f5e" d="M0 0h300v200H0z"/>${sign('film', 100, 50, 100, '#bfe3d3')}</svg>`

/** The two sides of an identity card. */
const cardLines = (rows: [label: string, length: number][], left: number, top: number) =>
  rows
    .map(([label, length], index) => {
      // Rows are 32 units apart. From a top of 28 the second row's bar starts at 60 and its text
      // baseline lies at 73, which sets the label level with the bar of 14 units.
      const y = top + index * 32
      return `<text x="${left}" y="${y + 13}" font-size="15" fill="#4a76a8">${label}</text><rect x="${left + 70}" y="${y}" width="${length}" height="14" rx="3" fill="#44546a"/>`
    })
    .join('')
/**
 * Works in two steps: the content is fixed first, and the returned function takes the placing
 * attributes. Called with nothing it gives a picture that stands alone, called with a position it
 * gives one to nest in another.
 */
const card = (content: string) => (at?: string) =>
  `${open(342, 216, at)}<rect x="2" y="2" width="338" height="212" rx="14" fill="#eaf3fb" stroke="#9dbcdc" stroke-width="2"/>${content}</svg>`
/**
 * Each number is the width of the bar that stands for the written value. The bars begin at 22 + 70
 * = 92, so the longest ends at 202, clear of the portrait at 226.
 */
const cardLabels: [string, number][] = [
  ['姓名', 50],
  ['性别', 24],
  ['出生', 96],
  ['住址', 110],
]
export const idCard = {
  portrait: card(
    `${cardLines(cardLabels, 22, 28)}<rect x="226" y="24" width="92" height="116" rx="8" fill="#c9d9ea"/>${sign('user', 232, 44, 80, '#5b7da3')}<text x="22" y="188" font-size="15" fill="#4a76a8">公民身份号码</text><rect x="126" y="174" width="192" height="16" rx="3" fill="#44546a"/>`,
  ),
  emblem: card(
    `<circle cx="62" cy="62" r="36" fill="#d9342b"/>${sign('star', 39, 38, 46, '#ffd34d')}<text x="214" y="56" font-size="20" text-anchor="middle" fill="#333">中华人民共和国</text><text x="214" y="90" font-size="28" font-weight="bold" text-anchor="middle" fill="#333">居民身份证</text>${cardLines(
      [
        ['签发机关', 130],
        ['有效期限', 170],
      ],
      54,
      140,
    )}`,
  ),
}

/** One good photo of a card, and three that nobody can read. */
function shootingRules(): string {
  // The look goes on the group around the card, while spoiled is laid over it. A translate
  // therefore moves only the card, and the frame cuts off what leaves its 380 by 258 units: the
  // right edge goes from 361 to 481.
  const photo = (x: number, y: number, width: number, isGood: boolean, words: string, spoiled: string, look = '') => {
    // The factor is close to 258 / 380, the shape of the viewBox, so the card fills its frame
    // almost without margins.
    const height = width * 0.68
    const [color, glyph] = isGood ? ['#13B97D', 'check'] : ['#FF4747', 'alarm']
    const middle = x + width / 2
    return `<svg x="${x}" y="${y}" width="${width}" height="${height}" viewBox="0 0 380 258"><rect width="380" height="258" rx="16" fill="#5d6673"/><g ${look}>${idCard.portrait(' x="19" y="21" width="342" height="216"')}</g>${spoiled}</svg>
      ${sign(glyph, middle - 20, y + height + 12, 40, color)}<text x="${middle}" y="${y + height + 86}" font-size="28" text-anchor="middle" fill="#333">${words}</text>`
  }
  // The blur is found by its id, so this circle works only inside a picture that defines that
  // filter, as the one below does.
  const glare = '<circle cx="180" cy="120" r="96" fill="#fff" filter="url(#blur)"/>'
  // The filter is defined once here and serves both the blurred card and the glare. Three photos
  // of 214 with gaps of 24 run from 30 to 720, leaving equal margins in the width of 750.
  return `${open(750, 860)}<filter id="blur"><feGaussianBlur stdDeviation="9"/></filter><rect width="750" height="860" rx="24" fill="#fff"/>
    <text x="375" y="76" font-size="38" font-weight="bold" text-anchor="middle" fill="#333">身份证拍摄要求</text>
    ${photo(155, 116, 440, true, '四角完整，字迹清晰', '')}
    ${photo(30, 570, 214, false, '边角缺失', '', 'transform="translate(120 60)"')}
    ${photo(268, 570, 214, false, '照片模糊', '', 'filter="url(#blur)"')}
    ${photo(506, 570, 214, false, '反光遮挡', glare)}</svg>`
}

/** A dark veil with a hole for the face: an oval for identity photos, a circle for recognition. */
const veil = (hole: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 750 1624" preserveAspectRatio="xMidYMid slice"><path fill="#000" fill-opacity=".5" fill-rule="evenodd" d="M-400-400h1550v2424H-400z${hole}"/></svg>`
/**
 * The hole is a second closed outline in the veil's path, and the evenodd rule leaves it clear
 * whichever way it is drawn. This one spans 125 to 625 across and 380 to 1020 down.
 */
const oval = 'M375 380c-160 0-250 130-250 300s100 340 250 340 250-170 250-340-90-300-250-300z'
/**
 * The arc ends one unit beside its start because an arc back to the very same point draws nothing.
 * The circle reaches from 492 down to about 1052.
 */
const circle = 'M375 492a280 280 0 1 0 1 0z'

/** The interface's fixed pictures, for every path that anybody asks for. */
export function drawPicture(path: string): string {
  // Numbers in the path count from 1. For weather2/05 the 2 selects the second list and index 4
  // gives storm; a number outside the list falls back to the sun.
  const sky = /weather(2?)\/(\d\d)/.exec(path)
  if (sky) {
    const glyph = weather[sky[1] ? 1 : 0]![Number(sky[2]) - 1] ?? 'sun'
    return icon(glyph, glyph === 'sun' ? '#FFB400' : '#ffffff')
  }
  // Without a match the day is an empty string, which has no entry, so the path goes on to the
  // next test. The letters stop at the underscore: attendance_error_white yields error, drawn in
  // white.
  const [, day = '', white] = /attendance_([a-z]+)(_white)?/.exec(path) ?? []
  if (attendance[day]) return icon(attendance[day][0], white ? '#ffffff' : attendance[day][1])
  const [, tab = '', isSelected] = /course\/tabbar\/([a-z]+)(_sel)?/.exec(path) ?? []
  if (courseTabs[tab]) return icon(courseTabs[tab], isSelected ? '#237AE4' : '#9E9E9E')
  // Takes the last part of a path that ends in .png. Other paths leave the name empty and pass the
  // tests for exact names, but can still match the patterns further down.
  const [name = ''] = /[\w-]+(?=\.png$)/.exec(path) ?? []
  if (banners[name]) return banner(banners[name])
  if (name === 'id-card-front') return idCard.portrait()
  if (name === 'id-card-con') return idCard.emblem()
  if (name === 'id_card_shooting') return shootingRules()
  if (name === 'course_video') return cover
  if (name === 'car_add_oil_no') return plate
  if (/idphotoskin/.test(path)) return veil(oval)
  if (/auth_mask/.test(path)) return veil(circle)
  if (/letter|2024/.test(path) && !/icon/.test(path)) return backdrop('#d9452f', '#f3a04a')
  // Comes after the exact banner names, so course_bg keeps its own drawing and only the remaining
  // backgrounds get this plain one.
  if (/bg|banner|advert/.test(path)) return backdrop('#1c6ad0', '#4ba0f5')
  // This constant hides the helper of the same name throughout the function. Using the helper
  // directly in here, even further up, would fail.
  const sign = signs.find(([pattern]) => pattern.test(path))
  if (sign) return icon(sign[1], sign[2])
  const disc = discs.find(([pattern]) => pattern.test(path))
  return disc ? badge(disc[1], disc[2]) : badge('star', '#A7AEC1')
}
