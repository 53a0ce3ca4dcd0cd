import { computed, onScopeDispose, reactive, ref, shallowReactive } from 'vue'
import { showFailure } from '@/common/failure'
import { toast } from '@/runtime'
import type { Id } from '@/store'
import type { CameraStream } from './video-sources'

interface Opening {
  open: (channelNo: Id) => Promise<CameraStream | undefined>
  isLasting?: boolean
}

/** A vehicle's cameras, of which one is watched. Every stream that was opened is ended, at the latest with the page. */
export function useCameras() {
  const channels = ref<Id[]>([0, 0, 0, 0, 0, 0])
  const chosen = ref(-1)
  const streams = shallowReactive(new Map<number, CameraStream>())
  const asked = shallowReactive(new Set<number>())
  const failed = shallowReactive(new Set<number>())
  let source: Opening
  let isGone = false

  function end(slot: number) {
    streams.get(slot)?.end?.()
    streams.delete(slot)
  }

  /** Asks for a camera's stream; what comes too late is ended at once. */
  async function open(slot: number) {
    if (streams.has(slot) || asked.has(slot)) return
    asked.add(slot)
    failed.delete(slot)
    try {
      const stream = await source.open(channels.value[slot]!)
      const isWanted = !isGone && (source.isLasting || slot === chosen.value)
      if (stream && isWanted) streams.set(slot, stream)
      else if (stream) stream.end?.()
      else if (!isGone && slot === chosen.value) toast.info('设备不在线')
    } catch (error) {
      failed.add(slot)
      if (!isGone) showFailure(error)
    }
    asked.delete(slot)
  }

  /** The watched camera can be tapped again when it has shown nothing. */
  function choose(slot: number) {
    if (!channels.value[slot]) return toast.info('设备不在线')
    if (slot !== chosen.value && !source.isLasting) end(chosen.value)
    chosen.value = slot
    void open(slot)
  }

  /** Asks for another stream: the address of one that broke may have expired. */
  function retry() {
    end(chosen.value)
    void open(chosen.value)
  }

  onScopeDispose(() => {
    isGone = true
    ;[...streams.keys()].forEach(end)
  })

  return reactive({
    channels,
    chosen,
    streams,
    choose,
    retry,
    open,
    stream: computed(() => streams.get(chosen.value)),
    loading: computed(() => asked.has(chosen.value)),
    failed: computed(() => failed.has(chosen.value)),
    /** Watches the first camera that there is. */
    start(found: readonly Id[], opening: Opening) {
      channels.value = [...found]
      source = opening
      const first = found.findIndex(Boolean)
      if (first >= 0) choose(first)
    },
  })
}
