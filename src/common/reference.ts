/** The platform keeps some references as JSON text; one that is missing or damaged refers to nothing. */
export function readReference(reference?: string): Record<string, string> {
  try {
    return (JSON.parse(reference ?? '') as Record<string, string> | null) ?? {}
  } catch {
    return {}
  }
}

export const referenceText = (reference: string | undefined, field: string) => readReference(reference)[field] || '--'
