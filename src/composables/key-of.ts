const keys = new WeakMap<object, number>()
let last = 0

/** The key of a row whose record has no id yet: the row stays its own when the one before it is deleted. */
export function keyOf(record: object): number {
  if (!keys.has(record)) keys.set(record, ++last)
  return keys.get(record)!
}
