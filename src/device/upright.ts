/** Where a photo says how the camera was held. */
const orientationTag = 0x112
const turnsOf: Record<number, number> = { 3: 2, 6: 1, 8: 3 }

function readOrientation(data: DataView) {
  const isLittle = data.getUint16(0) === 0x4949
  const table = data.getUint32(4, isLittle)
  for (let entry = table + 2 + 12 * (data.getUint16(table, isLittle) - 1); entry > table; entry -= 12)
    if (data.getUint16(entry, isLittle) === orientationTag) return data.getUint16(entry + 8, isLittle)
  return 0
}

/**
 * A camera's photo as it fell on the sensor, and by how many quarters to the right it has to be turned until it stands
 * upright. Some web views turn a photo that says so itself, others do not: this one no longer says it.
 */
export async function fromSensor(photo: Blob): Promise<{ photo: Blob; turns: number }> {
  const bytes = await new Response(photo.slice(0, 65_536)).arrayBuffer()
  const text = new TextDecoder('latin1').decode(bytes)
  // Other formats can hold the same words, and say elsewhere how they are turned.
  const start = text.startsWith('ÿØ') ? text.indexOf('Exif\0\0') : -1
  const turns = start < 0 ? 0 : (turnsOf[readOrientation(new DataView(bytes, start + 6))] ?? 0)
  if (!turns) return { photo, turns }
  return { photo: new Blob([photo.slice(0, start), 'none', photo.slice(start + 4)], { type: photo.type }), turns }
}
