/** The colours of a staff alarm's level, which the platform writes as a number. */
export function getAlarmLevelColor(level: unknown): { color: string; bgColor: string } {
  if (level === 2) return { color: '#FF7A00', bgColor: 'rgba(255, 122, 0, 0.15)' }
  if (level === 3) return { color: '#FF4747', bgColor: '#FFEFEF' }
  return { color: '#237AE4', bgColor: '#E9F3FE' }
}
