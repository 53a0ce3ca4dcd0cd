import { testEveryPage } from './every-page'

// Every page says so when the platform fails.
testEveryPage({ path: '', status: 503 })
