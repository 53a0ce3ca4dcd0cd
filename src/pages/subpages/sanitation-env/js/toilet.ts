import { areasText } from '@/common/site'
import type { Photo } from '@/composables/photos'
import { APICar } from '@/network/apis/car'
import { APISanitationEnv, type Toilet } from '@/network/apis/sanitation-env'
import type { Id } from '@/store'
import type { SiteStore } from './use-site-form'

/** A public toilet as a form holds it. */
const newToilet = () => ({
  id: '',
  toiletsType: '',
  name: '',
  field2: '',
  field3: '',
  field4: '',
  field5: '',
  deep: '150',
  mountLocInfoLat: '',
  mountLocInfoLng: '',
  mountLocInfo: '',
  district: [] as Id[],
  /** What these areas are called. */
  districtName: '',
  empUserId: '',
  managerUserId: '',
  assetInfoImg: [] as Photo[],
  field7: [] as Photo[],
  sanitationStatus: '1',
  fromId: '6',
  groupId: '' as Id,
  assetTypeId: '' as Id,
})
export type ToiletForm = ReturnType<typeof newToilet>

export const toiletStore: SiteStore<ToiletForm> = {
  load: APISanitationEnv.getToiletsDetail,
  save: APISanitationEnv.createToilets,
  begin: newToilet,
  take: (toilet: Toilet) => ({ district: toilet.district ?? [], districtName: areasText(toilet) }),
  /** The type is the record's own or else the first one, and brings its group of fields. */
  async complete(toilet) {
    const { assetTypeId } = toilet
    const types = (await APISanitationEnv.equType(13)).data ?? []
    const type = assetTypeId ? types.find(({ id }) => String(id) === String(assetTypeId)) : types[0]
    if (!type) return {}
    toilet.assetTypeId = type.id
    const { data: groups } = await APICar.getFieldGroupListByAssetType({ code: type.typeCode })
    return { groupId: groups?.[0]?.id ?? '' }
  },
  place: ['mountLocInfoLat', 'mountLocInfoLng', 'mountLocInfo'],
  radius: 'deep',
  pictures: ['assetInfoImg', 'field7'],
  required: ['toiletsType', 'name', 'deep'],
  shown: ['districtName'],
}
