/*
 * A web page that the app shows is answered by calls of its global functions. From another origin the app can only post
 * a message, which becomes that call here. The phone shells put this file into every page; in a browser, a page of
 * another origin includes it from the app's address. Whoever else frames the page gets nothing called.
 */
{
  const { currentScript } = document
  const apps = currentScript ? [new URL(currentScript.src).origin] : ['http://localhost', 'capacitor://localhost']
  const functions = [
    'sendNetworkConfig',
    'sendLocation',
    'onLocationChange',
    'onLocationChangeError',
    'startLocationUpdate',
    'stopLocationUpdate',
    'addChooseImagesListener',
    'onResult',
    'onModalConfirm',
    'onModalCancel',
    'addEmit',
    'checkAppPermission',
    'scanCode',
    'downloadFile',
    'getStorageSync',
    'getSystemInfoSync',
    'invokeReject',
    'navRightClick',
  ]
  const readable = (json) => {
    const answer = JSON.parse(json)
    return answer instanceof Object ? Object.defineProperty(answer, 'toString', { value: () => json }) : answer
  }
  addEventListener('message', ({ source, origin, data }) => {
    if (source !== parent || !apps.includes(origin) || !data || !functions.includes(data.name)) return
    if (typeof window[data.name] === 'function') window[data.name](...data.answer.map(readable))
  })
}
