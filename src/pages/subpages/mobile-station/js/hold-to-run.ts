import { showFailure } from '@/common/failure'
import type { RequestError } from '@/network/request'
import { toast } from '@/runtime'

/** What a machine does while its button is held. */
export interface Command {
  /** The same for the same button of the same machine, whatever page it stands on. */
  id: string
  name: string
  /** 1 begins it, 0 ends it. */
  send: (value: 0 | 1) => Promise<unknown>
}

interface Order {
  isHeld: boolean
  /** When a press was last given up because nobody had answered. */
  lostAt: number
  /** When the user was last told that the machine may still be running. */
  toldAt: number
}

/** A press that the phone has given up can still be under way for so long. */
const strayTime = 60_000

/** The last order of each command. A machine does not stop because its page has closed, so these outlive it. */
const orders = new Map<string, Order>()

/**
 * Begins a command; what it returns ends it. Nobody guarantees that two requests arrive in their order, so a release is
 * sent at once, and again when the press is over with: only then it is sure to come last.
 */
export function hold(command: Command) {
  const press: Order = { isHeld: true, lostAt: orders.get(command.id)?.lostAt ?? 0, toldAt: 0 }
  orders.set(command.id, press)
  void command
    .send(1)
    .catch((error: RequestError) => {
      if (error.code === undefined) orders.get(command.id)!.lostAt = Date.now()
      showFailure(error)
    })
    .then(() => {
      if (!orders.get(command.id)!.isHeld) void release(command)
    })
  return () => {
    if (orders.get(command.id) === press) void release(command)
  }
}

/**
 * Repeats the release until the platform has confirmed it and no press can arrive any more, or until there is a later
 * order.
 */
async function release({ id, name, send }: Command) {
  const order: Order = { ...orders.get(id)!, isHeld: false }
  orders.set(id, order)
  const isLatest = () => orders.get(id) === order

  while (isLatest()) {
    try {
      await send(0)
      if (order.toldAt && isLatest()) toast.info(`“${name}”已停止`)
      order.toldAt = 0
      if (Date.now() - order.lostAt > strayTime) return
    } catch (error) {
      if (!isLatest()) return
      order.toldAt = Date.now()
      toast.info(`“${name}”尚未确认停止，正在重试：${(error as RequestError).errMsg}`)
    }
    await new Promise((resolve) => setTimeout(resolve, 1000))
  }
}
