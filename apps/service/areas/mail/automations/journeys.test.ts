/*
 * Runs whole journeys against a test service whose clock the tests move by hand. Each test calls
 * openJourneys() for a service of its own with an owner, a list and a template, then activates an
 * automation, lets something happen to a contact and advances the clock so that due work is done.
 * Results are read from outside, as letters in the outbox and as runs given by the API. Time moves
 * only when a test advances it, so the minutes in the tests add up exactly.
 */
import { expect, test } from 'vitest';
import { addDays } from '#contracts/calendar-days.ts';
import type { ContactCalls } from '#contracts/mail/audience/contact-calls.ts';
import type { ContactListCalls } from '#contracts/mail/audience/contact-list-calls.ts';
import type { SignupFormCalls } from '#contracts/mail/audience/signup-form-calls.ts';
import type { MailAutomationCalls } from '#contracts/mail/automations/automation-calls.ts';
import type { AutomationStep, AutomationTrigger } from '#contracts/mail/automations/automations.ts';
import type { TemplateCalls } from '#contracts/mail/design/template-calls.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { addContact, changeStatus } from '#service/areas/mail/audience/contacts/contact-writing.ts';
import { contactsOf, findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { setSendingStanding } from '#service/areas/mail/sending-standing.ts';
import { templatesOf } from '#service/areas/mail/templates/templates.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '#service/frame/clock.ts';
import { refused } from '#service/testing/refused.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { watchingDates } from './running/date-trigger.ts';

/**
 * The one template behind all the mail steps. Its subject holds a variable, so a finished letter
 * shows whether the contact's name was filled in; some tests save it again with other html.
 */
const LETTER = {
  id: 'letter',
  name: 'Letter',
  kind: 'marketing',
  mode: 'code',
  category: 'welcome',
  language: 'en',
  direction: 'ltr',
  subject: 'Welcome {{ first_name }}',
  preheader: '',
  description: '',
  html: '<p>Hello</p>',
  updatedAt: '2026-01-01T00:00:00.000Z',
  revision: 1,
  version: 1,
  archived: false,
} as const;

/**
 * Mail steps differ by id alone and share the template, so tests tell letters apart by their
 * number and not by their text.
 */
const send = (id: string): AutomationStep => ({ id, type: 'send_email', templateId: LETTER.id });
/**
 * The id is made from the minutes, so two waits of equal length in one automation would share an
 * id. Tests that need such a pair write their steps out.
 */
const wait = (minutes: number): AutomationStep => ({
  id: `wait ${minutes}`,
  type: 'wait',
  minutes,
});

async function openJourneys() {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const call = owner.calls<MailAutomationCalls & ContactListCalls & SignupFormCalls>();
  const list = await call('POST mail/lists')({ name: 'News', description: '' });
  // Writes that go round the API need a transaction of their own, which this gives them.
  const change = <Result>(work: () => Result) => service.store.transaction(work);
  await change(() => templatesOf(service).save({ ...LETTER }));

  // Adds the contact as already subscribed, without a form or a confirmation, so mail may go out
  // at once.
  const subscribe = (email: string) =>
    change(() =>
      addContact(service, email, { firstName: 'Amal' }, { source: 'manual', status: 'subscribed' }),
    );
  // Makes a draft and switches it on with the version the draft came back with. The result is the
  // active automation, whose newer version the next call has to send. A test that expects a
  // refusal can await this whole chain.
  const activate = async (trigger: AutomationTrigger, ...steps: AutomationStep[]) => {
    const input = { name: 'Journey', description: '', trigger, steps, frequencyLimit: null };
    const { id, version } = await call('POST mail/automations')(input);
    return call('POST mail/automations/:id/activate')(id, { version });
  };
  const join = (...contactIds: string[]) =>
    call('POST mail/lists/:id/members')(list.id, { contactIds });
  const runs = async (id: string) => (await call('GET mail/automations/:id/runs')(id, {})).items;
  // Filters the outbox by address, so letters to others do not disturb a count.
  const letters = (to: string) => outboxIn(service).filter((letter) => letter.to === to);
  return { service, owner, call, change, list, subscribe, activate, join, runs, letters };
}

test('who joins a list walks through mail, wait and condition by the clock', async () => {
  const { service, call, list, subscribe, activate, join, runs, letters } = await openJourneys();
  const { id: amal } = await subscribe('amal@reader.test');
  // The contact is given no tags, so this rule fails for her and the branch for VIPs is passed
  // over.
  const isVip = {
    op: 'and',
    rules: [{ field: 'tags', operator: 'has_tag', value: 'vip' }],
  } as const;
  // The constant's rules are readonly, hence the copy into a fresh array. With skip at 1, a failed
  // condition passes over one step, here the last mail.
  const journey = await activate(
    { type: 'list_joined', listId: list.id },
    send('first'),
    wait(90),
    { id: 'vip?', type: 'condition', rule: { ...isVip, rules: [...isVip.rules] }, skip: 1 },
    send('only vip'),
  );
  await join(amal);
  // One minute short of the 90: the first mail is out and the run stands in the wait, at stepIndex
  // 1, which is shown as step 2.
  await service.clock.advance(89 * MINUTE_MS);
  expect(letters('amal@reader.test').map(({ subject }) => subject)).toEqual(['Welcome Amal']);
  expect(await runs(journey.id)).toMatchObject([{ status: 'running', currentStep: 2 }]);

  // Now the 90 minutes are full. Condition and skip need no further time, so the run ends in the
  // same advance, still with one letter.
  await service.clock.advance(MINUTE_MS);
  const [run] = await runs(journey.id);
  expect(run).toMatchObject({ status: 'completed', currentStep: null });
  expect(letters('amal@reader.test')).toHaveLength(1);
  const log = await call('GET mail/automations/:id/runs/:runId/steps')(journey.id, run?.id ?? '');
  // The step that was passed over is logged as well, as skipped, so the log has an entry for all
  // four places.
  expect(log.items.map(({ stepIndex, status }) => [stepIndex, status])).toEqual([
    [0, 'completed'],
    [1, 'completed'],
    [2, 'completed'],
    [3, 'skipped'],
  ]);
});

test('consent is asked before every mail, and its want ends the run', async () => {
  const { service, change, list, subscribe, activate, join, runs, letters } = await openJourneys();
  const { id: amal } = await subscribe('amal@reader.test');
  const journey = await activate(
    { type: 'list_joined', listId: list.id },
    send('1'),
    wait(60),
    send('2'),
  );
  await join(amal);
  // Lets the first mail leave while she is still subscribed; the wait of 60 minutes has then
  // begun.
  await service.clock.advance(MINUTE_MS);
  await change(() => {
    changeStatus(service, contactsOf(service).get(amal), 'unsubscribed');
  });
  // This reaches minute 61, past the end of the wait, so the second mail has come due and is held
  // back by her status alone.
  await service.clock.advance(HOUR_MS);
  expect(letters('amal@reader.test')).toHaveLength(1);
  // The run counts as exited and not as failed, with the reason kept in lastError.
  expect(await runs(journey.id)).toMatchObject([{ status: 'exited', lastError: 'NOT_SUBSCRIBED' }]);
});

test('mails over the limit wait, and a paused journey goes on where it stood', async () => {
  const { service, call, list, subscribe, activate, join, runs, letters } = await openJourneys();
  const { id: amal } = await subscribe('amal@reader.test');
  // Four mails with no wait between them, so only the limit can hold one back.
  const steps = ['1', '2', '3', '4'].map(send);
  const journey = await activate({ type: 'list_joined', listId: list.id }, ...steps);
  await join(amal);
  await service.clock.advance(HOUR_MS);
  // The automation sets no frequencyLimit of its own, and still the fourth mail does not follow
  // the third within the hour.
  expect(letters('amal@reader.test')).toHaveLength(3);

  const { version } = await call('POST mail/automations/:id/pause')(journey.id, journey);
  // Two days are enough for the limit to let another mail through, so it is the pause that keeps
  // the count at three here.
  await service.clock.advance(2 * DAY_MS);
  expect(letters('amal@reader.test')).toHaveLength(3);
  await call('POST mail/automations/:id/activate')(journey.id, { version });
  // Advancing by nothing moves no time but does the work that is due. The fourth letter comes at
  // once, and the first three are not sent again.
  await service.clock.advance(0);
  expect(letters('amal@reader.test')).toHaveLength(4);
  expect(await runs(journey.id)).toMatchObject([{ status: 'completed' }]);
});

test('a wait that is shortened or removed in a pause no longer holds anybody', async () => {
  const { service, call, list, subscribe, activate, join, runs, letters } = await openJourneys();
  const { id: amal } = await subscribe('amal@reader.test');
  const trigger = { type: 'list_joined', listId: list.id } as const;
  // Three days are 4320 minutes, far more than the test lets pass, so a letter can only come if
  // the edit takes effect.
  const long = { id: 'pause', type: 'wait', minutes: 3 * 24 * 60 } as const;
  let journey = await activate(trigger, long, send('1'), { ...long, id: 'later' }, send('2'));
  // Goes the full way of an edit: pause, change, activate. Each answer replaces journey, because
  // each step raises the version that the next one must name.
  const edit = async (...steps: AutomationStep[]) => {
    journey = await call('POST mail/automations/:id/pause')(journey.id, journey);
    const { name, description, frequencyLimit, version } = journey;
    const input = { name, description, trigger, steps, frequencyLimit, version };
    journey = await call('PUT mail/automations/:id')(journey.id, input);
    journey = await call('POST mail/automations/:id/activate')(journey.id, journey);
  };
  await join(amal);
  await service.clock.advance(HOUR_MS);
  // The wait keeps its id, so the run is still in it; only its length drops to 90 minutes.
  await edit({ ...long, minutes: 90 }, send('1'), { ...long, id: 'later' }, send('2'));
  // 60 minutes before the edit and 29 after it make 89, so nothing is sent yet. The next minute
  // completes the 90, which shows that the wait counts from its beginning and not from the edit.
  await service.clock.advance(29 * MINUTE_MS);
  expect(letters('amal@reader.test')).toHaveLength(0);
  await service.clock.advance(MINUTE_MS);
  expect(letters('amal@reader.test')).toHaveLength(1);

  // Nor does a step go by, when others before it are removed too.
  await edit(send('2'));
  // The run stood in the second wait, at index 2. That wait and both steps before it are gone and
  // mail 2 has moved to index 0, yet it is neither missed nor delayed.
  await service.clock.advance(0);
  expect(letters('amal@reader.test')).toHaveLength(2);
  expect(await runs(journey.id)).toMatchObject([{ status: 'completed' }]);
});

test('a time of day that passes in a pause is waited for again', async () => {
  const { service, call, list, subscribe, activate, join, letters } = await openJourneys();
  const { id: amal } = await subscribe('amal@reader.test');
  // Lies an hour ahead of the test's clock, despite its name.
  const now = new Date(service.clock.now() + HOUR_MS);
  const zone = { timezone: 'UTC' };
  // The time of day is taken from a UTC string below, so the contact has to live in UTC for both
  // to mean the same moment.
  await service.store.transaction(() => contactsOf(service).update(amal, zone));
  // Cuts hours and minutes out of the ISO text: 2026-01-01T09:30:00.000Z gives 09:30.
  const until = now.toISOString().slice(11, 16);
  const trigger = { type: 'list_joined', listId: list.id } as const;
  const journey = await activate(trigger, { id: 'morning', type: 'wait', until }, send('1'));
  await join(amal);
  await service.clock.advance(MINUTE_MS);
  const { version } = await call('POST mail/automations/:id/pause')(journey.id, journey);
  // The awaited time comes about one hour after the start and so passes during these five hours of
  // pause.
  await service.clock.advance(5 * HOUR_MS);
  await call('POST mail/automations/:id/activate')(journey.id, { version });
  // About six hours after the start there is still no letter: the time that was missed is not made
  // up for on activation.
  await service.clock.advance(HOUR_MS);
  expect(letters('amal@reader.test')).toHaveLength(0);
  // Brings the total to 25 hours and a minute, just past the same time on the next day.
  await service.clock.advance(19 * HOUR_MS);
  expect(letters('amal@reader.test')).toHaveLength(1);
});

test('a date that passed while the service was off starts its journey', async () => {
  const { service, change, activate, runs } = await openJourneys();
  const now = service.clock.now();
  // Gives the calendar day in UTC that lies so many days back.
  const day = (ago: number) => new Date(now - ago * DAY_MS).toISOString().slice(0, 10);
  const origin = { source: 'manual', status: 'subscribed' } as const;
  // One date falls inside the stretch that is caught up on below, the other before it.
  for (const ago of [2, 9]) {
    const attributes = { customer_since: day(ago) };
    await change(() => addContact(service, `${ago}@reader.test`, { attributes }, origin));
  }
  const trigger = { type: 'date', attributeKey: 'customer_since', offsetDays: 0 } as const;
  const { id } = await activate(trigger, send('1'));
  const since = new Date(now - 5 * DAY_MS).toISOString();
  // Scheduled again under the automation's own key, now with a since five days back, as if nobody
  // had looked at dates from then on. Two days ago lies within that, nine days ago does not.
  await change(() => watchingDates.schedule(service, { id, since }, { key: id }));
  await service.clock.advance(0);
  // The full list is compared, so a run for the older date would fail the test.
  expect((await runs(id)).map(({ email }) => email)).toEqual(['2@reader.test']);
});

test('while the company is suspended a journey waits, and then goes on', async () => {
  const { service, change, list, subscribe, activate, join, runs, letters } = await openJourneys();
  const { id: amal } = await subscribe('amal@reader.test');
  const { id } = await activate({ type: 'list_joined', listId: list.id }, send('first'));
  // Passing null lifts the suspension, while an object sets one, even with no reason in it.
  const suspend = (suspension: { reason: null } | null) =>
    change(() => setSendingStanding(service, { provider: 'production', suspension }));
  await suspend({ reason: null });
  await join(amal);
  // The first mail is due on joining, so these three hours pass with a step that could run but for
  // the suspension.
  await service.clock.advance(3 * HOUR_MS);
  expect(letters('amal@reader.test')).toEqual([]);
  await suspend(null);
  // No call restarts the run: after the suspension ends, it finds its own way on within the hour.
  await service.clock.advance(HOUR_MS);
  expect(letters('amal@reader.test')).toHaveLength(1);
  expect(await runs(id)).toMatchObject([{ status: 'completed' }]);
});

test('two journeys that hand a contact to each other come to an end', async () => {
  const { service, call, list, subscribe, activate, join, runs } = await openJourneys();
  const { id: amal } = await subscribe('amal@reader.test');
  const other = await call('POST mail/lists')({ name: 'Other', description: '' });
  // Leaving comes first, so the contact can join the same list afresh when the other journey sends
  // her back.
  const move = (from: string, to: string): AutomationStep[] => [
    { id: 'leave', type: 'remove_from_list', listId: from },
    { id: 'join', type: 'add_to_list', listId: to },
  ];
  const there = await activate(
    { type: 'list_joined', listId: list.id },
    ...move(list.id, other.id),
  );
  // The mirror of the first journey: its last step puts her on the list that starts the first one,
  // which could go on for ever.
  await activate({ type: 'list_joined', listId: other.id }, ...move(other.id, list.id));
  await join(amal);
  await service.clock.advance(HOUR_MS);
  // Exactly one run is expected in the first journey, so her return to its list did not begin a
  // second.
  expect(await runs(there.id)).toMatchObject([{ status: 'completed' }]);
});

test('a date begins one journey, on its day where the contact lives', async () => {
  const { service, change, activate, runs } = await openJourneys();
  const today = new Date(service.clock.now()).toISOString().slice(0, 10);
  const origin = { source: 'manual', status: 'subscribed' } as const;
  // Auckland is half a day or so ahead of UTC, so its date often differs from the one in UTC and a
  // start by the wrong calendar can show.
  const profile = {
    timezone: 'Pacific/Auckland',
    attributes: { customer_since: addDays(today, 2) },
  };
  await change(() => addContact(service, 'amal@reader.test', profile, origin));
  // The offset is added to the contact's date: with today at 1 January, the attribute says 3
  // January and the journey begins on the 4th.
  const trigger = { type: 'date', attributeKey: 'customer_since', offsetDays: 1 } as const;
  const journey = await activate(trigger, send('1'));
  const dayThere = (time = '') => dayInZone(time, profile.timezone);

  // Goes some days beyond the expected one, so a second start on a later day would show up as
  // another run.
  await service.clock.advance(6 * DAY_MS);
  const found = await runs(journey.id);
  // The entry time is turned into a day in the contact's zone before it is compared.
  expect(found.map(({ email, enteredAt }) => [email, dayThere(enteredAt)])).toEqual([
    ['amal@reader.test', addDays(today, 3)],
  ]);
});

test('a sign-up counts once it is confirmed, and starts the journey of its form', async () => {
  const { service, call, list, activate, runs, letters } = await openJourneys();
  const form = await call('POST mail/forms')({
    name: 'Newsletter',
    listId: list.id,
    fields: [
      { key: 'email', label: 'Email', type: 'email', required: true },
      { key: 'first_name', label: 'First name', type: 'text', required: false },
    ],
    consentText: 'I want the newsletter.',
    doubleOptIn: true,
    confirmation: { subject: 'Please confirm', body: 'Here: {{ confirm_url }}' },
    successMessage: '',
    language: 'en',
    status: 'active',
  });
  const journey = await activate({ type: 'form_submitted', formId: form.id }, send('1'));
  const visitor = service.visitor();
  // Sends the fields form-encoded, as a browser would, and without the owner's session.
  const post = (url: string, fields: Record<string, string>) =>
    visitor.send(url, { method: 'POST', body: new URLSearchParams(fields) });

  // An address that is none brings the form back with an alert, and the later count of submissions
  // shows that it left no record.
  expect(await (await post(form.hostedUrl, { email: 'nobody' })).text()).toContain('role="alert"');
  const entered = { email: 'amal@reader.test', first_name: 'Amal' };
  await post(form.hostedUrl, entered);
  // The same sign-up twice must bring one confirmation letter, which the empty rest below checks.
  await post(form.hostedUrl, entered);
  const [letter, ...more] = letters('amal@reader.test');
  expect(more).toEqual([]);
  expect(findContact(service, 'amal@reader.test')?.status).toBe('pending');

  // Takes the address out of the letter's first link. The first entry of a match is the whole
  // text, so it is left out.
  const [, link = ''] = letter?.html?.match(/href="([^"]+)"/) ?? [];
  // Merely opening the link confirms nothing, as programs that look into mail may do that too. The
  // sign-up takes effect with the POST that follows.
  await visitor.send(link);
  expect(await runs(journey.id)).toEqual([]);
  expect((await post(link, {})).status).toBe(200);
  // Confirming again has to be harmless: one run, one welcome and one submission are expected
  // below.
  await post(link, {});
  await service.clock.advance(MINUTE_MS);
  expect(findContact(service, 'amal@reader.test')).toMatchObject({
    status: 'subscribed',
    firstName: 'Amal',
    consent: { source: 'Newsletter', reference: 'I want the newsletter.' },
  });
  expect(await runs(journey.id)).toMatchObject([{ status: 'completed' }]);
  // The outbox gives the newest letter first, so the welcome stands before the confirmation that
  // preceded it.
  expect(letters('amal@reader.test').map(({ subject }) => subject)).toEqual([
    'Welcome Amal',
    'Please confirm',
  ]);
  const submissions = await call('GET mail/forms/:id/submissions')(form.id, {});
  expect(submissions.items).toMatchObject([{ status: 'confirmed' }]);
});

