/** Each project company has a district of its own, whose middle lies so many blocks east and north of the centre. */
export const companies: {
  id: number
  name: string
  shortName: string
  district: string
  middle: [east: number, north: number]
}[] = [
  { id: 1, name: '东城环境服务有限公司', shortName: '东城项目', district: '361022000000', middle: [0, 0] },
  { id: 2, name: '西城环境服务有限公司', shortName: '西城项目', district: '361023000000', middle: [-6, 0] },
  { id: 3, name: '滨江环境服务有限公司', shortName: '滨江项目', district: '361024000000', middle: [2, -6] },
]

/** Which company is next where things happen to all of them in turn, most of them to the largest. */
export const companyInTurn = (index: number) => [1, 2, 1, 3, 1][index % 5]!

/** The project company that cleans a place, so many blocks east and north of the centre. */
export const companyAt = (east: number, north: number) => companies[east < -3 ? 1 : north < -3 ? 2 : 0]!

export const departments = [
  { deptId: '1', parentId: '', deptName: '城市环境服务集团', companyId: 0 },
  { deptId: '10', parentId: '1', deptName: '东城项目部', companyId: 1 },
  { deptId: '11', parentId: '10', deptName: '机械作业车队', companyId: 1 },
  { deptId: '12', parentId: '10', deptName: '人工保洁一队', companyId: 1 },
  { deptId: '13', parentId: '10', deptName: '人工保洁二队', companyId: 1 },
  { deptId: '20', parentId: '1', deptName: '西城项目部', companyId: 2 },
  { deptId: '21', parentId: '20', deptName: '收运车队', companyId: 2 },
  { deptId: '22', parentId: '20', deptName: '保洁队', companyId: 2 },
  { deptId: '30', parentId: '1', deptName: '滨江项目部', companyId: 3 },
  { deptId: '31', parentId: '30', deptName: '滨江保洁队', companyId: 3 },
]

/** A department with all that belong to it. */
export const departmentsBelow = (deptId: string): string[] => [
  deptId,
  ...departments.filter(({ parentId }) => parentId === deptId).flatMap((child) => departmentsBelow(child.deptId)),
]

/** What a post asks of somebody: 1 a driving licence, 2 a grid. */
export const posts = [
  { id: '1', name: '项目经理', extendConfig: 0 },
  { id: '2', name: '车队长', extendConfig: 0 },
  { id: '3', name: '巡检员', extendConfig: 0 },
  { id: '4', name: '驾驶员', extendConfig: 1 },
  { id: '5', name: '保洁员', extendConfig: 2 },
]
