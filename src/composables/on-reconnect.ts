import { onScopeDispose } from 'vue'
import { onNetworkChange } from '@/device'

/** Runs each time the network returns, until the page or component that called it is gone. */
export const onReconnect = (listener: () => void) =>
  onScopeDispose(onNetworkChange((isOnline) => isOnline && listener()))
