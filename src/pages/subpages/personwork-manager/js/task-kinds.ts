/** The kinds of inspection that have a tab of their own, in their order. */
export const taskKinds = [
  { title: '人员网格', taskType: 2 },
  { title: '公厕', taskType: 3 },
  { title: '中转站', taskType: 4 },
  { title: '垃圾驿站', taskType: 5 },
]
