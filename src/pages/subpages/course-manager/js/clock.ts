/** Seconds as "HH:mm:ss". */
export function clockText(seconds: number) {
  const whole = Math.max(0, Math.round(seconds))
  return [whole / 3600, (whole / 60) % 60, whole % 60]
    .map((part) => String(Math.floor(part)).padStart(2, '0'))
    .join(':')
}
