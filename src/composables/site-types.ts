import { APISanitationEnv, type SiteType } from '@/network/apis/sanitation-env'
import { listOnce, pickFrom } from './pick-one'

/** Types of site, all or those that serve as one of the kinds. Whoever offers them asks for them once. */
export function siteTypes(kinds?: readonly number[]) {
  const isWanted = ({ assetExtend = [] }: SiteType) =>
    !kinds || assetExtend.some((kind) => kinds.includes(Number(kind)))
  const load = listOnce(async () => ({ data: ((await APISanitationEnv.equType()).data ?? []).filter(isWanted) }))
  return () => pickFrom(load, 'typeName', undefined, '暂无环卫设施类型')
}
