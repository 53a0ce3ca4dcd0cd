import { storage } from '@/device'
import { settings } from '@/settings'

/** Every address that the app needs. The chosen server is read anew each time, so a change counts at once. */
export const networkEnve = {
  baseURL() {
    const basic = storage.get<string>('ServiceIPKey') || settings.servers[0]!.url
    return { basic, image: `${basic}/admin-api/infra/file/get` }
  },
  api: () => ({ admin: '/admin-api', app: '/app-api' }),
  imageBaseUrl: () => settings.pictureServer,
  productURLs: () => settings.servers.map((server) => ({ ...server })),
}

/** Where a stored file is shown from. */
export const fileUrl = (id: string | number) => `${networkEnve.baseURL().image}/${id}`

const pictureUrl = (path: string, type = 'png') => `${networkEnve.imageBaseUrl()}app/${path}.${type}`
const picture = (path: string) => () => pictureUrl(path)

/** Somebody's photo; who has none, or the photo 0, is shown as everybody. */
export const portraitUrl = (photoFileId?: string | number) =>
  photoFileId && String(photoFileId) !== '0' ? fileUrl(photoFileId) : pictureUrl('default/default_user')

/** Fixed pictures that several pages show. */
export const ServerImage = {
  of: pictureUrl,
  arrowDown: picture('default/default_arrow_down'),
  calendar: picture('default/calendar'),
  satellite: picture('default/satellite'),
  satelliteWhite: picture('default/satellite_white'),
  attendanceNormal: picture('personal_manager/attendance_normal'),
  attendanceNormalWhite: picture('personal_manager/attendance_normal_white'),
  attendanceToday: picture('personal_manager/attendance_today'),
  attendanceTodayWhite: picture('personal_manager/attendance_today_white'),
  attendanceOvertime: picture('personal_manager/attendance_overtime'),
  attendanceOvertimeWhite: picture('personal_manager/attendance_overtime_white'),
  attendanceRest: picture('personal_manager/attendance_rest'),
  attendanceRestWhite: picture('personal_manager/attendance_rest_white'),
  attendanceErrorRed: picture('personal_manager/attendance_error_red'),
  attendanceErrorWhite: picture('personal_manager/attendance_error_white'),
  attendanceLeave: picture('personal_manager/attendance_leave'),
  attendanceLeaveWhite: picture('personal_manager/attendance_leave_white'),
}
