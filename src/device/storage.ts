const own = 'device:'

function read<T>(key: string): T | undefined {
  try {
    return JSON.parse(localStorage.getItem(key) ?? 'null') ?? undefined
  } catch {
    return undefined
  }
}

function write(key: string, value: unknown) {
  try {
    localStorage.setItem(key, JSON.stringify(value))
  } catch (error) {
    // The phone is full; the app goes on with what it has in memory.
    console.warn('not stored:', key, error)
  }
}

/** Key-value storage that survives the app. Damaged values read as missing. */
export const storage = {
  get: read,
  set: write,
  remove: (key: string) => localStorage.removeItem(key),
  /** Removes everything but the named keys and what the phone layer keeps for itself. */
  clear(kept: readonly string[] = []) {
    for (const key of Object.keys(localStorage))
      if (!key.startsWith(own) && !kept.includes(key)) localStorage.removeItem(key)
  },
  own: <T>(key: string) => read<T>(own + key),
  keep: (key: string, value: unknown) => write(own + key, value),
}
