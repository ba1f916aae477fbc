/*
 * Takes campaigns from draft to last letter against a started service whose clock the tests move
 * by hand. openCampaigns signs in the owner, stores a list of readers and returns `call` and
 * `prepare`; a test passes to prepare just what should differ from a complete draft. Sending
 * happens as the clock advances, so the order of calls and advances decides the outcome. Results
 * are read from the outbox, the stored campaigns, and the progress, recipients and analytics
 * calls. A change needs the version from the latest answer, which is why answers are handed on
 * from call to call.
 */
import { expect, test } from 'vitest';
import type { CampaignCalls } from '#contracts/mail/campaigns/campaign-calls.ts';
import type { AbVariant, CampaignDraft } from '#contracts/mail/campaigns/campaigns.ts';
import type { TemplateCalls } from '#contracts/mail/design/template-calls.ts';
import { defaultAbTest, defaultSmartWindow } from '#rules/mail/campaign-draft-rules.ts';
import { addContact } from '#service/areas/mail/audience/contacts/contact-writing.ts';
import { findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import {
  joinList,
  leaveAsReader,
  leaveList,
} from '#service/areas/mail/audience/contacts/memberships.ts';
import { contactListsOf } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { recordMailEvent } from '#service/areas/mail/delivery/mail-events.ts';
import { mailsOf } from '#service/areas/mail/delivery/mails.ts';
import { SAMPLE_SENDER_ID } from '#service/areas/mail/sending/sample-sending.ts';
import { setSendingStanding } from '#service/areas/mail/sending-standing.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { DAY_MS, HOUR_MS, MINUTE_MS, SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { TOO_LATE } from '#service/jobs/job-runner.ts';
import { sampleId } from '#service/sample/ids.ts';
import { startServiceIn, temporaryDirectory } from '#service/testing/data-directory.ts';
import type { MovableClock } from '#service/testing/movable-clock.ts';
import { signInTo, startTestService } from '#service/testing/test-service.ts';
import { campaignsOf } from './campaigns.ts';
import { launchesOf } from './sending/launches.ts';
import { startingCampaign } from './sending/starting-job.ts';

/**
 * The expected figures below, such as a sample of 20 or 46 sent, rest on there being 50. The
 * domain is what lettersIn looks for.
 */
const READERS = Array.from({ length: 50 }, (_, number) => `reader${number}@letters.test`);

/**
 * The clock has to be the movable one, since the tests wait for jobs by advancing it.
 */
type Running = CompanyContext & Parameters<typeof signInTo>[0] & { clock: MovableClock };

/** A list of readers, and campaigns that go to it. */
async function openCampaigns(service: Running, emails = READERS) {
  const call = (await signInTo(service, 'owner')).calls<CampaignCalls & TemplateCalls>();
  // The list, its contacts and their memberships are stored in one transaction. The list has the
  // fixed id 'readers', so that a test can take somebody off it without being handed the id.
  const listId = await service.store.transaction(() => {
    const list = { name: 'Readers', description: '', version: 1, archived: false };
    const createdAt = timestamp(service.clock);
    const { id } = contactListsOf(service).save({ id: 'readers', ...list, createdAt });
    const people = emails.map((email) =>
      addContact(service, email, {}, { source: 'manual', status: 'subscribed' }),
    );
    joinList(
      service,
      id,
      people.map((person) => person.id),
    );
    return id;
  });

  // Creates a campaign, then fills it in with a second call that uses the version of the first
  // answer. `changes` is spread last, so a test can replace or empty a single field. The answer is
  // that of the second call, so its version is the one that send or schedule needs next.
  const prepare = async (changes: Partial<CampaignDraft> = {}) => {
    const { id, version } = await call('POST mail/campaigns')({ name: 'Letter' });
    const audience = { includeLists: [listId], includeSegments: [] };
    return call('PUT mail/campaigns/:id')(id, {
      version,
      subject: 'A letter',
      senderId: SAMPLE_SENDER_ID,
      templateId: sampleId('mail template new-arrivals'),
      audience: { ...audience, excludeLists: [], excludeSegments: [] },
      ...changes,
    });
  };
  return { call, prepare };
}

/**
 * The filter leaves out mail to other addresses, such as those of the sample data. Repeated
 * addresses are kept, so a letter sent twice to one reader shows up twice.
 */
const lettersIn = (service: CompanyContext) =>
  outboxIn(service)
    .filter(({ to }) => to.endsWith('@letters.test'))
    .map(({ to }) => to);

test('a campaign that lacks only its sender fails no other check', async () => {
  const { call, prepare } = await openCampaigns(await startTestService());
  const { id } = await prepare({ senderId: null });
  const { checks } = await call('POST mail/campaigns/:id/checks')(id);
  // Comparing the whole list of failed checks, not just looking for this one, proves that the
  // missing sender spoils no other check.
  expect(checks.filter(({ ok }) => !ok)).toEqual([{ key: 'sender_verified', ok: false }]);
});

// The misspelt field is meant: an unknown field blocks the sending unless a fallback follows the
// bar. The unsubscribe address is accepted as a field in the subject too.
test.each([
  ['{{ first_name }}, a letter', true],
  ['{{ frist_name }}, a letter', false],
  ['{{ frist_name | Hello }}, a letter', true],
  ['A letter. No more: {{ unsubscribe_url }}', true],
])('as subject or text, "%s" can be sent: %s', async (words, ok) => {
  const { call, prepare } = await openCampaigns(await startTestService());
  // The unsubscribe link stays in the design for each row, so that the result depends on the words
  // alone.
  const html = `<p>${words}</p><a href="{{ unsubscribe_url }}">Leave</a>`;
  const template = await call('POST mail/templates')({ name: 'Letter', mode: 'code', html });
  // The same words are tried twice: as the subject over the usual design, then inside the design
  // under the usual subject.
  for (const changes of [{ subject: words }, { templateId: template.id }]) {
    const { id } = await prepare(changes);
    expect(await call('POST mail/campaigns/:id/checks')(id)).toMatchObject({ ok });
  }
});

test('a design that a colleague archived while it was chosen is named as such', async () => {
  const { call, prepare } = await openCampaigns(await startTestService());
  const template = await call('POST mail/templates')({ name: 'Letter', mode: 'code', html: '' });
  await call('POST mail/templates/:id/archive')(template.id, { version: template.version });
  // Saving accepts a template that is already archived; it is the checks that report it.
  const { id } = await prepare({ templateId: template.id });
  const { checks } = await call('POST mail/campaigns/:id/checks')(id);
  expect(checks).toContainEqual({ key: 'content', ok: false, detail: 'DESIGN_GONE' });
});

test('a design that was written on since it was shown is neither sent nor scheduled', async () => {
  const { call, prepare } = await openCampaigns(await startTestService());
  const html = '<p>A letter</p><a href="{{ unsubscribe_url }}">Leave</a>';
  const template = await call('POST mail/templates')({ name: 'Letter', mode: 'code', html });
  const { id, version } = await prepare({ templateId: template.id });
  // The unfinished text leaves the unsubscribe link in place, so the design would still pass its
  // checks and the refusals below can come only from its version.
  const half = { version: template.version, html: `<p>TODO</p>${html}` };
  const written = await call('PUT mail/templates/:id')(template.id, half);

  // The design version from before the edit, as somebody with an old page open would send it.
  const shown = { seen: { designVersion: template.version } };
  const later = { version, scheduledAt: '2100-01-01T09:00:00Z' };
  const refusal = { code: 'VERSION_CONFLICT' };
  const [send, schedule] = [
    call('POST mail/campaigns/:id/send'),
    call('POST mail/campaigns/:id/schedule'),
  ];
  await expect(send(id, { version }, shown)).rejects.toMatchObject(refusal);
  await expect(schedule(id, later, shown)).rejects.toMatchObject(refusal);
  // The refused calls left the campaign as it was, so its old version still fits here; the current
  // design version is the one difference.
  const now = { seen: { designVersion: written.version } };
  expect(await schedule(id, later, now)).toMatchObject({ status: 'scheduled' });

  // Variant b brings its own design while a uses the campaign's. The version seen of b's design
  // travels separately, and it alone being out of date is enough for a refusal.
  const variants: AbVariant[] = [{ key: 'a' }, { key: 'b', templateId: template.id }];
  const abTest = { ...defaultAbTest(), variable: 'content', variants } as const;
  const test = await prepare({ name: 'Test', kind: 'ab_test', abTest });
  const both = { seen: { otherDesignVersion: template.version } };
  await expect(send(test.id, test, both)).rejects.toMatchObject(refusal);
});

test('a scheduled design stays as it was until somebody sends the new one, and a copy has its own', async () => {
  const service = await startTestService();
  // With a single reader a sent campaign leaves exactly one letter, so two campaigns must give two
  // letters in the end.
  const { call, prepare } = await openCampaigns(service, READERS.slice(0, 1));
  const write = (text: string) => `<p>${text}</p><a href="{{ unsubscribe_url }}">Leave</a>`;
  const template = await call('POST mail/templates')({ name: 'Letter', html: write('Monday') });
  const save = (id: string, version: number, text: string) =>
    call('PUT mail/templates/:id')(id, { version, html: write(text) });
  const schedule = async (name: string, days: number) => {
    const { id, version } = await prepare({ name, templateId: template.id });
    const scheduledAt = timestamp(service.clock, days * DAY_MS);
    await call('POST mail/campaigns/:id/schedule')(id, { version, scheduledAt });
    return id;
  };
  const first = await schedule('First', 1);
  // The copy is taken from a scheduled campaign and gets a template of its own. Writing Tuesday
  // into that one must leave the original's template, and what is scheduled with it, untouched.
  const copy = await call('POST mail/campaigns/:id/duplicate')(first);
  expect(copy.templateId).not.toBe(template.id);
  expect(copy.name).toMatch(/ \(copy\)$/);
  await save(copy.templateId ?? '', 1, 'Tuesday');
  expect((await call('GET mail/templates/:id')(template.id)).sentAsBefore).toEqual([]);

  await schedule('Second', 3);
  expect(await call('GET mail/templates/:id')(template.id)).toMatchObject({
    sentAsIs: [{ name: 'First' }, { name: 'Second' }],
    sentAsBefore: [],
  });
  // Scheduling did not change the template's version, so 1 still fits. From here on both campaigns
  // hold an earlier text than the template does.
  const edited = await save(template.id, 1, 'TODO');
  expect(edited.sentAsBefore).toMatchObject([{ name: 'First' }, { name: 'Second' }]);
  const { items } = await call('GET mail/campaigns/:id/sent-content')(first);
  expect(items[0]?.html).toContain('Monday');
  // Two days on, First has left on day one with Monday, while Second is still waiting for day
  // three.
  await service.clock.advance(2 * DAY_MS);
  const { version } = await save(template.id, edited.version, 'Wednesday');
  // Saving Wednesday alone would leave Second with the old text; this call moves what still waits
  // to the new one. Afterwards no campaign is left that would send an earlier text.
  const latest = await call('POST mail/templates/:id/send-latest')(template.id, { version });
  expect(latest.sentAsBefore).toEqual([]);
  await service.clock.advance(2 * DAY_MS);
  const letters = outboxIn(service).filter(({ to }) => to === READERS[0]);
  const said = letters.map(({ html }) => html?.match(/Monday|Tuesday|TODO|Wednesday/)?.[0]);
  expect(said.toSorted()).toEqual(['Monday', 'Wednesday']);
});

test('of the sent campaigns the one that left last comes first', async () => {
  const service = await startTestService();
  const { call, prepare } = await openCampaigns(service, ['reader@letters.test']);
  const [older, newer] = [await prepare({ name: 'Older' }), await prepare({ name: 'Newer' })];
  // Sent in the reverse of their creation, an hour apart. Sorting by creation would put Newer
  // first, so the expected order can come only from the time of sending.
  for (const { id, version } of [newer, older]) {
    await call('POST mail/campaigns/:id/send')(id, { version });
    await service.clock.advance(HOUR_MS);
  }
  const { items } = await call('GET mail/campaigns')({ status: 'sent' });
  // At some hours a sample campaign is sent meanwhile.
  const ours = items.map(({ name }) => name).filter((name) => ['Older', 'Newer'].includes(name));
  expect(ours).toEqual(['Older', 'Newer']);
});

test('a restart in the middle of sending sends to nobody twice, and leaves nobody out', async () => {
  const directory = temporaryDirectory();
  // Both services work on the same directory, the second one taking over what the first had
  // stored.
  const first = await startServiceIn(directory);
  const { call, prepare } = await openCampaigns(first);
  const { id, version } = await prepare();
  await call('POST mail/campaigns/:id/send')(id, { version });
  await first.clock.advance(SECOND_MS);
  const before = lettersIn(first);
  // These two make sure that the stop really falls in the middle: with no letters or all 50 out,
  // the test would prove nothing about resuming.
  expect(before.length).toBeGreaterThan(0);
  expect(before.length).toBeLessThan(READERS.length);
  first.dispose();

  const second = await startServiceIn(directory);
  await second.clock.advance(HOUR_MS);
  // Sorted and compared as a whole, the letters of both runs show a reader who got two as well as
  // one who got none.
  expect([...before, ...lettersIn(second)].sort()).toEqual([...READERS].sort());
  expect(campaignsOf(second).get(id).status).toBe('sent');
});

test('who leaves while a campaign is paused gets nothing more, nor does anybody after its end', async () => {
  const service = await startTestService();
  const { call, prepare } = await openCampaigns(service);
  const draft = await prepare();
  const { id } = draft;
  const sending = await call('POST mail/campaigns/:id/send')(id, { version: draft.version });
  // A campaign that is sending can no longer be edited. The refusal changes nothing, so the pause
  // below still goes by the version from the send call.
  await expect(
    call('PUT mail/campaigns/:id')(id, { version: sending.version, subject: 'Too late' }),
  ).rejects.toMatchObject({ code: 'INVALID_TRANSITION' });
  // Advancing by nothing lets the work that is due now run without time passing, so the pause
  // comes after a first part and before the rest.
  await service.clock.advance(0);
  const paused = await call('POST mail/campaigns/:id/pause')(id, { version: sending.version });
  const reached = lettersIn(service);
  await service.clock.advance(HOUR_MS);
  expect(lettersIn(service)).toEqual(reached);

  // Four readers the first part did not reach, each of whom drops out in a different way. The
  // empty defaults are there for the types.
  const [leaver = '', complainer = '', listLeaver = '', takenOff = ''] = READERS.filter(
    (email) => !reached.includes(email),
  );
  await service.store.transaction(() => {
    // The id of a mail is the campaign's id and the contact's id with a space between, so an event
    // can be recorded for somebody whose letter has not left yet.
    const mailTo = (email: string) => `${id} ${findContact(service, email)?.id}`;
    recordMailEvent(service, mailTo(leaver), { type: 'unsubscribed' });
    recordMailEvent(service, mailTo(complainer), { type: 'complaint' });
    leaveAsReader(service, 'readers', findContact(service, listLeaver)?.id ?? '');
    leaveList(service, 'readers', [findContact(service, takenOff)?.id ?? '']);
  });
  await call('POST mail/campaigns/:id/resume')(id, { version: paused.version });
  await service.clock.advance(HOUR_MS);
  const { status, progress } = await call('GET mail/campaigns/:id/progress')(id);
  expect(status).toBe('sent');
  // The parts add up to the total: 46 sent, 2 suppressed and 2 skipped make 50. Who drops out
  // during the pause stays in the count instead of vanishing from it.
  expect(progress).toMatchObject({ total: 50, sent: 46, suppressed: 2, skipped: 2, queued: 0 });
  expect(lettersIn(service)).not.toContain(leaver);
  expect(lettersIn(service)).not.toContain(complainer);
  expect(lettersIn(service)).not.toContain(listLeaver);
  expect(lettersIn(service)).not.toContain(takenOff);

  const again = await call('POST mail/campaigns/:id/duplicate')(id);
  const { audience } = await call('POST mail/campaigns/:id/checks')(again.id);
  // The copy counts its audience afresh: two of the 50 are no longer selected, and of the 48 left
  // one has unsubscribed and one is suppressed, which leaves 46.
  expect(audience).toMatchObject({ selected: 48, eligible: 46, unsubscribed: 1, suppressed: 1 });
});

test('a test sends its better variant to everybody who was held back', async () => {
  const service = await startTestService();
  const { call, prepare } = await openCampaigns(service);
  const variants = [{ key: 'a' as const }, { key: 'b' as const, subject: 'The better letter' }];
  // 40 percent of 50 readers are 20, so each variant goes to 10 and 30 are held back. Ten are
  // above the minimum sample of 5, so the figures may decide.
  const abTest = { ...defaultAbTest(), variants, samplePercent: 40, minSample: 5 };
  const { id, version } = await prepare({ kind: 'ab_test', abTest });
  await call('POST mail/campaigns/:id/send')(id, { version });
  await service.clock.advance(HOUR_MS);
  expect(lettersIn(service)).toHaveLength(20);

  // One click is enough to decide: b then has 1 of 10 and a has none.
  const [reader] = mailsOf(service)
    .where({ source: `campaign ${id}` })
    .filter(({ variant }) => variant === 'b');
  await service.store.transaction(() =>
    recordMailEvent(service, reader?.id ?? '', { type: 'clicked', detail: 'https://a.test' }),
  );
  await service.clock.advance(4 * HOUR_MS);
  const { variants: results, abDecision } = await call('GET mail/campaigns/:id/analytics')(id);
  expect(abDecision).toEqual({ reason: 'metric', metric: 'click', minSample: 5 });
  // The winner gets its own 10 and the 30 held back, which makes 40; the other stays at 10.
  expect(results.map(({ key, sent, winner }) => ({ key, sent, winner }))).toEqual([
    { key: 'a', sent: 10, winner: false },
    { key: 'b', sent: 40, winner: true },
  ]);
  const page = await call('GET mail/campaigns/:id/recipients')(id, { activity: 'clicked' });
  expect(page).toMatchObject({ total: 1, counts: { all: 50, clicked: 1 } });
});

test('a test whose readers get their mail at another hour lasts from then on', async () => {
  const service = await startTestService();
  const { call, prepare } = await openCampaigns(service);
  const variants = [{ key: 'a' as const }, { key: 'b' as const, subject: 'The better letter' }];
  const abTest = { ...defaultAbTest(), variants, samplePercent: 40, minSample: 5 };
  const { id, version } = await prepare({ kind: 'ab_test', abTest, timezone: 'UTC' });
  // The window opens eight to nine hours from now, wrapping past midnight: at 20:30 it is (20 + 9)
  // % 24 = 5, so 05:00. The campaign is set to UTC to match, and with seven weekdays no day is
  // left out.
  const startHour = (new Date(service.clock.now()).getUTCHours() + 9) % 24;
  const smartWindow = {
    ...defaultSmartWindow(),
    startHour,
    endHour: startHour + 1,
    weekdays: [1, 2, 3, 4, 5, 6, 7],
  };
  const timing = { version, scheduledAt: null, sendTiming: 'smart', smartWindow } as const;
  await call('POST mail/campaigns/:id/schedule')(id, timing);
  const decision = async () => (await call('GET mail/campaigns/:id/analytics')(id)).abDecision;
  await service.clock.advance(12 * HOUR_MS);
  // Twelve hours after the start the window has been open for three to four, so the sample is out
  // but the test still runs. Counted from the start of the campaign it would be over by now, as
  // the five hours of the test above show.
  expect([lettersIn(service).length, await decision()]).toEqual([20, null]);
  await service.clock.advance(2 * HOUR_MS);
  // Nobody clicked, so neither variant is ahead, and the test still ends with a decision.
  expect(await decision()).toMatchObject({ reason: 'tie' });
});

test('a link that leads each reader elsewhere is counted as one', async () => {
  const service = await startTestService();
  const { call, prepare } = await openCampaigns(service, READERS.slice(0, 3));
  // The address differs from reader to reader once the field is filled in. In the design its
  // ampersand is written as an entity, while the analytics are expected to give it back plain.
  const url = 'https://shop.example/points?a=1&mail={{ email }}';
  const html = `<a href="${url.replace('&', '&amp;')}">Points</a> <a href="{{ unsubscribe_url }}">Leave</a>`;
  const template = await call('POST mail/templates')({ name: 'Points', html });
  const { id, version } = await prepare({ templateId: template.id });
  await call('POST mail/campaigns/:id/send')(id, { version });
  await service.clock.advance(MINUTE_MS);
  // The third reader's letter is not followed, which tells clicks apart from letters sent.
  const sent = outboxIn(service).filter(({ to }) => READERS.slice(0, 2).includes(to));
  for (const letter of sent) {
    // Finds the counted link in the letter by the /link/ in its path.
    const [, link = ''] = letter.html?.match(/href="([^"]+\/link\/[^"]+)"/) ?? [];
    const answer = await service.visitor().send(link);
    // The redirect leads to the address with this reader's own email in it, though the figures
    // keep the form with the field.
    expect(answer.headers.get('Location')).toBe(url.replace('{{ email }}', letter.to));
  }
  const { links } = await call('GET mail/campaigns/:id/analytics')(id);
  // One entry for both clicks, and none for the unsubscribe link: the lengths of the two lists
  // have to agree as well.
  expect(links).toMatchObject([{ url, label: 'Points', uniqueClicks: 2 }]);
});

test('a scheduled campaign starts by itself, unless it is taken back or no longer complete', async () => {
  const service = await startTestService();
  const { call, prepare } = await openCampaigns(service, READERS.slice(0, 3));
  const schedule = async (changes?: Partial<CampaignDraft>) => {
    const { id, version } = await prepare(changes);
    const scheduledAt = timestamp(service.clock, DAY_MS);
    const timing = { version, scheduledAt, sendTiming: 'scheduled' } as const;
    return call('POST mail/campaigns/:id/schedule')(id, timing);
  };
  // A subject of nothing but a space counts as missing, and so does the content of a template made
  // without any text.
  await expect(schedule({ subject: ' ' })).rejects.toMatchObject({
    code: 'PRE_SEND_CHECKS_FAILED',
  });
  const blank = await (await signInTo(service, 'owner')).calls<TemplateCalls>()(
    'POST mail/templates',
  )({ name: 'Blank', kind: 'marketing' });
  await expect(schedule({ templateId: blank.id })).rejects.toMatchObject({
    code: 'PRE_SEND_CHECKS_FAILED',
  });
  // Three campaigns that start out alike: one is left alone, one taken back, and one made
  // incomplete after scheduling.
  const kept = await schedule();
  const takenBack = await schedule();
  const broken = await schedule();
  await call('POST mail/campaigns/:id/schedule')(takenBack.id, {
    version: takenBack.version,
    scheduledAt: null,
  });
  // A scheduled campaign may be edited even so far that it cannot be sent. That comes out when it
  // is due, and it then ends as failed.
  await call('PUT mail/campaigns/:id')(broken.id, { version: broken.version, templateId: null });

  await service.clock.advance(DAY_MS + HOUR_MS);
  const states = [kept, takenBack, broken].map(({ id }) => campaignsOf(service).get(id));
  expect(states.map(({ status }) => status)).toEqual(['sent', 'draft', 'failed']);
  // Three readers and one campaign that went out make three letters; the other two sent nothing.
  expect(lettersIn(service)).toHaveLength(3);

  const { id } = await schedule();
  // Calls the job's own handler for giving up, as if the service had been off at the time set. Too
  // late leads back to a draft, not to failed, so that somebody can choose a new time. Without a
  // handler the campaign would remain scheduled and the next line would fail.
  startingCampaign.giveUp?.(service, { id }, new Refusal(409, TOO_LATE, 'The service was off.'));
  expect(campaignsOf(service).get(id)).toMatchObject({ status: 'draft' });
});

test('a suspended company’s campaign waits until it may send again', async () => {
  const service = await startTestService();
  const { call, prepare } = await openCampaigns(service);
  const { id, version } = await prepare();
  const suspend = (suspension: { reason: null } | null) =>
    service.store.transaction(() =>
      setSendingStanding(service, { provider: 'production', suspension }),
    );
  await call('POST mail/campaigns/:id/send')(id, { version });
  // The campaign was accepted before the suspension, but as the clock has not moved since, no
  // letter has left yet.
  await suspend({ reason: null });
  await service.clock.advance(HOUR_MS);
  expect(lettersIn(service)).toEqual([]);
  expect(campaignsOf(service).get(id).deferredReason).toBe('PROVIDER_SENDING_PAUSED');
  // Lifting the suspension is enough: nobody has to resume the campaign, which goes on as the
  // clock advances.
  await suspend(null);
  await service.clock.advance(HOUR_MS);
  expect(lettersIn(service)).toHaveLength(READERS.length);
});

test('after a sending that fails for good nobody is left waiting', async () => {
  const service = await startTestService();
  const { call, prepare } = await openCampaigns(service);
  const { id, version } = await prepare();
  await call('POST mail/campaigns/:id/send')(id, { version });
  await service.clock.advance(0);
  const reached = lettersIn(service).length;
  // Taking away the launch record in the middle of sending makes the rest fail for good, after a
  // first part may have left.
  await service.store.transaction(() => launchesOf(service).remove(id));
  await service.clock.advance(HOUR_MS);
  const { status, progress } = await call('GET mail/campaigns/:id/progress')(id);
  expect(status).toBe('failed');
  // Those not reached are counted as skipped, so nobody appears to be waiting for a campaign that
  // has ended.
  expect(progress).toMatchObject({ queued: 0, sent: reached, skipped: READERS.length - reached });
});

test('a queue that fills and empties in parts counts everybody at any time', async () => {
  const service = await startTestService();
  const readers = Array.from({ length: 1100 }, (_, number) => `reader${number}@letters.test`);
  const { call, prepare } = await openCampaigns(service, readers);
  const { id, version } = await prepare();
  const begun = await call('POST mail/campaigns/:id/send')(id, { version });
  // No time has passed since the send call, so this counts readers whose mail is not in the queue
  // yet along with those whose mail is.
  expect(begun.progress).toMatchObject({ total: 1100, queued: 1100 });
  expect((await call('GET mail/campaigns/:id/recipients')(id, {})).total).toBe(1100);
  await service.clock.advance(0);
  const { length: sent } = lettersIn(service);
  // The version from the send answer is still accepted, although letters may have left since.
  const cancelled = await call('POST mail/campaigns/:id/cancel')(id, { version: begun.version });
  // How many left before the cancelling is up to the queue, so the rest is worked out from the
  // outbox; sent and skipped together have to make 1100.
  const ended = { total: 1100, queued: 0, sent, skipped: 1100 - sent };
  expect(cancelled.progress).toMatchObject(ended);
  await service.clock.advance(HOUR_MS);
  // An hour later the queue has been cleared, and the figures must be the same as right after the
  // cancelling. The recipients page has to agree with them.
  expect(await call('GET mail/campaigns/:id/progress')(id)).toMatchObject({ progress: ended });
  const skipped = await call('GET mail/campaigns/:id/recipients')(id, { status: 'skipped' });
  expect(skipped.total).toBe(1100 - sent);
});

test('in its sandbox the provider takes mail for verified addresses only', async () => {
  const service = await startTestService();
  // One address the sandbox refuses and one it accepts. The second lies outside the domain that
  // lettersIn reads, so an empty result there speaks for the first alone.
  const { call, prepare } = await openCampaigns(service, ['a@letters.test', 'a@sample.example']);
  await service.store.transaction(() =>
    setSendingStanding(service, { provider: 'sandbox', suspension: null }),
  );
  const { id, version } = await prepare();
  await call('POST mail/campaigns/:id/send')(id, { version });
  await service.clock.advance(HOUR_MS);
  expect(lettersIn(service)).toEqual([]);
  const { items } = await call('GET mail/campaigns/:id/recipients')(id, {});
  expect(items.map(({ email, errorCode }) => [email, errorCode])).toEqual([
    ['a@letters.test', 'PROVIDER_REJECTED'],
    ['a@sample.example', undefined],
  ]);
  const { counts, links } = await call('GET mail/campaigns/:id/analytics')(id);
  // A rejected mail still counts as submitted: 2 submitted are 1 rejected and 1 delivered.
  expect(counts).toMatchObject({ eligible: 2, submitted: 2, rejected: 1, delivered: 1 });
  expect(links.map(({ label }) => label)).toContain('Living room');
});

test('a campaign that waits for its readers’ hours says so from the start, and after a pause', async () => {
  const service = await startTestService();
  const { call, prepare } = await openCampaigns(service, ['a@letters.test']);
  const { id, version } = await prepare();
  // Opens in an hour at the earliest.
  const startHour = (new Date(service.clock.now()).getUTCHours() + 2) % 24;
  // One hour wide and one to two hours away: at 10:30 it runs from 12:00 to 13:00.
  const smartWindow = { ...defaultSmartWindow(), startHour, endHour: startHour + 1 };
  const smart = { sendTiming: 'smart', smartWindow, scheduledAt: null } as const;
  const begun = await call('POST mail/campaigns/:id/schedule')(id, { version, ...smart });
  // The time is taken from the first answer, so the check after the resume shows that a short
  // pause does not move it.
  const waiting = { deferredReason: 'SMART_SEND_WAITING', deferredUntil: begun.deferredUntil };
  expect(begun).toMatchObject({ status: 'sending', ...waiting });
  const paused = await call('POST mail/campaigns/:id/pause')(id, { version: begun.version });
  expect(paused.deferredReason).toBeNull();
  const resumed = await call('POST mail/campaigns/:id/resume')(id, { version: paused.version });
  expect(resumed).toMatchObject({ status: 'sending', ...waiting });

  // Whose hour passes in a pause gets the mail at their next one.
  const again = await call('POST mail/campaigns/:id/pause')(id, { version: resumed.version });
  // The window closes three hours from now at the latest, so six hours in a pause pass it by
  // completely.
  await service.clock.advance(6 * HOUR_MS);
  await call('POST mail/campaigns/:id/resume')(id, { version: again.version });
  await service.clock.advance(HOUR_MS);
  // Resuming must not send late: seven hours in, the mail waits for the next window instead of
  // leaving at once.
  expect(lettersIn(service)).toEqual([]);
  // Another day takes in the next window, and exactly one letter leaves in spite of the two
  // pauses.
  await service.clock.advance(DAY_MS);
  expect(lettersIn(service)).toEqual(['a@letters.test']);
});
