/*
 * Runs the shared page test on answers that lack their lists.
 */
import { testEveryPage } from './every-page'

testEveryPage({ path: '', lacks: 'lists' })
