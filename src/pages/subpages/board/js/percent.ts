/** A share of 1 as whole percent. */
export const percentOf = (share?: number | null) => Math.round(100 * (share ?? 0))
