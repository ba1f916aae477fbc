import { MINUTE_MS } from '#contracts/durations.ts';
import { nextMornings } from '#core/kit/dates/next-mornings.ts';

export const PRESET_LABELS = {
  m20: 'in20m',
  h1: 'in1h',
  h3: 'in3h',
  tomorrow: 'tomorrow',
  week: 'nextWeek',
} as const;

export type ReminderPreset = keyof typeof PRESET_LABELS;

/** To be called when an entry is chosen: its menu may have been open for long. */
export function reminderPresets(now = new Date()): Record<ReminderPreset, string> {
  const inMinutes = (count: number) => new Date(now.getTime() + count * MINUTE_MS).toISOString();
  const { tomorrow, monday } = nextMornings(now);
  return {
    m20: inMinutes(20),
    h1: inMinutes(60),
    h3: inMinutes(180),
    tomorrow: tomorrow.toISOString(),
    week: monday.toISOString(),
  };
}
