import { choose } from '@/runtime'

/** Lets the user pick one entry of a short list; undefined when they cancelled. */
export async function pickOne<T extends object>(
  entries: readonly T[],
  modelName: keyof T & string,
): Promise<T | undefined> {
  const chosen = await choose<T | ''>('/pages/common/popup/BottomSheet', { data: entries, modelName }, 'popupClose')
  return chosen || undefined
}
