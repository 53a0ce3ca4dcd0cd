import { $util } from '@/common/js/util'
import { networkEnve, ServerImage } from '@/network/config'
import { toast } from '@/runtime'
import { store } from '@/store'

/** What every template may use without importing it. */
export const pageServices = {
  $util,
  $toast: toast,
  $store: store,
  $networkEnve: networkEnve,
  $serverImage: ServerImage,
}

type PageServices = typeof pageServices

declare module 'vue' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type -- the way Vue learns of global properties
  interface ComponentCustomProperties extends PageServices {}
}
