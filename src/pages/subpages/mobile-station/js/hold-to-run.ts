import { showFailure } from '@/common/failure'
import { inCompany, isLoginExpired, type RequestError } from '@/network/request'
import { toast } from '@/runtime'
import { store } from '@/store'

/** What a machine does while its button is held. */
interface Command {
  /** The same for the same button of the same machine, whatever page it stands on. */
  id: string
  name: string
  /** 1 begins it, 0 ends it. */
  send: (value: 0 | 1) => Promise<unknown>
}

interface Button {
  /** The finger that holds it now. */
  finger?: object
  /** Its last order: the finger of a press, or a release. */
  order?: object
  isPressing?: boolean
  /** A press was accepted, or nobody knows what became of it, and its end has not been confirmed. */
  mayRun?: boolean
  /** When a press was last given up because nobody had answered. */
  lostAt: number
  /** When the user was last told that the machine may still be running. */
  toldAt: number
}

/** A press that the phone has given up can still be under way for so long. */
const strayTime = 60_000

/** Between two warnings there is room for what else the app has to say. */
const reminderTime = 10_000

const isSignedIn = () => Boolean(store.state.loginModel.accessToken)

/** A machine does not stop because its page has closed, so its buttons outlive it. */
const buttons = new Map<string, Button>()

/** Begins a command; what it returns ends it, also when another company has been chosen meanwhile. */
export function hold({ id, name, send }: Command) {
  const company = store.state.companyModel.id
  const command: Command = { id, name, send: (value) => inCompany(company, () => send(value)) }
  const button = buttons.get(command.id) ?? { lostAt: 0, toldAt: 0 }
  buttons.set(command.id, button)
  const finger = (button.finger = {})
  if (!button.isPressing) void press(command, button)
  return () => {
    if (button.finger !== finger) return
    button.finger = undefined
    if (button.order === finger) void release(command, button)
  }
}

/**
 * Nobody guarantees that two requests arrive in their order, so a release is sent at once, and again when the press is over
 * with: only then it is sure to come last. Until then another press waits, as long as it is held. A browser sends only six
 * requests at a time: among many presses the last one would begin, and its release end, when the finger has long gone.
 */
async function press(command: Command, button: Button) {
  button.isPressing = true
  while (button.finger && button.finger !== button.order) {
    button.order = button.finger
    try {
      await command.send(1)
      button.mayRun = true
    } catch (error) {
      const { isVerdict, code, lost } = error as RequestError
      if (!isVerdict && !isLoginExpired(code)) button.mayRun = true
      if (lost) button.lostAt = Date.now()
      showFailure(error)
    }
  }
  button.isPressing = false
  if (!button.finger && button.mayRun) void release(command, button)
}

/**
 * Repeats the release until the platform has confirmed it and no press can arrive any more, or until there is a later
 * order. A machine that has refused to begin need not confirm anything: its release goes out once. Without a login it
 * rests until somebody signs in.
 */
async function release({ name, send }: Command, button: Button) {
  const order = (button.order = {})
  while (button.order === order) {
    try {
      await send(0)
      if (button.order !== order) return
      if (button.toldAt) toast.info(`“${name}”已停止`)
      button.toldAt = 0
      if (Date.now() - button.lostAt > strayTime) {
        button.mayRun = false
        return
      }
    } catch (error) {
      if (button.order !== order || !(button.mayRun || button.isPressing)) return
      if (button.mayRun && isSignedIn() && Date.now() - button.toldAt > reminderTime) {
        button.toldAt = Date.now()
        toast.info(`“${name}”尚未确认停止，正在重试：${(error as RequestError).errMsg}`)
      }
    }
    do await new Promise((resolve) => setTimeout(resolve, 1000))
    while (!isSignedIn())
  }
}
