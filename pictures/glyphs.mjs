/** Shapes on a grid of 24, drawn with a stroke of 2. Both the packed pictures and those of the demo are made of them. */
export const glyphs = {
  home: '<path d="M4 11l8-7 8 7v8a1 1 0 0 1-1 1h-4v-6H9v6H5a1 1 0 0 1-1-1z"/>',
  grid: '<rect x="4" y="4" width="6" height="6" rx="1"/><rect x="14" y="4" width="6" height="6" rx="1"/><rect x="4" y="14" width="6" height="6" rx="1"/><rect x="14" y="14" width="6" height="6" rx="1"/>',
  chart: '<path d="M4 20h16M7 16v-5M12 16V6M17 16v-8"/>',
  user: '<circle cx="12" cy="8" r="4"/><path d="M4 20c1-4 4-6 8-6s7 2 8 6"/>',
  left: '<path d="M15 5l-7 7 7 7"/>',
  right: '<path d="M9 5l7 7-7 7"/>',
  down: '<path d="M5 9l7 7 7-7"/>',
  up: '<path d="M12 20V5M5 11l7-7 7 7"/>',
  sink: '<path d="M12 4v15M5 13l7 7 7-7"/>',
  back: '<path d="M20 12H5M11 5l-7 7 7 7"/>',
  press: '<path d="M4 4v16M20 4v16M8 12h8M11 9l-3 3 3 3M13 9l3 3-3 3"/>',
  phone: '<path d="M6 3h3l2 5-2.500 1.500a11 11 0 0 0 6 6L16 13l5 2v3a3 3 0 0 1-3 3C10 21 3 14 3 6a3 3 0 0 1 3-3z"/>',
  picture:
    '<rect x="3" y="5" width="18" height="14" rx="2"/><circle cx="9" cy="10" r="1.500"/><path d="M4 17l5-4 3 2 4-4 4 4"/>',
  film: '<rect x="3" y="5" width="18" height="14" rx="2"/><path d="M10 9l5 3-5 3z"/>',
  circle: '<circle cx="12" cy="12" r="8"/>',
  checked: '<circle cx="12" cy="12" r="9" fill="currentColor"/><path stroke="#fff" d="M8 12l3 3 5-6"/>',
  check: '<circle cx="12" cy="12" r="9"/><path d="M8 12l3 3 5-6"/>',
  square: '<rect x="4" y="4" width="16" height="16" rx="3"/>',
  ticked:
    '<rect x="4" y="4" width="16" height="16" rx="3" fill="currentColor"/><path stroke="#fff" d="M8 12l3 3 5-6"/>',
  plus: '<rect x="4" y="4" width="16" height="16" rx="3"/><path d="M12 8v8M8 12h8"/>',
  minus: '<rect x="4" y="4" width="16" height="16" rx="3"/><path d="M8 12h8"/>',
  scan: '<path d="M4 8V5a1 1 0 0 1 1-1h3M16 4h3a1 1 0 0 1 1 1v3M20 16v3a1 1 0 0 1-1 1h-3M8 20H5a1 1 0 0 1-1-1v-3M4 12h16"/>',
  calendar: '<rect x="4" y="5" width="16" height="15" rx="2"/><path d="M4 10h16M8 3v4M16 3v4"/>',
  clock: '<circle cx="12" cy="12" r="9"/><path d="M12 7v5l3 2"/>',
  pin: '<path d="M12 21c5-5 7-8 7-11a7 7 0 0 0-14 0c0 3 2 6 7 11z"/><circle cx="12" cy="10" r="2.500"/>',
  target:
    '<circle cx="12" cy="12" r="6"/><circle cx="12" cy="12" r="2" fill="currentColor"/><path d="M12 2v4M12 18v4M2 12h4M18 12h4"/>',
  satellite: '<circle cx="12" cy="12" r="8"/><path d="M4 12h16M12 4c3 3 3 13 0 16M12 4c-3 3-3 13 0 16"/>',
  refresh: '<path d="M19 8a8 8 0 1 0 1 5M20 4v5h-5"/>',
  eye: '<path d="M2 12c3-5 6-7 10-7s7 2 10 7c-3 5-6 7-10 7s-7-2-10-7z"/><circle cx="12" cy="12" r="3"/>',
  eyeOff: '<path d="M2 12c3-5 6-7 10-7s7 2 10 7c-3 5-6 7-10 7s-7-2-10-7zM4 20L20 4"/>',
  torch: '<path d="M13 2L5 14h6l-1 8 8-12h-6z"/>',
  torchOff: '<path d="M13 2L5 14h6l-1 8 8-12h-6zM4 4l16 16"/>',
  play: '<path d="M7 4l12 8-12 8z" fill="currentColor"/>',
  pause: '<path d="M8 5v14M16 5v14" stroke-width="4"/>',
  stop: '<rect x="6" y="6" width="12" height="12" rx="1" fill="currentColor"/>',
  truck: '<path d="M2 6h11v10H2zM13 10h5l4 3v3h-9z"/><circle cx="7" cy="17" r="2"/><circle cx="17" cy="17" r="2"/>',
  sweeper:
    '<path d="M3 16V8h9l3 4h5v4z"/><circle cx="8" cy="17" r="2"/><circle cx="16" cy="17" r="2"/><path d="M2 20h20M12 8V5h5"/>',
  bin: '<path d="M5 7h14l-1 13H6zM3 7h18M9 4h6M10 11v5M14 11v5"/>',
  toilet:
    '<circle cx="8" cy="5" r="2"/><circle cx="16" cy="5" r="2"/><path d="M6 9h4v6H9v6M7 21v-6M14 15l2-6 2 6h-4M16 15v6"/>',
  drop: '<path d="M12 3c4 5 6 8 6 11a6 6 0 0 1-12 0c0-3 2-6 6-11z"/>',
  fuel: '<path d="M5 20V5a1 1 0 0 1 1-1h7a1 1 0 0 1 1 1v15zM3 20h13M8 8h3M14 11h3v6a2 2 0 0 0 4 0V9l-3-3"/>',
  wrench: '<path d="M14 7a4 4 0 0 1 5-3l-3 3 1 2 2 1 3-3a4 4 0 0 1-6 5L8 20a2 2 0 0 1-3-3l8-7z"/>',
  alarm: '<path d="M12 3l10 17H2zM12 10v4M12 17v.100"/>',
  list: '<rect x="5" y="3" width="14" height="18" rx="2"/><path d="M8 8h8M8 12h8M8 16h5"/>',
  camera: '<path d="M4 8h4l2-3h4l2 3h4v11H4z"/><circle cx="12" cy="13" r="3.500"/>',
  gear: '<circle cx="12" cy="12" r="3"/><path d="M12 2v4M12 18v4M2 12h4M18 12h4M5 5l3 3M16 16l3 3M19 5l-3 3M8 16l-3 3"/>',
  lock: '<rect x="5" y="10" width="14" height="10" rx="2"/><path d="M8 10V7a4 4 0 0 1 8 0v3"/>',
  message: '<path d="M4 5h16v11H11l-4 4v-4H4z"/>',
  music: '<circle cx="7" cy="18" r="3"/><circle cx="17" cy="16" r="3"/><path d="M10 18V5l10-2v13"/>',
  card: '<rect x="3" y="5" width="18" height="14" rx="2"/><circle cx="8" cy="11" r="2"/><path d="M5 16c1-2 5-2 6 0M14 10h4M14 14h4"/>',
  book: '<path d="M12 6c-3-2-6-2-9-1v14c3-1 6-1 9 1 3-2 6-2 9-1V5c-3-1-6-1-9 1zM12 6v14"/>',
  edit: '<path d="M4 20l1-5L16 4l4 4L9 19zM14 6l4 4"/>',
  sun: '<circle cx="12" cy="12" r="5" fill="currentColor"/><path d="M12 1v3M12 20v3M1 12h3M20 12h3M4 4l2 2M18 18l2 2M20 4l-2 2M6 18l-2 2"/>',
  cloud: '<path fill="currentColor" d="M7 19a5 5 0 0 1 0-10 6 6 0 0 1 11 1 4.500 4.500 0 0 1 0 9z"/>',
  rain: '<path fill="currentColor" d="M7 14a4 4 0 0 1 0-8 6 6 0 0 1 11 1 3.500 3.500 0 0 1 0 7z"/><path stroke="#5aa9f5" d="M8 17l-1 4M13 17l-1 4M18 17l-1 4"/>',
  snow: '<path fill="currentColor" d="M7 14a4 4 0 0 1 0-8 6 6 0 0 1 11 1 3.500 3.500 0 0 1 0 7z"/><path stroke="#9fd4ff" stroke-dasharray=".100 4" stroke-width="3" d="M8 17v5M13 18v5M18 17v5"/>',
  storm:
    '<path fill="currentColor" d="M7 14a4 4 0 0 1 0-8 6 6 0 0 1 11 1 3.500 3.500 0 0 1 0 7z"/><path stroke="#ffb400" d="M13 14l-3 4h4l-3 5"/>',
  wind: '<path d="M3 9h11a3 3 0 1 0-3-3M3 13h15a3 3 0 1 1-3 3M3 17h7"/>',
  fog: '<path d="M4 8h16M3 12h18M5 16h14M8 20h8"/>',
  heart: '<path d="M12 20C6 15 3 12 3 8.500a4.500 4.500 0 0 1 9-1 4.500 4.500 0 0 1 9 1C21 12 18 15 12 20z"/>',
  lamp: '<path d="M7 21V6a3 3 0 0 1 3-3h7M4 21h6M13 8h8a4 4 0 0 0-8 0zM17 12v2"/>',
  star: '<path d="M12 3l3 6 6 1-4.500 4.500L18 21l-6-3-6 3 1.500-6.500L3 10l6-1z"/>',
}

