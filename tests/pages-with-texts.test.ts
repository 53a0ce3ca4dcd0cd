import { testSameWords } from './every-page'

// Some platforms write all their numbers as texts. These lines follow from codes that count only as numbers.
testSameWords({ path: '', writes: 'texts' }, /^$|^(剩余时间|已超时|未巡检)/)
