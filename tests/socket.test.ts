/*
 * Checks the life of a SocketManager connection against a fake WebSocket and fake timers, so that
 * nothing waits for a network or for real time. Every socket made is added to one static list, and
 * the tests play the server's part by calling the handlers of the newest one. That list is emptied
 * and the platform address stored anew before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { SocketManager } from '@/network/manager/m-socket'

class FakeSocket {
  static all: FakeSocket[] = []
  sent: string[] = []
  closedWith: number[] = []
  onopen = () => {}
  onclose = () => {}
  onmessage = (_: { data: string }) => {}
  constructor(readonly url: string) {
    FakeSocket.all.push(this)
  }
  send = (text: string) => void this.sent.push(text)
  /**
   * Calls onclose at once, so the manager's own closing runs through the same handler as a dropped
   * connection and must still not lead to a new attempt.
   */
  close(code: number) {
    this.closedWith.push(code)
    this.onclose()
  }
}

const last = () => FakeSocket.all[FakeSocket.all.length - 1]!

beforeEach(() => {
  vi.useFakeTimers()
  FakeSocket.all = []
  vi.stubGlobal('WebSocket', FakeSocket)
  localStorage.setItem('ServiceIPKey', JSON.stringify('https://platform:30080'))
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  localStorage.clear()
})

test('it keeps the connection warm, comes back after a drop, and ends with its owner', () => {
  const heard: string[] = []
  const manager = new SocketManager({ path: '/ws-api/x' }, (text) => heard.push(text))
  expect(last().url).toBe('wss://platform:30080/ws-api/x')
  last().onopen()
  vi.advanceTimersByTime(20_000)
  expect(last().sent).toEqual(['{"code":1001}', '{"code":1001}'])

  last().onclose()
  vi.advanceTimersByTime(5_000)
  expect(FakeSocket.all).toHaveLength(2)
  last().onopen()
  last().onmessage({ data: 'news' })
  vi.advanceTimersByTime(10_000)
  expect([last().sent.length, heard]).toEqual([1, ['news']])

  manager.close()
  vi.advanceTimersByTime(60_000)
  expect([FakeSocket.all.length, last().closedWith, last().sent.length]).toEqual([2, [4999], 1])
})

test('it gives up after eleven attempts in a row, until it is opened again', () => {
  const missed = vi.fn()
  const manager = new SocketManager({ baseURL: 'ws://other', path: '/x' }, () => {}, missed)
  // Twenty rounds go well past the limit: the first socket and eleven retries make 12, and the
  // later rounds add none.
  for (let attempt = 0; attempt < 20; attempt++) {
    last().onclose()
    vi.advanceTimersByTime(5_000)
  }
  expect([FakeSocket.all.length, last().url]).toEqual([12, 'ws://other/x'])
  manager.open()
  expect([FakeSocket.all.length, missed.mock.calls.length]).toEqual([13, 0])
  // The failures alone did not call missed; it is called once a connection stands again.
  last().onopen()
  expect(missed).toHaveBeenCalledOnce()
})

test('closed while it waits, it does not connect again', () => {
  const manager = new SocketManager({ path: '/x' }, () => {})
  last().onclose()
  manager.close()
  vi.advanceTimersByTime(60_000)
  expect(FakeSocket.all).toHaveLength(1)
})
