/*
 * Sends requests through the whole router to a small notes area, whose one stored note shows
 * whether a request took effect. The PUT route writes, emits an event and sets a cookie before it
 * may fail, so a failure has something to undo. Each test calls start() for a service of its own,
 * and many compare the answer with the note read straight from the store.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { z } from 'zod';
import { companiesIn } from '#service/directory/companies.ts';
import type { Area } from '#service/frame/area.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import { conflict } from '#service/frame/refusals.ts';
import { MAX_BODY_BYTES, takesBytes } from '#service/frame/request-body.ts';
import { requires, requiresModule } from '#service/frame/route.ts';
import { revise } from '#service/frame/versions.ts';
import { companyCollection } from '#service/store/collection.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';

const NOTE = `${COMPANY}/note`;
const FIRST = { id: 'note', text: 'first', version: 1 };
const notesOf = companyCollection<typeof FIRST>('notes');
const NoteBody = z.object({ text: z.string(), version: z.number() });

const notesArea: Area = {
  name: 'notes',
  addSample: (company) => void notesOf(company).save(FIRST),
  mount({ company }) {
    company.put('/note', requires('files.update'), requiresModule('module.files'), async (c) => {
      const { text, version } = NoteBody.parse(await c.req.json());
      // revise gets the version the caller last saw: 1 against a stored 1 saves version 2, while 0
      // ends in 409 VERSION_CONFLICT.
      const note = notesOf(c.var).save(revise(notesOf(c.var).get('note'), version, { text }));
      c.var.events.emit('accountChanged', { accountId: c.var.account.id });
      c.header('Set-Cookie', 'noted=yes');
      // Both throws must stay below the write, the event and the cookie; above them, the tests
      // would pass even if nothing were undone.
      if (text === 'refuse') throw conflict('TOO_LATE', 'Refused after writing.');
      if (text === 'crash') throw new Error('a detail that is nobody’s business');
      return c.json(note);
    });
    company.post('/note/touch', (c) => {
      // Asks for no version and adds one on every run, so the stored version counts how often the
      // handler ran.
      notesOf(c.var).update('note', { version: notesOf(c.var).get('note').version + 1 });
      return c.body(null, 204);
    });
    company.post('/note/picture', takesBytes(2 * MAX_BODY_BYTES), (c) =>
      c.json({ size: c.var.upload.size }),
    );
  },
};

async function start() {
  const service = await startTestService(notesArea);
  return {
    service,
    owner: await service.signIn('owner'),
    note: () => notesOf(service).get('note'),
  };
}

const edit = (text: string, version = 1) => JSON.stringify({ text, version });

describe('bad input', () => {
  // Two cases are easy to misread. 'no body' is taken in as {}, so it fails at NoteBody and not as
  // broken JSON. 'too much' wraps 1,048,576 letters in 23 more characters of JSON, which puts it
  // over the limit.
  const cases: {
    input: string;
    path?: string;
    headers?: HeadersInit;
    body?: string;
    answer: string;
  }[] = [
    { input: 'no session', headers: { Cookie: '' }, answer: '401 AUTHENTICATION_REQUIRED' },
    {
      input: 'a forged cookie',
      headers: { Cookie: 'velkari_session=x' },
      answer: '401 AUTHENTICATION_REQUIRED',
    },
    {
      input: 'a stale bearer',
      headers: { Authorization: 'Bearer x' },
      answer: '401 AUTHENTICATION_REQUIRED',
    },
    { input: 'no CSRF token', headers: { 'X-CSRF-Token': '' }, answer: '403 CSRF_INVALID' },
    { input: 'a wrong CSRF token', headers: { 'X-CSRF-Token': 'x' }, answer: '403 CSRF_INVALID' },
    { input: 'an unknown company', path: 'organizations/other/note', answer: '403 FORBIDDEN' },
    { input: 'an unknown path', path: `${COMPANY}/nothing`, answer: '404 NOT_FOUND' },
    { input: 'a broken escape', path: 'product/%E0%A4%A', answer: '404 NOT_FOUND' },
    { input: 'a stale version', body: edit('second', 0), answer: '409 VERSION_CONFLICT' },
    { input: 'broken JSON', body: '{"text":', answer: '400 INVALID_JSON' },
    { input: 'JSON of another shape', body: 'null', answer: '400 VALIDATION_ERROR' },
    { input: 'no body', body: '', answer: '400 VALIDATION_ERROR' },
    { input: 'too much', body: edit('x'.repeat(MAX_BODY_BYTES)), answer: '413 PAYLOAD_TOO_LARGE' },
    {
      input: 'plain text',
      headers: { 'Content-Type': 'text/plain' },
      answer: '415 UNSUPPORTED_MEDIA_TYPE',
    },
    { input: 'what is refused after a write', body: edit('refuse'), answer: '409 TOO_LATE' },
  ];

  test.each(cases)('$input gets $answer and changes nothing', async (bad) => {
    const { service, owner, note } = await start();
    const heard = vi.fn();
    service.events.on('accountChanged', heard);
    // What a case leaves out falls back to a request that would succeed, so the part it does set
    // is what gets refused.
    const { path = NOTE, headers, body = edit('second') } = bad;

    const response = await owner.send(path, { method: 'PUT', headers, body });
    const { error } = await response.json();
    expect(`${response.status} ${error.code}`).toBe(bad.answer);
    expect(error.requestId).toBe(response.headers.get('X-Request-Id'));
    // In the 'refuse' case the cookie was already set and the event already emitted, so both must
    // be dropped along with the write.
    expect(response.headers.has('Set-Cookie')).toBe(false);
    expect(note()).toEqual(FIRST);
    expect(heard).not.toHaveBeenCalled();
  });
});

test('a crash is logged under its request id, undone, and not told to the caller', async () => {
  const { owner, note } = await start();
  const log = vi.spyOn(console, 'error').mockReturnValue();
  onTestFinished(() => log.mockRestore());
  const response = await owner.send(NOTE, { method: 'PUT', body: edit('crash') });
  const { error } = await response.json();
  expect([response.status, error.message]).toEqual([500, 'Something went wrong in the service.']);
  expect(log.mock.calls[0]?.[0]).toContain(error.requestId);
  expect(note()).toEqual(FIRST);
});

test('a missing permission and a missing module are told apart', async () => {
  const { service, owner } = await start();
  const change = { text: 'second', version: 1 };
  const restricted = await service.signIn('restricted');
  await expect(restricted.put(NOTE, change)).rejects.toMatchObject({ code: 'FORBIDDEN' });
  // Both answers are 403, so the code has to tell them apart. The owner gets past requires to
  // requiresModule, and the company is read anew for each request, so the open session meets the
  // empty list.
  companiesIn(service).update(service.organizationId, { modules: [] });
  await expect(owner.put(NOTE, change)).rejects.toMatchObject({ code: 'MODULE_UNAVAILABLE' });
});

test('a refusal does not undo the request that runs beside it', async () => {
  const { owner, note } = await start();
  const texts = ['refuse', 'second', 'third'];
  // All three are sent before any answer is awaited, and all build on version 1. 'refuse' writes
  // and is undone, 'second' still finds version 1 and saves 2, and 'third' then comes too late
  // with its 1.
  const sent = texts.map((text) => owner.send(NOTE, { method: 'PUT', body: edit(text) }));
  expect((await Promise.all(sent)).map(({ status }) => status)).toEqual([409, 200, 409]);
  expect(note()).toMatchObject({ text: 'second', version: 2 });
});

test('a path that takes uploads takes more, and other types', async () => {
  const { owner } = await start();
  // One byte above the usual limit and below the doubled one of this route. A route that takes
  // JSON would answer 413.
  const body = new Uint8Array(MAX_BODY_BYTES + 1).fill(200);
  const headers = { 'Content-Type': 'image/png', 'Idempotency-Key': 'key' };
  const response = await owner.send(`${NOTE}/picture`, { method: 'POST', headers, body });
  expect(await response.json()).toEqual({ size: body.length });
});

describe('a repeated key', () => {
  const keyed = (body: string, headers = {}) => ({
    method: 'PUT',
    body,
    headers: { 'Idempotency-Key': 'key', ...headers },
  });

  test('gives the first answer again, even while that is under way', async () => {
    const { owner, note } = await start();
    // The edit builds on version 1, so a second run would find version 2 and answer 409. Three
    // equal answers therefore mean one run.
    const sent = [1, 2, 3].map(() => owner.send(NOTE, keyed(edit('second'))));
    for (const response of await Promise.all(sent)) {
      expect(await response.json()).toEqual({ id: 'note', text: 'second', version: 2 });
      expect(response.headers.getSetCookie()).toEqual(['noted=yes']);
    }
    expect(note().version).toBe(2);
  });

  test('acts once where the answer has no content', async () => {
    const { owner, note } = await start();
    const touch = async () =>
      (await owner.send(`${NOTE}/touch`, { ...keyed(''), method: 'POST' })).status;
    // The array is filled from left to right, so the version is read after both calls: 2 means one
    // run, 3 would mean two.
    expect([await touch(), await touch(), note().version]).toEqual([204, 204, 2]);
  });

  test('is refused with another body, until a day has passed', async () => {
    const { service, owner, note } = await start();
    await owner.send(NOTE, keyed(edit('second')));
    // Version 2 is the right one by now, so the refusal can only come from the key.
    const refused = await owner.send(NOTE, keyed(edit('third', 2)));
    expect([refused.status, (await refused.json()).error.code]).toEqual([
      409,
      'IDEMPOTENCY_CONFLICT',
    ]);
    expect(note().text).toBe('second');
    await service.clock.advance(DAY_MS);
    await owner.send(NOTE, keyed(edit('third', 2)));
    expect(note().text).toBe('third');
  });

  test('is known to the same person after signing in again', async () => {
    const { service, owner, note } = await start();
    await owner.send(NOTE, keyed(edit('second')));
    // Were the key tied to the first session, this edit would run again, with version 1 against a
    // stored 2, and get 409.
    const again = await (await service.signIn('owner')).send(NOTE, keyed(edit('second')));
    expect([again.status, note().version]).toEqual([200, 2]);
  });

  test('opens the answer to nobody else', async () => {
    const { service, owner } = await start();
    const request = keyed(edit('second'));
    await owner.send(NOTE, request);
    // The owner's answer is already remembered here, so these requests fail the test if it is
    // handed out before the sender is checked.
    expect((await service.visitor().send(NOTE, request)).status).toBe(401);
    expect((await (await service.signIn('restricted')).send(NOTE, request)).status).toBe(403);
    const forged = keyed(edit('second'), { 'X-CSRF-Token': 'x' });
    expect((await owner.send(NOTE, forged)).status).toBe(403);
  });
});
