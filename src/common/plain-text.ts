/** The words of an HTML text, for cards. A text field reads its codes, and takes nothing else for HTML. */
export const plainText = (html?: string) =>
  Object.assign(document.createElement('textarea'), { innerHTML: (html ?? '').replace(/<[^>]*>/g, '') }).value.trim()
