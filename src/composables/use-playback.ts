import { computed, reactive, ref, shallowRef, watch, type Ref } from 'vue'
import type { Point } from '@/common/places'

/** How long the way from one fix to the next takes, in milliseconds. */
export const speeds = [400, 350, 300, 250, 200, 150, 100, 50].map((duration, index) => ({
  name: `${index + 1}X`,
  duration,
}))

/**
 * Plays a way fix by fix, and rests at its beginning when the last one has been reached. `glide` moves what is watched
 * and resolves on arrival.
 */
export function usePlayback<T extends Point>(
  fixes: Readonly<Ref<readonly T[]>>,
  glide: (to: T, duration: number) => Promise<void> | undefined,
  speed = ref(speeds[0]!),
) {
  const index = ref(0)
  const isPlaying = ref(false)
  const current = shallowRef<T>()
  let run = 0

  function goTo(next: number, duration: number) {
    const fix = fixes.value[next]
    index.value = next
    current.value = fix
    return fix && glide(fix, duration)
  }

  function pause() {
    run++
    isPlaying.value = false
  }

  function rewind() {
    pause()
    void goTo(0, speed.value.duration)
  }

  async function play() {
    const own = ++run
    isPlaying.value = true
    for (let next = index.value; next < fixes.value.length; next++) {
      await goTo(next, speed.value.duration)
      if (own !== run) return
    }
    rewind()
  }

  watch(fixes, () => {
    pause()
    index.value = 0
    current.value = undefined
  })

  return reactive({
    index,
    isPlaying,
    speed,
    /** The fix that is being shown. */
    current: computed(() => current.value),
    length: computed(() => fixes.value.length),
    play,
    pause,
    /** Stands at a fix at once; a way that was led to its end starts over. */
    seek(next: number, isLetGo: boolean) {
      pause()
      if (isLetGo && next >= fixes.value.length - 1) rewind()
      else void goTo(next, 10)
    },
    setSpeed(chosen: (typeof speeds)[number]) {
      speed.value = chosen
      void play()
    },
  })
}

/** What the control bar needs of it. */
export type Playback = Omit<ReturnType<typeof usePlayback>, 'current'>
