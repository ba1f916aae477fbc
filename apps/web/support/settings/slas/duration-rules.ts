/**
 * Converts between minutes and an amount with a unit.
 */
export const MINUTES_IN = { minutes: 1, hours: 60, days: 1440 } as const;

export interface Duration {
  amount: number;
  unit: keyof typeof MINUTES_IN;
}

/** In the largest unit that leaves no rest. */
export function splitDuration(minutes: number): Duration {
  // Without the test for more than 0, zero would fit days, as 0 % 1440 is 0.
  const fits = (unit: Duration['unit']) => minutes > 0 && minutes % MINUTES_IN[unit] === 0;
  const unit = (['days', 'hours'] as const).find(fits) ?? 'minutes';
  return { amount: minutes / MINUTES_IN[unit], unit };
}

export function toMinutes({ amount, unit }: Duration): number {
  return Math.round(amount * MINUTES_IN[unit]);
}
