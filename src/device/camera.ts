import { drawPicture } from './pictures'

type Facing = 'environment' | 'user'

/** What the torch needs is missing from the browser's types. */
type TorchConstraint = MediaTrackConstraintSet & { torch: boolean }

export interface LiveCamera {
  /** Takes a picture; answers where it is. */
  snapshot(): Promise<string>
  switchCamera(): Promise<void>
  setTorch(on: boolean): Promise<void>
  stop(): void
}

/** Shows the camera in a video element until it is stopped. Fails when there is none or it may not be used. */
export async function openCamera(video: HTMLVideoElement, facing: Facing = 'environment'): Promise<LiveCamera> {
  let stream: MediaStream | undefined
  let stopped = false

  const stop = () => stream?.getTracks().forEach((track) => track.stop())

  async function start() {
    stop()
    stream = await navigator.mediaDevices.getUserMedia({
      video: { facingMode: facing, width: { ideal: 1920 }, height: { ideal: 1080 } },
    })
    // The page may have closed while the camera was starting.
    if (stopped) return stop()
    video.srcObject = stream
    video.muted = video.playsInline = true
    await video.play()
  }

  await start()
  return {
    snapshot: () => drawPicture(video.videoWidth, video.videoHeight, (context) => context.drawImage(video, 0, 0), 0.9),
    async switchCamera() {
      facing = facing === 'user' ? 'environment' : 'user'
      await start()
    },
    async setTorch(torch) {
      await stream?.getVideoTracks()[0]?.applyConstraints({ advanced: [{ torch } as TorchConstraint] })
    },
    stop() {
      stopped = true
      stop()
      video.srcObject = null
    },
  }
}
