/**
 * Reads the browser's own network state, and reports it at each change until the returned function
 * is called.
 */
export const isOnline = () => navigator.onLine

export function onNetworkChange(listener: (online: boolean) => void) {
  const report = () => listener(isOnline())
  addEventListener('online', report)
  addEventListener('offline', report)
  return () => {
    removeEventListener('online', report)
    removeEventListener('offline', report)
  }
}
