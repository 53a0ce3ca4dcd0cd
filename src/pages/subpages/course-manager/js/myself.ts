import { ownStaffId } from '@/store'

/** Everything about courses is asked and sent for somebody. */
export const myself = () => ({ userId: ownStaffId() })
