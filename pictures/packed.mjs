import { badge, icon, marker, usage } from './glyphs.mjs'

const theme = '#237AE4'
const green = '#13B97D'
const grey = '#A7AEC1'
const red = '#FF4747'
const orange = '#FF7A00'

const tab = (name, glyph) => ({
  [`tabbar/${name}_normal`]: icon(glyph, '#666666'),
  [`tabbar/${name}_selected`]: icon(glyph, theme),
})

/** A site before and after its inspection, or beyond and within reach. */
const site = (before, after, glyph) => ({ [before]: marker(glyph, grey), [after]: marker(glyph, green) })

/** A collection point that is to be emptied, and one that has been. */
const bins = (path, color) => ({ [`${path}1`]: marker('bin', color), [`${path}2`]: marker('check', color) })

/** Somebody whose device reports, and somebody whose does not. */
const person = (path, glyph, color) => ({ [`${path}1`]: marker(glyph, color), [`${path}2`]: marker(glyph, grey) })

/** Signs whose colour the app gives them. */
const stationSigns = {
  yxhm: 'eye',
  sbck: 'target',
  gjsz: 'gear',
  zbqd: 'play',
  zbtz: 'stop',
  zdys: 'press',
  ldsf: 'up',
  ldxf: 'sink',
  qzht: 'back',
}

/** The pictures that are packed with the app, by their path under /static/images/. */
export const packed = {
  ...tab('home', 'home'),
  ...tab('workbench', 'grid'),
  ...tab('board', 'chart'),
  ...tab('user', 'user'),
  'default/nav-back': icon('left', '#ffffff'),
  'default/default_arrow_right': icon('right', '#999999'),
  'default/arrow_down_white': icon('down', '#ffffff'),
  'default/arrow_down_fill': icon('down', '#666666'),
  'default/default_call_phone': icon('phone', theme),
  'default/default_cover_placeholder': icon('picture', '#C8D0DC'),
  'default/default_video_placeholder': icon('film', '#C8D0DC'),
  'default/checkbox-normal': icon('square', '#C0C4CC'),
  'default/checkbox-selected': icon('ticked', theme),
  'default/default_check_normal': icon('circle', '#C0C4CC'),
  'default/default_check_selected': icon('checked', theme),
  'default/address_book_add': icon('plus', theme),
  'default/address_book_reduce': icon('minus', theme),
  'default/default_scan': icon('scan', theme),
  'default/calendar': icon('calendar', '#999999'),
  'default/see-location': icon('pin', theme),
  'default/map_location': marker('star', red),
  'default/asset-area': marker('home', theme),
  'default/map_current_location': badge('target', theme),
  'default/current-location': icon('target', theme),
  'default/default_refresh_location': icon('refresh', theme),
  'default/eye2': icon('eye', '#999999'),
  'default/camera-turn': icon('refresh', '#ffffff'),
  'default/flash': icon('torch', '#ffffff'),
  'default/flash-off': icon('torchOff', '#ffffff'),
  'default/track-play': icon('play', theme),
  'default/track-pause': icon('pause', theme),
  'default/garbage_icon': icon('bin', grey),
  'car/car_27': badge('sweeper', green),
  'car/car_28': badge('drop', green),
  'car/car_29': badge('truck', green),
  'car/car_gray_27': badge('sweeper', grey),
  'car/car_gray_28': badge('drop', grey),
  'car/car_gray_29': badge('truck', grey),
  'car/car_30': badge('bin', green),
  'car/car_31': badge('truck', green),
  'car/car_state_normal': icon('truck', grey),
  'car/car_state_blue': icon('truck', theme),
  'car/car_camera_green': icon('camera', green),
  'car/car_camera_gary': icon('camera', grey),
  'car/car_control_camera': icon('camera', theme),
  'car/car_out': badge('truck', green),
  'car/car_in': badge('home', orange),
  'car/car_point_cd': marker('home', theme),
  'car/car_point_wxc': marker('wrench', orange),
  'car/car_point_jyz': marker('fuel', red),
  'car/car_point_psd': marker('drop', grey),
  'car/car_point_jsd': marker('drop', theme),
  'car/car_point_tcc': marker('truck', theme),
  'car/car_point_tcd': marker('truck', grey),
  'car/car_point_zzz': marker('refresh', green),
  'car/car_point_fdc': marker('grid', grey),
  'car/car_point_syd1': marker('bin', green),
  'car/car_point_syd2': marker('bin', orange),
  'car/car_point_gray': marker('bin', grey),
  'car/car_point_light_green': marker('bin', '#8CD9BB'),
  'car/car_point_green': marker('bin', green),
  'car/car_event_point': marker('alarm', orange),
  'sanitation-env/map_toilets': marker('toilet', theme),
  ...site('sanitation-env/map_toilets2', 'sanitation-env/map_toilets_green', 'toilet'),
  ...site('sanitation-env/map_transfer_station2', 'sanitation-env/map_transfer_station', 'refresh'),
  ...site('sanitation-env/map_garbage_station_gray', 'sanitation-env/map_garbage_station_green', 'bin'),
  'sanitation-env/map_garbage_station': marker('bin', theme),
  'sanitation-env/map_park': marker('truck', theme),
  'sanitation-env/map_add_water': marker('drop', theme),
  'sanitation-env/map_add_oil': marker('fuel', orange),
  'sanitation-env/map_love_station': marker('heart', red),
  'sanitation-env/map_ludeng': marker('lamp', orange),
  ...site('sanitation-env/map_tip2', 'sanitation-env/map_tip', 'truck'),
  ...site('default/inspection-location-gray', 'default/inspection-location-green', 'pin'),
  ...site('default/inspection-point-gary', 'default/inspection-point', 'check'),
  'default/inspection-bjy': badge('user', theme),
  ...site('car/car_point_gray', 'car/car_point_green', 'bin'),
  ...bins('car/car_point_syd_lx', '#A3A3A3'),
  ...bins('car/car_point_syd_jjym', '#FF9411'),
  ...bins('car/car_point_syd_ljym', '#FF2525'),
  ...person('default/personal_bjy', 'user', green),
  ...person('default/personal_zg', 'star', theme),
  ...person('default/personal_dc', 'eye', orange),
  'board/board_ddbjc': badge('sweeper', theme),
  'board/asset-car': badge('truck', theme),
  'board/asset-ss': badge('home', green),
  'board/asset-tools': badge('wrench', orange),
  'board/asset-equ': badge('gear', '#7B61FF'),
  'board/asset-other': badge('grid', grey),
  'mobile-station/mobile_station_map1': marker('alarm', red),
  'mobile-station/mobile_station_map2': marker('bin', theme),
  'mobile-station/mobile_station_gzjl': badge('list', theme),
  'mobile-station/mobile_station_falut': badge('alarm', orange),
  'mobile-station/mobile_station_qsfx': badge('chart', green),
  ...Object.fromEntries(
    Object.entries(stationSigns).map(([name, glyph]) => [`mobile-station/${name}`, icon(glyph, '#000000')]),
  ),
}

/** Pictures as wide as the screen. */
export const wide = { 'board/platform-usage': usage }
