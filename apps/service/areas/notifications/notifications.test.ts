/*
 * Checks the list of notifications as its reader sees it: order, counts, what a read request
 * marks, and what is held back from those who may not see it. The shared start leaves the newcomer
 * with exactly five unread ones, one for each link, and most expectations are counted from that
 * number. Notifications are made directly with `notify` and read back through the routes.
 */
import { expect, test } from 'vitest';
import type { NotificationList } from '#contracts/notifications/notifications.ts';
import { membersOf } from '#service/directory/members.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';
import { notify } from './notifications.ts';

const NOTIFICATIONS = `${COMPANY}/company/notifications`;
const TASK = 'work/tasks/abcdef12-0000-4000-8000-000000000000';
/**
 * One of each shape: a task, a task with a leading slash, an area by itself, a link with a query,
 * and an address outside the company.
 */
const LINKS = [TASK, '/work/tasks/7', 'work', 'customers?customer=1', 'https://elsewhere.example'];

async function start() {
  const service = await startTestService();
  const newcomer = await service.signIn('newcomer');
  // Reads whatever the sample brought along, so that only the five below count as unread.
  await newcomer.post(`${NOTIFICATIONS}/read`);
  for (const link of LINKS) {
    notify(service, [samplePerson('newcomer').accountId], {
      kind: 'automation',
      title: link,
      link,
    });
  }
  const list = () => newcomer.get<NotificationList>(`${NOTIFICATIONS}?limit=2&sections=1`);
  return { service, newcomer, list };
}

test('the newest come first, and the counts cover more than the page', async () => {
  const { items, unread, sections } = await (await start()).list();
  // The last one told comes first, and its outside address is given as null.
  expect(items.map(({ link }) => link)).toEqual([null, LINKS[3]]);
  // Both tasks fall under `work/tasks`. The outside link has no section, so the sections add up to
  // four while five are unread.
  expect([unread, sections]).toEqual([5, { 'work/tasks': 2, work: 1, customers: 1 }]);
});

// An empty target marks all five, an empty list of sections none. `work/tasks/70` must not catch
// the task numbered 7, and `work` must not catch the two tasks.
test.each([
  { target: {}, updated: 5 },
  { target: { path: TASK }, updated: 1 },
  { target: { path: 'work/tasks/70' }, updated: 0 },
  { target: { sections: ['work'] }, updated: 1 },
  { target: { sections: ['work/tasks', 'customers'] }, updated: 3 },
  { target: { sections: [] }, updated: 0 },
])('reading $target marks $updated', async ({ target, updated }) => {
  const { newcomer, list } = await start();
  expect(await newcomer.post(`${NOTIFICATIONS}/read`, target)).toEqual({ updated });
  expect((await list()).unread).toBe(LINKS.length - updated);
});

test('only its recipient can read one, and the next push then shows the next', async () => {
  const { service, newcomer, list } = await start();
  const id = (await list()).items[0]?.id;
  const owner = await service.signIn('owner');
  expect(await owner.post(`${NOTIFICATIONS}/read`, { id })).toEqual({ updated: 0 });
  expect(await newcomer.post(`${NOTIFICATIONS}/read`, { id })).toEqual({ updated: 1 });
  const { items } = await newcomer.get<{ items: object[] }>('product/push/pending');
  // With the newest one read, the push moves on to the one before it, its link now below the
  // company's home.
  expect(items[0]).toMatchObject({ company: 'Cedar & Palm', path: `/app/sample/${LINKS[3]}` });
});

test('the pages of a few hear of news at once; those of a crowd look for themselves', async () => {
  const service = await startTestService();
  const told: number[] = [];
  service.events.on('chatChanged', ({ personIds }) => told.push(personIds.length));
  const crowd = Array.from({ length: 2000 }, (_, n) => `member ${n}`);
  // Three people are told at once and two thousand are not, so `told` holds a single entry, the
  // three.
  for (const people of [crowd.slice(0, 3), crowd])
    await service.store.transaction(() =>
      notify(service, people, { kind: 'automation', title: 'News' }),
    );
  expect(told).toEqual([3]);
});

test('what was told about something private is quoted to nobody who may not read it', async () => {
  const { service, newcomer, list } = await start();
  // A mailbox of the owner, which the newcomer may not read, although the same notice goes to
  // both.
  const mailbox = `email/m/${sampleId('mailbox owner')}/t/1`;
  notify(service, [samplePerson('newcomer').accountId, samplePerson('owner').accountId], {
    kind: 'mailbox_new_mail',
    title: 'Severance terms',
    link: mailbox,
  });
  const owner = await service.signIn('owner');
  const toOwner = await owner.get<NotificationList>(NOTIFICATIONS);
  expect(toOwner.items[0]?.title).toBe('Severance terms');
  // Still five although a sixth was sent: a notice that is held back must not show in the count
  // either.
  expect((await list()).unread).toBe(LINKS.length);
  const pushed = await newcomer.get<object>('product/push/pending');
  expect(JSON.stringify(pushed)).not.toContain('Severance');
});

test('what was told about an area goes when the right to the area goes', async () => {
  const { service, list } = await start();
  const { memberId } = samplePerson('newcomer');
  membersOf(service).update(memberId, { role: 'restricted' });
  const { items, unread } = await list();
  // Only the link to customers is gone. The page of two therefore closes up, with the outside link
  // first and `work` next.
  expect(items.map(({ title }) => title)).toEqual([LINKS[4], LINKS[2]]);
  expect(unread).toBe(LINKS.length - 1);
});
