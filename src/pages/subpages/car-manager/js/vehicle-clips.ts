import dayjs from 'dayjs'
import { onScopeDispose, shallowRef } from 'vue'
import { APICar, type CarNode, type VideoClip } from '@/network/apis/car'
import { connectHub } from './hub'
import { videoFailure, type Span } from './video'

interface MediaList {
  MediaListItems?: { StartTime: string; EndTime: string }[]
}

/** Some vehicles send the list of their recordings themselves, through a hub; each list replaces the one before. */
export function useVehicleClips({ name, deviceNum, deviceNumVideo, videoChannelInfo = {} }: CarNode, server: string) {
  const clips = shallowRef<VideoClip[]>()
  let asked: Span = ['', '']
  let arrive = () => {}
  let hub: ReturnType<typeof connectHub> | undefined
  onScopeDispose(() => hub?.close())

  function HandlerVehiclePlayList([list]: MediaList[]) {
    if (!list) return
    // A list may still belong to the span that was asked for before.
    clips.value = (list.MediaListItems ?? [])
      .map((item) => ({ deviceName: name, startTime: item.StartTime, stopTime: item.EndTime }))
      .filter(({ startTime, stopTime }) => !dayjs(startTime).isAfter(asked[1]) && !dayjs(stopTime).isBefore(asked[0]))
    arrive()
  }

  /** Ends when the first list has come, or when the vehicle seems to have no reception. */
  async function ask(span: Span) {
    asked = span
    clips.value = undefined
    // The connection may have been lost since the last question, or never have been made.
    hub?.close()
    const { connected, invoke } = (hub = connectHub(`http://${server}:10005/signalr`, 'GpsHub', {
      HandlerVehiclePlayList,
    }))
    // The vehicle sends its list once, to those who are connected.
    await connected.catch(() => {
      throw videoFailure
    })
    const [StartTime, EndTime] = span
    const slots = [1, 2, 3, 4, 5, 6] as const
    const { data: isAccepted } = await APICar.yxSearchMediaListDistribute({
      PhoneNum: videoChannelInfo.deviceNum,
      MediaType: 1,
      CodeType: 1,
      CmdType: 8,
      StartTime,
      EndTime,
      ChanelId: slots.map((slot) => videoChannelInfo[`pointChannel${slot}`]).find(Boolean) ?? 0,
    })
    if (!isAccepted) return
    await invoke('subVehicleVideoPlay', deviceNum || deviceNumVideo)
    await new Promise<void>((resolve) => {
      arrive = resolve
      setTimeout(resolve, 20_000)
    })
  }
  return { clips, ask }
}
