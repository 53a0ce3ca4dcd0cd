/*
 * Shows the device name and the time of a clip from the query string, then plays the recording
 * through a vendor's websocket. Vendors other than 21 and 40, and those without an account in the
 * settings, end in the failure message.
 */
import { dayOf } from '@/common/period'
import { playFlv } from '@/components/media/flv-player'
import { randomId } from '@/device'
import { settings } from '@/settings'
import { socketVendor } from './vendor-addresses'
import { clipTimes, videoFailure } from './video'

/** A page of its own that plays one recording, for those who hand over its address. */
const query = new URLSearchParams(location.search.replace(/\+/g, '%2B'))
const read = (name: string) => query.get(name) ?? ''

const clip = { deviceName: read('deviceName'), startTime: read('startTime'), stopTime: read('stopTime') }
document.querySelector('#equName')!.textContent = clip.deviceName || '-'
document.querySelector('#date')!.textContent = `${dayOf(clip.startTime)} ${clipTimes(clip)}`

const vendor = Number(read('thirdSys'))
const account = [21, 40].includes(vendor) ? settings.videoServers[vendor] : ''
if (account) {
  const uuid = randomId()
  const camera = { equipmentNo: read('deviceSerial'), channelNo: read('channelNo') }
  const url = socketVendor.recorded(account.split(','), uuid, camera, clip)
  // The farewell carries the same uuid as the address, so it names this very stream.
  const stream = { url, farewell: { cmd: 'his_tmn_ctr', uuid, ctr: 2 } }
  // The callback uses stop, so it may run only after playFlv has returned.
  const stop = playFlv(document.querySelector('video')!, stream, () => {
    stop()
    alert(videoFailure.errMsg)
  })
  addEventListener('pagehide', stop)
} else {
  alert(videoFailure.errMsg)
}
