import type { InjectionKey } from 'vue'

/** What lies over a map and hides a part of it. */
export const coversKey: InjectionKey<() => readonly Element[]> = Symbol('covers of the map')
