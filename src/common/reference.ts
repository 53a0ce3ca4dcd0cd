/** The platform keeps some references as JSON text; a field of one, or "--" when it is missing or damaged. */
export function referenceText(reference: string | undefined, field: string): string {
  try {
    const record = JSON.parse(reference ?? '') as Record<string, string> | null
    return record?.[field] || '--'
  } catch {
    return '--'
  }
}
