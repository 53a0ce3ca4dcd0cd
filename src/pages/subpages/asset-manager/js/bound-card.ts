import { readReference } from '@/common/reference'
import type { BoundAssetCard } from '@/network/apis/asset'

/** A bound card with whoever and whatever it refers to beside its own fields. */
export function boundCard(card: BoundAssetCard) {
  const { name: headName, mobile: headPhone } = readReference(card.empUserId)
  const { name: creatorName, mobile: creatorPhone } = card.creatorUserInfo ?? {}
  const { lat, lng, address } = card.areaInfo ?? {}
  return { ...card, headName, headPhone, creatorName, creatorPhone, lat, lng, address }
}
export type BoundCard = ReturnType<typeof boundCard>
