/** The player of a cloud service, which alone can read the service's addresses. */
window.playCamera = (container, token, address, width, height) => {
  const src = `${address.replace('cloud:', 'http:')}?token=${token}`
  const video = Object.assign(document.createElement('video'), { src, width, height, muted: true, autoplay: true })
  container.append(video)
  return () => {
    video.removeAttribute('src')
    video.load()
  }
}
