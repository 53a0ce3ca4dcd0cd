import { computed, ref, type Ref } from 'vue'
import { mentionFailure } from '@/common/failure'
import { filled, textFields } from '@/common/js/util'
import type { Place } from '@/components/form/place-cell.vue'
import { uploadPhotos, type Photo } from '@/composables/photos'
import { useLatest } from '@/composables/use-latest'
import { useSubmit } from '@/composables/use-submit'
import type { Params } from '@/network/request'
import type { Id } from '@/store'

/** How the platform keeps a site. */
export interface SiteStore<F extends object = object> {
  load(parameter: Params): Promise<{ data?: object }>
  save(record: Params): Promise<unknown>
  /** What has to be there before its form can be made. */
  prepare?(): Promise<unknown>
  /** What a new site begins with. Pictures are photos until they are sent. */
  begin(): F
  /** What the form takes from a stored site beside its texts and pictures. */
  take?(stored: object): Partial<F>
  /** What is asked for to go with the site, which can do without it where it is not required. */
  complete?(form: F): Promise<Partial<F>>
  /** The fields with its latitude, longitude and address. */
  place: readonly [lat: string, lng: string, address: string]
  radius?: string
  pictures: readonly string[]
  required: readonly string[]
  /** Fields that are only shown. */
  shown?: readonly string[]
}

/** The form of a site, which is new when it has no id. A stored one is loaded before it can be changed, or sent. */
export function useSiteForm<F extends object>(site: SiteStore<F>, id?: Id, isViewed = false) {
  const form = ref(site.begin()) as Ref<F>
  const fields = form as Ref<Record<string, unknown>>

  const stored = useLatest(async () => {
    const prepared = site.prepare?.()
    await (isViewed ? prepared?.catch(mentionFailure) : prepared)
    if (!id) return (form.value = site.begin())
    const { data } = await site.load({ id })
    if (!data) return undefined
    const ids = data as Record<string, Id[] | undefined>
    const pictures = site.pictures.map((field) => [field, (ids[field] ?? []).map((id): Photo => ({ id }))])
    // What the record lacks stays absent: an empty text would take its place on the platform.
    form.value = { ...textFields(data, site.begin()), ...Object.fromEntries(pictures), ...site.take?.(data) } as F
    return data
  })
  const rest = useLatest(
    async () => (stored.data && !isViewed ? site.complete?.(form.value) : undefined),
    [() => stored.data],
  )

  const place = computed({
    get(): Place {
      const [lat, lng, address] = site.place.map((field) => String(fields.value[field] ?? ''))
      return { lat: lat!, lng: lng!, address: address! }
    },
    set({ lat, lng, address }) {
      for (const [index, value] of [lat, lng, address].entries()) fields.value[site.place[index]!] = value
    },
  })

  const record = computed(() => ({ ...fields.value, ...rest.data }))
  const required = [...site.required, ...site.place.slice(0, 2)]
  const isReady = computed(() => filled<Record<string, unknown>>(record.value, required))

  const submit = useSubmit({
    awaits: () => [rest],
    async send() {
      const pictures = await Promise.all(
        site.pictures.map(async (field) => [field, await uploadPhotos(fields.value[field] as Photo[])]),
      )
      const shown = (site.shown ?? []).map((field) => [field, undefined])
      return site.save({ ...record.value, ...Object.fromEntries([...pictures, ...shown]) })
    },
    about: () => id,
    leave: { after: 500 },
  })

  return { form, place, stored, rest, isReady, submit }
}