test('what is written into a letter after its automation was switched on reaches nobody, and it says so', async () => {
  const { call, change, service, list, subscribe, activate, join, letters } = await openJourneys();
  const { id } = await activate({ type: 'list_joined', listId: list.id }, send('letter'));
  // Saved straight into the store after activation, when the design has already been fixed for the
  // automation.
  await change(() => templatesOf(service).save({ ...LETTER, html: '<p>TODO</p>' }));
  expect(await call('GET mail/automations/:id')(id)).toMatchObject({
    editedSince: [{ name: 'Letter', link: 'mail/templates/letter/edit' }],
  });
  // She joins only after the edit, and her letter still carries the old text.
  await join((await subscribe('amal@reader.test')).id);
  await service.clock.advance(MINUTE_MS);
  expect(letters('amal@reader.test')).toMatchObject([{ html: expect.stringContaining('Hello') }]);
});

test('what an automation needs stays, or it is not activated', async () => {
  const { owner, call, change, service, list, activate } = await openJourneys();
  const archive = owner.calls<TemplateCalls>()('POST mail/templates/:id/archive');
  const trigger: AutomationTrigger = { type: 'list_joined', listId: list.id };
  const { id, version } = await activate(trigger, send('letter'));
  // The active automation relies on the template, so it cannot be archived. The refusal leaves its
  // version at 1, which the second try can therefore use again.
  await refused(archive(LETTER.id, { version: 1 }), 'RECORD_IN_USE');
  const paused = await call('POST mail/automations/:id/pause')(id, { version });
  // A paused automation no longer holds its template; activation has to notice the loss instead.
  await archive(LETTER.id, { version: 1 });
  await refused(
    call('POST mail/automations/:id/activate')(id, { version: paused.version }),
    'AUTOMATION_INCOMPLETE',
  );
  // Saving the constant again brings the template back unarchived, so that in the next case the
  // list alone is at fault.
  await change(() => templatesOf(service).save({ ...LETTER }));
  const toNowhere = { id: 'list', type: 'add_to_list', listId: 'gone' } as const;
  await refused(activate(trigger, send('letter'), toNowhere), 'AUTOMATION_INCOMPLETE');
  // The misspelled variable is meant: no contact field has that name, so nothing could fill it.
  await change(() => templatesOf(service).save({ ...LETTER, html: '<p>{{ frist_name }}</p>' }));
  await refused(activate(trigger, send('letter')), 'AUTOMATION_UNKNOWN_VARIABLE');

  const onDay = { type: 'date', attributeKey: 'birth_day', offsetDays: 0 } as const;
  // No attribute has this key, so the date could not come for anybody.
  await refused(activate(onDay, send('letter')), 'AUTOMATION_NEVER_BEGINS');
  const attributes = owner.calls<ContactCalls>();
  await attributes('POST mail/contact-attributes')({ key: 'seats', name: 'Seats', type: 'number' });
  // Relies on the new attribute being the last in the list.
  const seats = (await attributes('GET mail/contact-attributes')()).items.at(-1);
  // This attribute exists but holds a number, which is no more use to a date trigger than a
  // missing one.
  const onSeats = { ...onDay, attributeKey: 'seats' };
  await refused(activate(onSeats, send('letter')), 'AUTOMATION_NEVER_BEGINS');
  // The same attribute does fill a variable in a letter. Once that letter is in an active
  // automation, the attribute cannot be deleted either.
  await change(() => templatesOf(service).save({ ...LETTER, html: '<p>Seat {{ seats }}</p>' }));
  await activate(trigger, send('letter'));
  await refused(attributes('DELETE mail/contact-attributes/:id')(seats?.id ?? ''), 'RECORD_IN_USE');
});
