import { system } from '@/device'
import { APIProfile } from '@/network/apis/profile'

/** Whether the installed version is at least the published one. What cannot be compared counts as old. */
export function isCurrent(installed: string, published = ''): boolean {
  if (!installed || !published) return false
  const [own, newest] = [installed, published].map((version) => version.split('.'))
  for (let index = 0; index < Math.min(own!.length, newest!.length); index++) {
    const [part, other] = [parseInt(own![index]!), parseInt(newest![index]!)]
    if (Number.isNaN(part) || Number.isNaN(other)) return false
    if (part !== other) return part > other
  }
  return own!.length >= newest!.length
}

/** What has been published for this kind of phone. */
export const publishedVersion = async () =>
  (await APIProfile.appVersion({ type: system.os === 'ios' ? 1 : 2, appType: 2 })).data

/** The published version, where the installed one is older. */
export async function checkAppUpdate() {
  const data = await publishedVersion()
  return data && !isCurrent(system.appVersion, data.appVersion) ? data : undefined
}
