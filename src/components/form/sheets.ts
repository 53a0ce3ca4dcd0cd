/*
 * Both sheets load their code when first opened, each separately.
 */
import { lazySheet } from '../chooser/lazy-sheet'

export const DateSheet = lazySheet(() => import('./date-sheet.vue'))
export const DateTimeSheet = lazySheet(() => import('./date-time-sheet.vue'))
