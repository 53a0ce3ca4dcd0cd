import { ref, watch } from 'vue'
import type { RequestError } from '@/network/request'
import type { Loadable } from './use-latest'

/** Counts what has been changed on the platform: everything that lists records watches it. */
const changes = ref(0)

/** `useSubmit` and `useRemoval` call it by themselves. */
export const noteChange = () => void changes.value++

/** What has failed may have arrived, or somebody else may have been faster: the lists show how things stand. */
export const noteFailure = ({ lost, isVerdict }: RequestError) => void ((lost || isVerdict) && noteChange())

/** Runs after each change, until the page or component that called it is gone. */
export const onChange = (listener: () => void) => watch(changes, listener)

/** Keeps answers true that are no lists: each stays until the new one is there. Not for what a form is filled from. */
export const followChanges = (...answers: Loadable[]) =>
  onChange(() => answers.forEach((answer) => answer.reload({ isQuiet: true })))
