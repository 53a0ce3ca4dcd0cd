import { storage } from '@/device'

/** 1 is the plain edition, 2 the one made for a customer, whose own pages end in "-kx". */
export type Edition = '1' | '2'

/** Some entry pages keep their edition for those that follow; where none is kept, the default is the page's own. */
export const keepEdition = (edition: string) => storage.set('pageFrom', edition)
export const keptEdition = (otherwise: Edition) => String(storage.get('pageFrom') ?? otherwise) as Edition

/** The address of a page that both editions have. */
export const editionPath = (path: string, edition: string) => (edition === '2' ? `${path}-kx` : path)
