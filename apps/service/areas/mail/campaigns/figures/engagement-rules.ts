/*
 * Decides what counts as opening and clicking, and groups mail events by hour and by link. The
 * rules for single mails are shared by the analytics, the variant figures and the recipient list,
 * so a change here moves all three together. The timeline and the links read the raw events
 * instead, without the rule for suspect opens.
 */
import { firstEvent, type MailEvent, type StoredMail } from '#service/areas/mail/delivery/mails.ts';
import { HOUR_MS, SECOND_MS } from '#service/frame/clock.ts';

/** Nobody reads so fast: scanners and proxies fetch a mail as soon as it arrives. */
const SCANNED_WITHIN_MS = 5 * SECOND_MS;

/**
 * The limit itself is no longer suspect: with the mail ended at 10:00:00, an opening at 10:00:04
 * is, one at 10:00:05 isn't. A mail without `endedAt` is compared with the opening itself, which
 * gives 0 and makes it suspect; so does an opening dated before the end.
 */
export function isSuspectOpen({ endedAt }: StoredMail, { type, at }: MailEvent): boolean {
  return type === 'opened' && Date.parse(at) - Date.parse(endedAt ?? at) < SCANNED_WITHIN_MS;
}

/** When somebody opened it, as far as one can tell. */
export function firstOpening(mail: StoredMail): string | null {
  // Takes the first in the order of the list without comparing times, so it is the earliest only
  // while events are kept in order of time.
  const opening = mail.events.find(
    (event) => event.type === 'opened' && !isSuspectOpen(mail, event),
  );
  return opening?.at ?? null;
}

export function hasOpened(mail: StoredMail): boolean {
  return firstOpening(mail) !== null;
}

/**
 * Clicks have no rule about speed: one right after arrival counts.
 */
export function hasClicked(mail: StoredMail): boolean {
  return firstEvent(mail, 'clicked') !== null;
}

/** Hours in which nothing happened are left out. */
export function timelineOf(mails: readonly StoredMail[]) {
  const buckets = new Map<string, { delivered: number; opens: number; clicks: number }>();
  const counted = { delivered: 'delivered', opened: 'opens', clicked: 'clicks' } as const;
  for (const { type, at } of mails.flatMap(({ events }) => events)) {
    if (!(type in counted)) continue;
    // Rounds down to the full hour in UTC: 14:37:20Z falls into the bucket of 14:00:00.000Z.
    const hour = Math.floor(Date.parse(at) / HOUR_MS) * HOUR_MS;
    const bucket = new Date(hour).toISOString();
    const counts = buckets.get(bucket) ?? { delivered: 0, opens: 0, clicks: 0 };
    counts[counted[type as keyof typeof counted]]++;
    buckets.set(bucket, counts);
  }
  // These ISO strings are built alike, so their alphabetical order is the order of time.
  return [...buckets]
    .sort(([one], [other]) => one.localeCompare(other))
    .map(([bucket, counts]) => ({ bucket, ...counts }));
}

/** Each as it was designed, the most clicked first. `labels` has what readers see of an address. */
export function linksOf(
  mails: readonly StoredMail[],
  delivered: number,
  labels: ReadonlyMap<string, string>,
) {
  const clicks = new Map<string, { uniqueClicks: number; totalClicks: number }>();
  // A click names the address as it was sent, while the figures go by the address as designed.
  // Both lists have to keep the same order, since the place in one finds the partner in the other.
  // Mails without designed links use the sent ones for both.
  for (const { links, designedLinks = links, events } of mails) {
    for (const [place, url] of designedLinks.entries()) {
      const count = events.filter(
        ({ type, detail }) => type === 'clicked' && detail === links[place],
      ).length;
      const known = clicks.get(url) ?? { uniqueClicks: 0, totalClicks: 0 };
      // However often it is clicked, a place in a mail adds at most 1: three clicks there add 1
      // unique and 3 in total.
      const uniqueClicks = known.uniqueClicks + Math.min(count, 1);
      clicks.set(url, { uniqueClicks, totalClicks: known.totalClicks + count });
    }
  }
  return [...clicks]
    .map(([url, counts]) => {
      // A fraction, not a percentage: 3 unique clicks on 200 delivered mails give 0.015. With
      // nothing delivered it is 0 instead of a division by zero.
      const ctr = delivered > 0 ? counts.uniqueClicks / delivered : 0;
      return { id: url, url, label: labels.get(url) ?? '', ...counts, ctr };
    })
    .sort((one, other) => other.uniqueClicks - one.uniqueClicks);
}
