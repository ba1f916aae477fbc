import type { CompanyContext } from './context.ts';

/** Hours that keep a time zone of their own beside the company's. */
export interface ZonedHours {
  kind: 'schedule' | 'support' | 'booking' | 'office';
  /** The hours' own, or that of whose they are. */
  name: string;
  timezone: string;
  moveTo(timezone: string): void;
}

export function hoursWithZones(company: CompanyContext): ZonedHours[] {
  return company.areas.flatMap((area) => area.hoursWithZones?.(company) ?? []);
}

/** What had the company's former zone goes with it; any other was chosen. */
export function moveHours(company: CompanyContext, from: string, to: string): void {
  if (from === to) return;
  for (const hours of hoursWithZones(company)) if (hours.timezone === from) hours.moveTo(to);
}