const open = (width, height, size = '') =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}"${size}>`
const drawn = (name, color, at = '') =>
  `<g transform="${at}" color="${color}" stroke="${color}" stroke-width="2" stroke-linecap="round" stroke-linejoin="round" fill="none">${glyphs[name]}</g>`

export const icon = (name, color) => `${open(24, 24)}${drawn(name, color)}</svg>`

/** A white sign on a coloured disc, for lists and menus. */
export const badge = (name, color) =>
  `${open(48, 48)}<circle cx="24" cy="24" r="24" fill="${color}"/>${drawn(name, '#fff', 'translate(12 12)')}</svg>`

/** A place on a map; its tip is the place. */
export const marker = (name, color) =>
  `${open(48, 60)}<path d="M24 59C10 42 3 33 3 23a21 21 0 0 1 42 0c0 10-7 19-21 36z" fill="${color}" stroke="#fff" stroke-width="2"/>${drawn(name, '#fff', 'translate(12 11)')}</svg>`

/** A wide background with soft shapes. */
export const backdrop = (from, to) =>
  `${open(750, 500, ' preserveAspectRatio="xMidYMid slice"')}<defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs><path fill="url(#g)" d="M0 0h750v500H0z"/><g fill="#fff" opacity=".08"><circle cx="650" cy="60" r="190"/><circle cx="90" cy="430" r="140"/><circle cx="420" cy="330" r="60"/></g></svg>`

