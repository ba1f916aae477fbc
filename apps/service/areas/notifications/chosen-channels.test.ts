/*
 * Checks by which ways a notification reaches a member, and what the mails and the daily digest
 * say. Most tests start a service, set preferences through the member's own calls, notify inside a
 * transaction and then look at the list, the outbox and the pending pushes. The clock is moved by
 * hand to bring a digest due. The last test runs two services one after the other on the same
 * directory, to see what survives a stop.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { LANGUAGES } from '#contracts/language.ts';
import type { NotificationCalls } from '#contracts/notifications/notification-calls.ts';
import { noticeBody } from '#rules/notifications/notice-titles.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startServiceIn, temporaryDirectory } from '#service/testing/data-directory.ts';
import { copySampleTo } from '#service/testing/finished-sample.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { choicesOf, deliveryRulesOf, EVERYONE, ownChoices } from './chosen-channels.ts';
import { planDigest } from './digest.ts';
import { notificationsFor, notify } from './notifications.ts';

const { accountId, email } = samplePerson('restricted');
const NONE = { inApp: false, email: false, push: false };

async function start() {
  const service = await startTestService();
  const member = await service.signIn('restricted');
  return {
    service,
    member,
    choose: member.calls<NotificationCalls>()('PUT notification-preferences'),
    // The title is what the tests search for later, so it stays the same whatever the kind.
    tell: (kind: string, more = {}) =>
      service.store.transaction(() =>
        notify(service, [accountId], { kind, title: 'News', ...more }),
      ),
    mails: () => outboxIn(service).filter(({ to }) => to === email),
  };
}

// Rows without a kind use `task_assigned` and must arrive exactly as chosen. An account's own news
// belongs to no category, so it takes the usual channels although everything is off. A booking
// keeps app and push on but follows the category for mail, hence three times true from a choice of
// mail alone.
test.each([
  { chosen: NONE },
  { chosen: { ...NONE, inApp: true } },
  { chosen: { ...NONE, email: true } },
  { chosen: { ...NONE, push: true } },
  {
    chosen: NONE,
    kind: 'privacy_export_ready',
    reached: { inApp: true, email: false, push: true },
  },
  {
    chosen: { ...NONE, email: true },
    kind: 'meeting_booking_new',
    reached: { inApp: true, email: true, push: true },
  },
])('a notification takes the chosen ways: %j', async ({ chosen, kind, reached }) => {
  const { service, member, choose, tell, mails } = await start();
  await choose({ categories: { tasks: chosen, meetings: chosen } });
  await tell(kind ?? 'task_assigned');
  const pending = await member.get<{ items: { title: string }[] }>('product/push/pending');
  // Looks at the three places where the news would show, each of which must agree with the choice
  // on its own.
  expect({
    inApp: notificationsFor(service, accountId).some(({ title }) => title === 'News'),
    email: mails().length > 0,
    push: pending.items.some(({ title }) => title === 'News'),
  }).toEqual(reached ?? chosen);
});

test('a rule of the company decides, and the member’s own choice outlasts it', async () => {
  const { service, choose, tell, mails } = await start();
  await choose({ categories: { tasks: NONE } });
  // Saved after the member has turned everything off, so the one mail below can only come from the
  // company's rule.
  await service.store.transaction(() =>
    deliveryRulesOf(service).save({ id: EVERYONE, rules: { tasks: 'email' } }),
  );
  // The answer shows what was kept of this attempt. The rule `email` covers the app and mail, so
  // those stay off as chosen before, while push is left to the member and is taken over.
  const shown = await choose({ categories: { tasks: { inApp: true, email: true, push: true } } });
  await tell('task_assigned');
  expect(mails()).toHaveLength(1);
  expect(shown.policy).toEqual({ tasks: 'email' });
  expect(shown.categories.tasks).toEqual({ ...NONE, push: true });
});

test('mail and notification say when, in the company’s language and the reader’s time zone', async () => {
  const { service, choose, mails } = await start();
  const company = companiesIn(service).get(service.organizationId);
  const meetings = { ...NONE, inApp: true, email: true };
  await choose({ categories: { meetings }, timezone: 'Asia/Tokyo' });
  // 16:00 in UTC is 1:00 the next morning in Tokyo, nine hours ahead, so the date in the texts
  // must move to January 2 as well.
  const startsAt = '2030-01-01T16:00:00Z';
  const period = { startsAt, endsAt: startsAt };
  const actor = { ...service, account: { id: 'sarah', name: 'Sarah' } };
  for (const locale of ['en', 'ar'] as const)
    await service.store.transaction(() => {
      // Each round saves the company's language before notifying, as the mail is worded in it at
      // once.
      companiesIn(service).save({ ...company, locale });
      notify(actor, [accountId], { kind: 'meeting_invited', title: 'Plans', period });
    });
  // The outbox gives the newest first, so the Arabic mail of the second round leads. There the
  // Latin name is wrapped in direction isolates behind a right-to-left mark, which keeps the line
  // in order.
  expect(mails().map(({ text }) => text.split('\n\n'))).toEqual([
    ['\u200f\u2068Sarah\u2069 · دعوة إلى اجتماع', 'الأربعاء، 2 يناير 2030 في 1:00 ص (Asia/Tokyo)'],
    ['Sarah invited you to a meeting', 'Wednesday, January 2, 2030 at 1:00 AM (Asia/Tokyo)'],
  ]);
  const [news] = notificationsFor(service, accountId);
  // One notification reads in either language, because its time is kept as facts and put into
  // words for the reader.
  expect(news && LANGUAGES.map((language) => noticeBody(news, language))).toEqual([
    'Wednesday, January 2, 2030 at 1:00 AM (Asia/Tokyo)',
    'الأربعاء، 2 يناير 2030 في 1:00 ص (Asia/Tokyo)',
  ]);
});

test('the digest comes at the hour of the member’s zone, with news only, until it is turned off', async () => {
  const { service, choose, tell, mails } = await start();
  // Kathmandu is 5:45 ahead of UTC, so seven o'clock there is 01:15 in UTC. The same shift turns
  // the meeting's 16:00 into 9:45 PM.
  await choose({ digest: { enabled: true, hour: 7 }, timezone: 'Asia/Kathmandu' });
  for (const kind of ['task_assigned', 'chat_message']) await tell(kind);
  const startsAt = '2030-01-01T16:00:00Z';
  await tell('meeting_reminder', { period: { startsAt, endsAt: startsAt } });
  // Three days pass but only one mail holds the news: none of these kinds goes out by mail on its
  // own, and later digests find nothing newer than the first.
  await service.clock.advance(3 * DAY_MS);
  expect(mails().filter(({ text }) => text.includes('News'))).toMatchObject([
    {
      sentAt: expect.stringContaining('T01:15'),
      text: expect.stringContaining('• News\nVelkari assigned you a task'),
    },
  ]);
  const meeting = 'Velkari reminds you of a meeting\nTuesday, January 1, 2030 at 9:45 PM';
  for (const words of ['Velkari wrote to you', meeting])
    expect(mails().some(({ text }) => text.includes(`• News\n${words}`))).toBe(true);

  // Takes the planned digest away, so another day with fresh news leaves the outbox as it was.
  await choose({ digest: { enabled: false, hour: 7 } });
  const before = mails().length;
  await tell('task_assigned');
  await service.clock.advance(DAY_MS);
  expect(mails()).toHaveLength(before);
});

test('after a weekend off, the digest tells once what came since the last one', async () => {
  const directory = temporaryDirectory();
  await copySampleTo(directory);
  const friday = await startServiceIn(directory);
  const tell = (service: typeof friday, title: string) =>
    service.store.transaction(() => notify(service, [accountId], { kind: 'task_assigned', title }));
  // Saving the choice alone would plan nothing; `planDigest` puts the job in place.
  await friday.store.transaction(() => {
    const digest = { enabled: true, hour: 8 };
    choicesOf(friday).save({ ...ownChoices(friday, accountId), digest });
    planDigest(friday, accountId);
  });
  // A digest comes due with no news in it. It sends no mail but still notes its time, and the next
  // one counts from there.
  await friday.clock.advance(DAY_MS);
  await tell(friday, 'Friday');
  await friday.dispose();

  // The second service starts three days later by the system clock, so the digests in between were
  // missed while none was running.
  vi.setSystemTime(friday.clock.now() + 3 * DAY_MS);
  onTestFinished(() => void vi.useRealTimers());
  const monday = await startServiceIn(directory);
  await tell(monday, 'Monday');
  await monday.clock.advance(2 * DAY_MS);
  const digests = outboxIn(monday).filter(({ to }) => to === email);
  // One mail with both, newest first. A look back of a single day would have lost the older one,
  // and a digest made up for every missed day would have sent more.
  expect(digests.map(({ text }) => text.match(/Friday|Monday/g))).toEqual([['Monday', 'Friday']]);
});
