/** Where a photo says how the camera was held. */
const orientationTag = 0x112
const turns: Record<number, number> = { 3: 2, 6: 1, 8: 3 }

/** By how many quarters to the right a camera's photo has to be turned until it stands upright. */
export async function quarterTurns(photo: Blob): Promise<number> {
  const bytes = await new Response(photo.slice(0, 65_536)).arrayBuffer()
  const start = new TextDecoder('latin1').decode(bytes).indexOf('Exif\0\0')
  if (start < 0) return 0
  const data = new DataView(bytes, start + 6)
  const isLittle = data.getUint16(0) === 0x4949
  const table = data.getUint32(4, isLittle)
  for (let entry = table + 2 + 12 * (data.getUint16(table, isLittle) - 1); entry > table; entry -= 12)
    if (data.getUint16(entry, isLittle) === orientationTag) return turns[data.getUint16(entry + 8, isLittle)] ?? 0
  return 0
}
