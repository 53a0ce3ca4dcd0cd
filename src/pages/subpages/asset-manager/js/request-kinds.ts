/*
 * Holds the wording, requests, field names and rows for the two kinds of asset request, so that
 * one piece of code can serve both by looking up its kind. `requestPage` builds the page addresses
 * from the same kind.
 */
import { dictTypes } from '@/common/js/dictionary'
import type { DetailRow } from '@/components/detail/rows'
import { APIAsset, type RequestedAsset } from '@/network/apis/asset'
import type { Params } from '@/network/request'

/**
 * These words are also part of the page paths, so renaming one changes the addresses that
 * `requestPage` builds.
 */
export type RequestKind = 'use' | 'return'

const home = '/pages/subpages/asset-manager'

interface Kind {
  word: string
  /** When the assets stand at their new place. */
  after: string
  add: (request: Params) => Promise<unknown>
  /**
   * Both kinds share the type of the use request, so the answer for a return has to fit it too.
   */
  detail: typeof APIAsset.assetUseDetail
  /**
   * This and the next two are names of fields, not their contents.
   */
  person: 'useUserName' | 'returnUserName'
  department: 'useDeptName' | 'returnDeptName'
  assets: 'consumingDetailRespVOList' | 'returnDetailRespVOList'
  assetRows: DetailRow<RequestedAsset>[]
}

/** Taking assets and bringing them back run alike; this is all that differs. */
export const requestKinds: Record<RequestKind, Kind> = {
  use: {
    word: '领用',
    after: '领用后',
    add: APIAsset.assetUseAdd,
    detail: APIAsset.assetUseDetail,
    person: 'useUserName',
    department: 'useDeptName',
    assets: 'consumingDetailRespVOList',
    assetRows: [
      ['领用人', 'useUserName'],
      ['领用时间', 'consumingTime'],
      ['领用后存放区域', 'areaName'],
      ['领用后存放位置', 'areaAdress'],
    ],
  },
  return: {
    word: '归还',
    after: '退库后',
    add: APIAsset.assetReturnAdd,
    detail: APIAsset.assetReturnDetail,
    person: 'returnUserName',
    department: 'returnDeptName',
    assets: 'returnDetailRespVOList',
    assetRows: [
      ['存放区域', 'areaName'],
      ['存放位置', 'areaAdress'],
      ['数量', 'num'],
      ['来源', 'fromId', { dict: dictTypes.assetInfoFrom }],
    ],
  },
}

/**
 * Folder and page share a name: 'use' and 'add' give
 * /pages/subpages/asset-manager/asset-use-add/asset-use-add.
 */
export const requestPage = (kind: RequestKind, name: 'add' | 'add-asset' | 'detail') =>
  `${home}/asset-${kind}-${name}/asset-${kind}-${name}`
