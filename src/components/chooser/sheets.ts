/*
 * Its code is loaded on first opening, not with this module.
 */
import { lazySheet } from './lazy-sheet'

export const OrgTree = lazySheet(() => import('./org-tree.vue'))
