import { isLoginExpired, type RequestError } from '@/network/request'

/** What the app would like to know; undefined where nobody tells. Without a login nothing goes on. */
export const ifTold = <A>(answer: Promise<A>): Promise<A | undefined> =>
  answer.catch((error: RequestError) => {
    if (isLoginExpired(error.code)) throw error
    return undefined
  })

const patience = 5000

/** The same between a tap and what it is to do: nobody waits longer for what can be done without. */
export const inTime = <A>(answer: Promise<A>): Promise<A | undefined> =>
  Promise.race([ifTold(answer), new Promise<undefined>((resolve) => setTimeout(resolve, patience))])
