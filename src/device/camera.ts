import { drawPicture } from './pictures'

type Facing = 'environment' | 'user'

/** What the torch needs is missing from the browser's types. */
type TorchConstraint = MediaTrackConstraintSet & { torch: boolean }

export interface LiveCamera {
  /** Takes a picture; answers where it is. */
  snapshot(): Promise<string>
  setTorch(on: boolean): Promise<void>
  stop(): void
}

/** Whether a camera that did not open has been refused; otherwise there is none, or another app holds it. */
export const isCameraRefused = (error: unknown) => (error as Error).name === 'NotAllowedError'

/** Shows the camera in a video element until it is stopped, or lost to another app. */
export async function openCamera(
  video: HTMLVideoElement,
  facing: Facing = 'environment',
  onLost = () => {},
): Promise<LiveCamera> {
  const stream = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: facing, width: { ideal: 1920 }, height: { ideal: 1080 } },
  })
  const [track] = stream.getVideoTracks()
  const stop = () => {
    track!.stop()
    video.srcObject = null
  }
  track!.onended = onLost
  video.srcObject = stream
  video.muted = video.playsInline = true
  try {
    await video.play()
  } catch (error) {
    stop()
    throw error
  }
  return {
    snapshot: () => drawPicture(video.videoWidth, video.videoHeight, (context) => context.drawImage(video, 0, 0), 0.9),
    setTorch: (torch) => track!.applyConstraints({ advanced: [{ torch } as TorchConstraint] }),
    stop,
  }
}
