/**
 * Holds the platform's small web pages by path, each set into one HTML frame that takes title and
 * body as they are. The form page carries a script that posts actions to the app around it and
 * waits for `sendNetworkConfig` to be called, since it has no server address or headers before. It
 * then loads the bill, and the decision buttons appear only if a `taskId` came with it. Refusing
 * needs a note; the buttons rest during a decision, and a failed one loads the bill again. The
 * script stands in a template literal, so backticks in it would need escaping.
 */
const page = (title: string, body: string) => `<!doctype html>
<html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${title}</title><style>body{margin:24px;font:16px/1.8 sans-serif;color:#333}button{padding:12px 24px;font-size:16px}</style>
<h2>${title}</h2>${body}</html>`

/** Talks to the app around it: asks by message, and is answered by calls of its functions. */
const form = `
<p id="title">正在载入…</p><ul id="content"></ul>
<div id="decision" hidden>
<textarea id="note" rows="4" style="width:100%;font:inherit" placeholder="审批意见"></textarea>
<p><button id="agree">同意</button> <button id="refuse">拒绝</button></p></div>
<p><button id="where">定位</button></p><p id="place"></p>
<script>
const app = (...actions) => parent.postMessage(actions, '*')
const element = (id) => document.getElementById(id)
const bill = JSON.parse(new URLSearchParams(location.search).get('params') || '{}').approvalData || {}
element('title').textContent = bill.title || '作业方案'
let config
async function call(path, body) {
  const header = { ...config.header, ...(body && { 'Content-Type': 'application/x-www-form-urlencoded' }) }
  const lost = { code: -1, msg: body ? '没有收到答复，可能已提交成功' : '网络连接失败' }
  const request = fetch(config.url + path, { method: body ? 'POST' : 'GET', headers: header, body, cache: 'no-store' })
  const { code, msg, data } = await request.then((answer) => answer.json()).catch(() => lost)
  // The app sends its settings anew when the user has signed in again.
  if (code === 401) app({ action: 'logout' })
  if (code) throw { code, msg }
  return data
}
let taskId
async function load() {
  const { data } = await call('/admin-api/bpm/bill/process/rest/edit/' + bill.id)
  taskId = data.taskId
  element('content').textContent = ''
  element('content').append(...(data.content || []).filter(Boolean).map((text) => {
    const row = document.createElement('li')
    row.textContent = text
    return row
  }))
  element('decision').hidden = !taskId
}
const fail = ({ code, msg }) => code !== 401 && app({ action: 'showModal', options: { title: msg, showCancel: false } })
function sendNetworkConfig(answer) {
  config = answer
  if (bill.id) load().catch(fail)
}
function sendLocation({ fullAddress, errorMessage }) { element('place').textContent = fullAddress || errorMessage }
app({ action: 'setNav', options: { title: '平台表单' } }, { action: 'sendNetworkConfig' })
element('where').onclick = () => app({ action: 'onRefreshLocation', options: { geocode: true } })
const buttons = ['agree', 'refuse'].map(element)
const rest = (isResting) => buttons.forEach((button) => (button.disabled = isResting))
for (const { id: decision } of buttons) element(decision).onclick = async () => {
  const content = element('note').value
  if (decision === 'refuse' && !content) return element('note').focus()
  rest(true)
  try {
    await call('/admin-api/bpm/bill/flow/rest/' + decision, new URLSearchParams({ billId: bill.id, taskId, content }))
    app({ action: 'emit', options: { eventName: 'refreshMyToDoList' } }, { action: 'goBack' })
  } catch (error) {
    fail(error)
    // Somebody else can have been faster, or only the answer was lost.
    await load().catch(() => {})
  }
  rest(false)
}
</script>`

/** The platform's own web pages, by their path under /server_images/. */
export const webPages: Record<string, string> = {
  'other/agreement.html': page(
    '用户协议',
    '<p>本应用供环卫作业人员登记工作、审批单据、查看车辆与人员。请妥善保管账号，如实填报作业信息。</p>',
  ),
  'other/form.html': page('平台表单', form),
  'other/privacy.html': page(
    '隐私政策',
    '<p>应用在您登记作业时使用位置与照片，仅用于核实作业地点。您可以随时在系统设置中关闭相应权限。</p>',
  ),
}
