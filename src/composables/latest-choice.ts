/** Takes what the user chose last: what a scanned code belongs to can come after they have chosen something else. */
export function latestChoice<T>(take: (chosen: T) => void) {
  let asked = 0
  let taken = 0
  return async (answer: Promise<T | undefined>) => {
    const own = ++asked
    const chosen = await answer
    if (chosen === undefined || own < taken) return
    taken = own
    take(chosen)
  }
}
