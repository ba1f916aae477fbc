import { MINUTE_MS } from '#contracts/durations.ts';
import type { Campaign, CampaignDraft } from '#contracts/mail/campaigns/campaigns.ts';
import { zoneLocalToUtc } from '#mail/kit/zone-time.ts';

/** As date and time fields hold it, in the campaign's zone. */
export interface WallTime {
  date: string;
  time: string;
}

/** When a campaign would start; null without a time, and while the time is incomplete. */
export function sendInstant(
  { sendTiming, timezone }: Pick<CampaignDraft, 'sendTiming' | 'timezone'>,
  { date, time }: WallTime,
): string | null {
  const hasTime = sendTiming === 'scheduled' || (sendTiming === 'smart' && date !== '');
  return hasTime ? zoneLocalToUtc(date, time, timezone) : null;
}

/** The page knows no seconds; a schedule may have them. */
const minuteOf = (time: string | null) => Math.floor(Date.parse(time ?? '') / MINUTE_MS);

/** Whether the service has this time: one that was only chosen sends nothing. */
export function isScheduledFor(
  { status, scheduledAt }: Pick<Campaign, 'status' | 'scheduledAt'>,
  instant: string | null,
): boolean {
  return status === 'scheduled' && minuteOf(scheduledAt) === minuteOf(instant);
}

/** The writing assistant needs at least three letters to go by. */
export function subjectBrief({ name, subject }: Pick<CampaignDraft, 'name' | 'subject'>): string {
  const brief = [name, subject].filter(Boolean).join(' — ');
  return brief.length < 3 ? name.padEnd(3, '.') : brief;
}
