import { showFailure } from '@/common/failure'
import { requestPermissions } from '@/common/js/permission-desc'
import { scanCode } from '@/device'
import { stay, toast } from '@/runtime'

/**
 * Scans a code and finds what it belongs to; undefined when there was none, and when it belongs to nothing, which is said.
 * Where the code may come from a picture too, nobody has to allow the camera first.
 */
export async function scanFor<T>(
  find: (code: string) => Promise<T | undefined>,
  unknown?: string,
  mayBePicture = false,
) {
  if (!mayBePicture && !(await requestPermissions('CAMERA'))) return undefined
  const code = await scanCode({ onlyFromCamera: !mayBePicture })
  if (!code) return undefined
  try {
    const found = await find(code).finally(toast.loading())
    if (found === undefined && unknown) toast.info(unknown)
    return found
  } catch (error) {
    showFailure(error)
    return undefined
  }
}

/** What a scan finds in order to open it: nothing once the user has turned to another page. */
export async function scanToOpen<T>(find: (code: string) => Promise<T | undefined>, unknown?: string) {
  const isStill = stay()
  const found = await scanFor(find, unknown)
  return isStill() ? found : undefined
}