/** The app's own sign on a square; its ground may be round, or missing where the phone brings one. */
export const appIcon = (ground = 'M0 0h96v96H0z', scale = 2.5) =>
  `${open(96, 96)}<path d="${ground}" fill="#237AE4"/>${drawn('sweeper', '#fff', `translate(${48 - 12 * scale} ${48 - 12 * scale}) scale(${scale})`)}</svg>`

/** What the platform is used for, by whom. */
const uses = [
  ['truck', '#237AE4', '车辆管理', '出车收车　加油加水　轨迹回放'],
  ['user', '#13B97D', '人员作业', '排班考勤　网格巡检　在岗监控'],
  ['alarm', '#FF7A00', '事件管理', '上报分配　处理审核　限时办结'],
  ['wrench', '#7B61FF', '维修保养', '申请审批　费用登记　到期提醒'],
  ['bin', '#13B97D', '环卫设施', '公厕驿站　中转压缩　日常巡检'],
  ['chart', '#237AE4', '数据看板', '机械人工　资产事件　一图总览'],
]
export const usage = `${open(750, 1120)}<rect width="750" height="1120" fill="#F5F8FB"/><g font-family="Noto Sans CJK SC, sans-serif"><text x="375" y="76" text-anchor="middle" font-size="38" font-weight="bold" fill="#333">一个平台，管理环卫作业全过程</text>${uses
  .map(
    ([glyph, color, name, what], index) =>
      `<g transform="translate(32 ${120 + index * 160})"><rect width="686" height="136" rx="20" fill="#fff"/><circle cx="76" cy="68" r="40" fill="${color}"/>${drawn(glyph, '#fff', 'translate(52 44) scale(2)')}<text x="144" y="60" font-size="32" font-weight="bold" fill="#333">${name}</text><text x="144" y="104" font-size="26" fill="#666">${what}</text></g>`,
  )
  .join('')}</g></svg>`
