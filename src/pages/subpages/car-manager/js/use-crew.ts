import { computed, reactive, shallowRef } from 'vue'
import { useLatest } from '@/composables/use-latest'
import { APICar, type Car } from '@/network/apis/car'
import type { StaffMember } from '@/network/apis/user-manager'
import { store } from '@/store'

type Driver = Pick<StaffMember, 'id' | 'name' | 'mobile'>

/**
 * Who drives which vehicle: the signed-in person, until another driver is chosen. With `usual`, the vehicle that the driver
 * usually takes is proposed ('1' one that needs fuel, '' any, 'own' the first of their own), and another driver brings
 * another vehicle along.
 */
export function useCrew(usual?: '1' | '' | 'own') {
  const person = shallowRef<Driver>()
  const driver = computed((): Driver => {
    const { id = '', realName: name = '', mobile } = store.state.userInfoModel
    return person.value ?? { id, name, mobile }
  })
  const driverId = () => driver.value.id

  /** Whoever has no usual vehicle chooses one; so does everybody when the question fails. */
  const proposed = useLatest(
    async (): Promise<Partial<Car> | undefined> => {
      if (usual === undefined || !driverId()) return undefined
      const question = { queryUserId: driverId(), ...(usual === 'own' ? {} : { queryType: '1', powerType: usual }) }
      const [car] = (await APICar.getAddOilCarList(question)).data ?? []
      return car && { ...car, assetId: car.id }
    },
    [driverId],
    { silent: true },
  )

  /** A record without a plate stands for no vehicle. */
  const chosen = shallowRef<Partial<Car>>()
  function takeDriver(next: Driver) {
    const before = driverId()
    if (usual !== undefined && before && String(next.id) !== String(before)) chosen.value = undefined
    person.value = next
  }
  const car = computed(() => chosen.value ?? proposed.data)

  return reactive({
    car,
    /** The driver for whom a vehicle is chosen; undefined where that is the signed-in person, or does not matter. */
    owner: computed(() => (usual === undefined ? undefined : person.value?.id)),
    /** As registrations send it. */
    fields: computed(() => ({
      assetId: car.value?.assetId ?? '',
      carNumber: car.value?.carNo ?? '',
      driverId: driver.value.id,
      driverName: driver.value.name,
      driverTel: driver.value.mobile ?? '',
    })),
    takeCar: ([car = {}]: readonly Partial<Car>[]) => void (chosen.value = car),
    takeDriver,
  })
}

export type Crew = ReturnType<typeof useCrew>
