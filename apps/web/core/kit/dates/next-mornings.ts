const MORNING_HOUR = 9;

/** When what was put off comes back. On a Monday, the next one is meant. */
export function nextMornings(now = new Date()): { tomorrow: Date; monday: Date } {
  const inDays = (days: number) =>
    new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, MORNING_HOUR);
  return { tomorrow: inDays(1), monday: inDays((8 - now.getDay()) % 7 || 7) };
}
