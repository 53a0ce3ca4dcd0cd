/** The words of an HTML text, for cards. */
export const plainText = (html?: string) => (html ?? '').replace(/<[^>]*>/g, '')
