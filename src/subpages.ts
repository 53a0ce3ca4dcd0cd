import { pageTable, type PageModule } from '@/runtime/page-table'

/** The pages of the app's areas. */
export const subpages = pageTable(
  import.meta.glob<PageModule>(['./pages/subpages/**/*.vue', '!./pages/subpages/*/components/**']),
)
