const fields = new Set(__NUMBER_FIELDS__)

/**
 * A platform that writes its long ids as texts may write all numbers so. What the tables in `apis/` call a number becomes one
 * as the answer arrives, so that pages can count and compare; it is shown just as it came.
 */
export const asTyped = (field: string, value: unknown) =>
  typeof value === 'string' && fields.has(field) && String(Number(value)) === value ? Number(value) : value
