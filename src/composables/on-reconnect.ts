import { onScopeDispose, ref, watch } from 'vue'
import { onNetworkChange } from '@/device'

const returns = ref(0)

/** The same person has signed in again: the pages that were left open can have what they were refused meanwhile. */
export const noteReturn = () => void returns.value++

/** Runs each time the network or the login returns, until the page or component that called it is gone. */
export function onReconnect(listener: () => void) {
  onScopeDispose(onNetworkChange((isOnline) => isOnline && listener()))
  watch(returns, () => listener())
}
