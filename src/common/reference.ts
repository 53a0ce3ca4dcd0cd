import type { FileId } from '@/store'
import { $util } from './js/util'

/** The platform keeps some references as JSON text; one that is missing or damaged refers to nothing. */
export function readReference(reference?: string): Record<string, string> {
  try {
    return (JSON.parse(reference ?? '') as Record<string, string> | null) ?? {}
  } catch {
    return {}
  }
}

/** What a reference says in one of its fields; some are stored as plain text, which stands for itself. */
export const textOf = (reference: unknown, field = 'name') => {
  const text = String(reference ?? '')
  return $util.isObject(text) ? (readReference(text)[field] ?? '') : text
}

export const referenceText = (reference: string | undefined, field: string) => readReference(reference)[field] || '--'

/** Attachments are kept as ids, or as records that hold them. */
export const fileIds = (files?: readonly FileId[]) =>
  (files ?? []).map((file) => (typeof file === 'object' ? file.infraFileId : file))

/** It keeps several ids in one text, with commas between them. */
export const splitIds = (ids = '') => ids.split(',').filter(Boolean)
