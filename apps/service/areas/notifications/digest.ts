/*
 * Mails a member once a day what came since the last digest and is still unread. `planDigest`
 * works out the next moment in the member's time zone and schedules the job; each run sends what
 * there is and then plans its successor the same way. The stored choices carry the time of the
 * last run, which ties one digest to the next.
 */
import { noticeBody } from '#rules/notifications/notice-titles.ts';
import { mailText, nameIn, startLinesIn } from '#rules/texts/bidi.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { DAY_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob, type Job } from '#service/jobs/job.ts';
import { choicesOf, ownChoices, timezoneOf } from './chosen-channels.ts';
import { mailMember, occasionOf } from './member-mail.ts';
import { unreadSince } from './notifications.ts';

/** Every time zone is a whole number of these away from UTC. */
const QUARTER_MS = 15 * MINUTE_MS;

const MAIL = defineTexts({
  subject: ['Your daily digest from {company}', 'ملخّصك اليومي من {company}'],
});

/** What came since the last one and is still unread. A day without any sends nothing. */
export const dailyDigest: Job<{ accountId: string }> = defineJob({
  name: 'notifications/digest',
  run(company, { accountId }: { accountId: string }) {
    const own = ownChoices(company, accountId);
    // Read before the line below overwrites it. A first digest has no earlier one to count from
    // and looks back one day.
    const since = own.digestedAt ?? timestamp(company.clock, -DAY_MS);
    // Saved even when there is no news, so the next digest starts from here either way.
    choicesOf(company).save({ ...own, digestedAt: timestamp(company.clock) });
    const news = unreadSince(company, accountId, since);
    const { name, locale } = companiesIn(company).get(company.organizationId);
    const subject = mailText(MAIL, locale, 'subject', { company: name });
    const entries = news.map(({ title, kind, actor_name, facts }) => {
      const first = startLinesIn(locale, `• ${nameIn(locale, title)}`);
      // A reminder of yesterday must not read as one for today.
      const when = noticeBody({ body: null, facts }, locale);
      // A notification without a time has no third line, and the filter keeps it from leaving an
      // empty one.
      return [first, occasionOf(locale, kind, actor_name), when].filter(Boolean).join('\n');
    });
    const text = entries.join('\n\n');
    if (news.length > 0) mailMember(company, accountId, { subject, text });
  },
  planNext: (company, { accountId }) => planDigest(company, accountId),
});

export function planDigest(company: CompanyContext, accountId: string): void {
  const own = ownChoices(company, accountId);
  const { digest } = own;
  if (!digest.enabled) {
    // Forgets the last digest, so turning it on again after a month looks back one day and not the
    // whole month.
    if (own.digestedAt) choicesOf(company).save({ ...own, digestedAt: undefined });
    dailyDigest.cancel(company, accountId);
    return;
  }
  const zone = timezoneOf(company, accountId);
  const at = nextFullHour(company.clock.now(), digest.hour, zone);
  // The key is the account, which is also what `cancel` above goes by.
  dailyDigest.schedule(company, { accountId }, { at, key: accountId });
}

function nextFullHour(now: number, hour: number, timeZone: string): string {
  const wallClock = new Intl.DateTimeFormat('en-GB', { timeZone, timeStyle: 'short' });
  const wanted = `${String(hour).padStart(2, '0')}:00`;
  // Starts at the first quarter strictly after now, so a digest that runs at exactly 7:00 plans
  // the one of tomorrow and not itself again.
  let time = now - (now % QUARTER_MS) + QUARTER_MS;
  // Steps along real time and reads the local clock at each quarter, so shifts to summer time need
  // no sums of their own; an hour that is skipped one day is found on the next. The hour must lie
  // between 0 and 23, or no quarter would ever match.
  while (wallClock.format(time) !== wanted) time += QUARTER_MS;
  return new Date(time).toISOString();
}
