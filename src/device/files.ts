/** A file of the phone, by its path. */
export async function readFile(path: string): Promise<Blob> {
  const answer = await fetch(path).catch(() => undefined)
  if (!answer?.ok) throw new Error('文件无法读取')
  return answer.blob()
}

/** Lets go of a file: a shift brings more photos and videos than a cheap phone can hold. */
export const releaseFile = (path: string) => URL.revokeObjectURL(path)

/** A file as a data address, for those who cannot read the phone's own paths. */
export async function readDataAddress(path: string): Promise<string> {
  const file = await readFile(path)
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(new Error('文件无法读取'))
    reader.readAsDataURL(file)
  })
}
