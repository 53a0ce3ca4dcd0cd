import { settings } from '@/settings'
import type { VideoStream } from './stream'

declare global {
  interface Window {
    /** What the cloud service's script offers; it can answer how to end the picture. */
    playCamera?: (
      container: HTMLElement,
      token: string,
      address: string,
      width: number,
      height: number,
    ) => (() => void) | void
  }
}

const loadScript = () =>
  new Promise((onload, onerror) => {
    const script = document.createElement('script')
    document.head.append(Object.assign(script, { src: settings.cameraPlayer, onload, onerror }))
  })

let loading: Promise<unknown> | undefined
let cameras = 0

/** Brings the script when the first camera needs it, and answers what plays a camera in a frame. */
export async function cloudPlayer() {
  if (!window.playCamera) await (loading ??= loadScript().finally(() => (loading = undefined)))
  return (frame: HTMLElement, { url, token = '' }: VideoStream) => {
    const container = document.createElement('div')
    container.id = `camera-${++cameras}`
    frame.append(container)
    const end = window.playCamera!(container, token, url, frame.clientWidth, frame.clientHeight)
    return () => {
      end?.()
      container.remove()
    }
  }
}
