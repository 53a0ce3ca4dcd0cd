import { reactive, ref, shallowRef } from 'vue'
import { APIMainte, type MainteRule } from '@/network/apis/mainte'
import type { Id } from '@/store'

/** The rules of a model, of which a maintenance covers some. */
export function useRules(modelId: () => Id | undefined) {
  const all = shallowRef<MainteRule[]>([])
  const chosen = ref<Id[]>([])

  /** Without a choice of their own all of them are chosen. */
  async function load(ids?: Id[]) {
    const id = modelId()
    const rules = id ? ((await APIMainte.mainteRuleByModel({ id })).data?.fields ?? []) : []
    if (id !== modelId()) return
    all.value = rules
    chosen.value = ids ?? rules.map((rule) => rule.id)
  }

  /** Marked rules and the others are never chosen together. */
  function toggle(rule: MainteRule) {
    const kept = all.value.filter(
      (other) => Boolean(other.dflag) === Boolean(rule.dflag) && (other === rule) !== chosen.value.includes(other.id),
    )
    chosen.value = kept.map(({ id }) => id)
  }

  return reactive({ all, chosen, load, toggle })
}
