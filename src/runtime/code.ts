import { toast } from './layers'
import { say } from './message'
import { isReplaced, replaced } from './page-table'
import { stay } from './stack'

let latest = 0

/**
 * Brings code that a tap needs for the first time. Without reception the user is told so, and the next tap tries again.
 * What comes late is of no use once they have turned to something else.
 */
export async function bringCode<T>(load: () => Promise<T>): Promise<T | undefined> {
  const own = ++latest
  const isHere = stay()
  const isStill = () => own === latest && isHere()
  try {
    const code = await load().finally(toast.loading())
    return isStill() ? code : undefined
  } catch {
    if (!isStill()) return undefined
    say('加载失败，请检查网络')
    const tell = (isOld: boolean) => isOld && isStill() && say(replaced)
    isReplaced().then(tell, () => {})
    return undefined
  }
}
