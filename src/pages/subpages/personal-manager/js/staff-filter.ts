import { listOnce, pickFrom } from '@/composables/pick-one'
import { APIPersonal, type Post } from '@/network/apis/personal'
import type { Department } from '@/network/apis/user-manager'

/** What a list of staff is narrowed to. */
export interface StaffFilter {
  department?: Pick<Department, 'deptId' | 'deptName'>
  post?: Post
}

export const filterQuery = ({ department, post }: StaffFilter) => ({
  deptId: department?.deptId ?? '',
  postId: post?.id ?? '',
})

/** Lets the user choose a post; `all` stands for every one of them. */
export function postChooser(all?: Post) {
  const load = listOnce(APIPersonal.postList)
  return () => pickFrom(load, 'name', all)
}
