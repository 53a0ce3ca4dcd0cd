/**
 * Takes what the user chose last: what a scanned code belongs to can come after they have chosen something else. With
 * `subject` it is chosen for something, and counts for nothing else.
 */
export function latestChoice<T>(take: (chosen: T) => void, subject: () => unknown = () => undefined) {
  let asked = 0
  let taken = 0
  return async (answer: Promise<T | undefined>) => {
    const own = ++asked
    const ownSubject = subject()
    const chosen = await answer
    if (chosen === undefined || own < taken || ownSubject !== subject()) return
    taken = own
    take(chosen)
  }
}
