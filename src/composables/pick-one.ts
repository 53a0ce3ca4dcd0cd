import { showFailure } from '@/common/failure'
import { choose, stay, toast, untouched } from '@/runtime'
import { dictEntries } from './login-data'

/** Lets the user pick one entry of a short list; undefined when they cancelled. */
export async function pickOne<T extends object>(
  entries: readonly T[],
  modelName: keyof T & string,
): Promise<T | undefined> {
  const chosen = await choose<T | ''>('/pages/common/popup/BottomSheet', { data: entries, modelName }, 'popupClose')
  return chosen || undefined
}

/**
 * One entry of a list that the platform loads; `all` stands for every one of them. A list that comes late opens over
 * nothing that the user has turned to meanwhile, nor does its failure show there.
 */
export async function pickFrom<T extends object>(
  load: () => Promise<{ data?: readonly T[] }>,
  modelName: keyof T & string,
  all?: T,
  empty = '暂无数据',
): Promise<T | undefined> {
  const [isHere, isUntouched] = [stay(), untouched()]
  const isStill = () => isHere() && isUntouched()
  try {
    const { data } = await load().finally(toast.loading())
    if (!isStill()) return undefined
    if (data?.length) return await pickOne(all ? [all, ...data] : data, modelName)
    toast.info(empty)
  } catch (error) {
    if (isStill()) showFailure(error)
  }
  return undefined
}

export const pickDict = (type: string) => pickFrom(async () => ({ data: await dictEntries(type) }), 'label')

/** A list that is asked for when it is first needed, and again until there is one. */
export function listOnce<T>(load: () => Promise<{ data?: readonly T[] }>) {
  let list: readonly T[] = []
  return async () => {
    if (!list.length) list = (await load()).data ?? []
    return { data: list }
  }
}
