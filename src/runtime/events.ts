import { onScopeDispose } from 'vue'

/** Events that any page may send to any other; the names are the app's own. */
type Listener = (payload: never) => void
const listeners = new Map<string, Set<Listener>>()

export function emitApp(name: string, payload?: unknown) {
  for (const listener of [...(listeners.get(name) ?? [])]) (listener as (payload: unknown) => void)(payload)
}

/** Listens until the page or component that called it is gone. */
export function onAppEvent<T = void>(name: string, listener: (payload: T) => void) {
  const group = listeners.get(name) ?? new Set()
  listeners.set(name, group.add(listener as Listener))
  onScopeDispose(() => {
    group.delete(listener as Listener)
    if (!group.size) listeners.delete(name)
  })
}
