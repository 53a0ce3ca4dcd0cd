import { scanFor } from '@/composables/scan-for'
import { APIPersonal, type StaffEquipment } from '@/network/apis/personal'
import { openPage } from '@/runtime'

const home = '/pages/subpages/personal-manager/equ-bind'
export const bindingList = `${home}/equ-bind-list`

/** Scans a badge, or whom one is for, and opens the form for both. */
export async function bindScanned() {
  const code = await scanFor(async (text) => text)
  if (code) openPage(`${home}/add-equ-bind`, { code: JSON.stringify(code) })
}

export const openEquipment = (data: StaffEquipment) => openPage(`${home}/equ-bind-detail`, { data })

/** Whether it is in use, as a card says it. */
export const useState = ({ useCount = 0 }: StaffEquipment) =>
  Number(useCount) > 0 ? { type: 1, title: '使用中' } : { type: 3, title: '未使用' }

/** Everything that somebody has, however many pages that takes. */
export async function equipmentOf(staffId: string | number): Promise<StaffEquipment[]> {
  const pageSize = 100
  const all: StaffEquipment[] = []
  for (let pageNo = 1; ; pageNo++) {
    const { list = [] } = (await APIPersonal.equBindList({ pageNo, pageSize, staffId })).data ?? {}
    all.push(...list)
    if (list.length < pageSize) return all
  }
}
