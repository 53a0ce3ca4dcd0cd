/**
 * Maps the prefix of a tag to a directory below src.
 */
export declare const homes: Record<string, string>
