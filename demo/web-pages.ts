const page = (title: string, body: string) => `<!doctype html>
<html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${title}</title><style>body{margin:24px;font:16px/1.8 sans-serif;color:#333}button{padding:12px 24px;font-size:16px}</style>
<h2>${title}</h2>${body}</html>`

/** The platform's own web pages, by their path under /server_images/. */
export const webPages: Record<string, string> = {
  'other/agreement.html': page(
    '用户协议',
    '<p>本应用供环卫作业人员登记工作、审批单据、查看车辆与人员。请妥善保管账号，如实填报作业信息。</p>',
  ),
  'other/privacy.html': page(
    '隐私政策',
    '<p>应用在您登记作业时使用位置与照片，仅用于核实作业地点。您可以随时在系统设置中关闭相应权限。</p>',
  ),
}
