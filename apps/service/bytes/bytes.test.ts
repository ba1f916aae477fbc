/*
 * Tests files on their whole way through the service: in by raw upload or Base64, onto the disk,
 * and out as a download. A small area of its own offers the routes, and each service gets a real
 * data file in a temporary folder, so that the tests can compare what lies in `bytes/` before and
 * after. Refusals, an undone transaction and a restart must leave neither a file too many nor one
 * too few. The last tests need no service: they give `checkPicture` real and patched pictures.
 */
import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import sharp from 'sharp';
import { describe, expect, onTestFinished, test } from 'vitest';
import { z } from 'zod';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { AREAS } from '#service/areas/areas.ts';
import type { Area } from '#service/frame/area.ts';
import { conflict } from '#service/frame/refusals.ts';
import { takesBase64, takesBytes } from '#service/frame/request-body.ts';
import { requires } from '#service/frame/route.ts';
import { endAllSessions } from '#service/frame/sessions.ts';
import { samplePerson } from '#service/sample/people.ts';
import { createService } from '#service/service.ts';
import { companyCollection, sharedCollection } from '#service/store/collection.ts';
import { TestClient } from '#service/testing/test-client.ts';
import { COMPANY, signInTo } from '#service/testing/test-service.ts';
import { decodeBase64 } from './base64.ts';
import type { StoredBytes } from './byte-store.ts';
import { download } from './download.ts';
import { checkPicture } from './pictures.ts';

const MAX_BYTES = 2000;
const CLIPS = `${COMPANY}/clips`;
/**
 * A clip takes over the id of its bytes, which is also the file's name on the disk. That is why
 * the tests can compare `added()` with `clip.id`.
 */
const clipsOf = companyCollection<{ id: string; type: string; content: StoredBytes }>('clips');

const clipsArea: Area = {
  name: 'clips',
  mount({ company }) {
    company.post('/clips', requires('files.create'), takesBytes(MAX_BYTES), (c) => {
      const content = c.var.upload.keep();
      // Thrown once the content is kept, so what was written has to be taken back and not just
      // never begun.
      if (c.req.query('refuse')) throw conflict('TOO_LATE', 'Refused after keeping.');
      return c.json(clipsOf(c.var).save({ id: content.id, type: c.var.upload.type, content }));
    });
    // This route refuses whatever it gets. `TOO_LATE` therefore means that the content passed
    // `decodeBase64` and was kept, while any other code means that it was stopped earlier.
    company.put('/clips', takesBase64(MAX_BYTES), async (c) => {
      const { base64 } = z.object({ base64: z.string() }).parse(await c.req.json());
      c.var.bytes.keep(decodeBase64(base64, MAX_BYTES));
      throw conflict('TOO_LATE', 'Refused after keeping.');
    });
    company.get('/clips/:id', (c) => {
      const name = c.req.query('name') ?? 'clip';
      // Asks for `inline` every time, so an answer that comes as an attachment was decided by
      // `download` alone.
      return download(c, { ...clipsOf(c.var).get(c.req.param('id')), name, inline: true });
    });
  },
};

/**
 * Given the folder of an earlier service, it opens that service's data again, as after a restart.
 */
async function start(folder = mkdtempSync(join(tmpdir(), 'velkari-'))) {
  const service = await createService({
    dataFile: join(folder, 'data'),
    origin: 'http://localhost',
    samplePassword: SAMPLE_PASSWORD,
    areas: [...AREAS, clipsArea],
  });
  // The service ends before its folder goes. A folder that was used twice is also removed twice,
  // which `force` allows.
  onTestFinished(() =>
    service.dispose().then(() => rmSync(folder, { recursive: true, force: true })),
  );
  // Recursive, so that a file still waiting in `pending/` counts as left behind too.
  const onDisk = () => readdirSync(join(folder, 'bytes'), { recursive: true });
  const before = onDisk();
  const added = () => onDisk().filter((name) => !before.includes(name as never));
  return { service, folder, added, owner: await signInTo(service, 'owner') };
}

function upload(client: TestClient, body: BodyInit, type = 'text/plain', query = '') {
  // The key is the same for each upload, so a second one to the same service counts as a
  // repetition of the first. `duplex` is what Node demands for a body that streams.
  const headers = { 'Content-Type': type, 'Idempotency-Key': 'key' };
  return client.send(CLIPS + query, { method: 'POST', body, headers, ...{ duplex: 'half' } });
}

/** A body that calls `midway` between its two chunks. */
function inTwoChunks(midway: () => unknown): BodyInit {
  // The second chunk waits until `midway` is done, and a rejection from it breaks the body off
  // after the first.
  async function* chunks() {
    yield Buffer.from('first');
    await midway();
    yield Buffer.from('second');
  }
  return chunks() as unknown as BodyInit;
}

const picture = (width = 3) =>
  sharp({ create: { width, height: 2, channels: 4, background: '#f008' } });

describe('an upload', () => {
  test('is kept as it came, JSON too, and only once for one key', async () => {
    const { owner, added } = await start();
    // Not valid JSON on purpose: parsing it anywhere on the way would fail, so only untouched
    // bytes can come back.
    const clip = await (await upload(owner, '{"broken":', 'application/json')).json();
    expect(await (await upload(owner, '{"broken":', 'application/json')).json()).toEqual(clip);
    // The same key with another content is a conflict, not a repetition.
    expect((await upload(owner, 'other bytes')).status).toBe(409);
    expect(added()).toEqual([clip.id]);
    expect(await (await owner.send(`${CLIPS}/${clip.id}`)).text()).toBe('{"broken":');
  });

  test('of somebody who may not leaves nothing behind', async () => {
    const { service, added } = await start();
    expect((await upload(new TestClient(service), 'x')).status).toBe(401);
    expect((await upload(await signInTo(service, 'restricted'), 'x')).status).toBe(403);
    expect(added()).toEqual([]);
  });

  test('holds nobody up, and is refused when its sender has signed out meanwhile', async () => {
    const { service, owner, added } = await start();
    // Takes a transaction of its own between the two chunks. The sender is signed in when the
    // upload begins and no longer when it ends, so the answer 401 needs a look at the session
    // after the body has arrived.
    const signOut = () =>
      service.store.transaction(() => endAllSessions(service, samplePerson('owner').accountId));
    expect((await upload(owner, inTwoChunks(signOut))).status).toBe(401);
    expect(added()).toEqual([]);
  });

  // A function, so that the rejection arises only in the middle of the body. A promise rejected
  // here at once would have nobody to handle it.
  const cut = () => Promise.reject(new Error('cut'));
  test.each([
    { when: 'empty', body: () => '', code: 'INVALID_FILE_SIZE' },
    { when: 'too large', body: () => 'x'.repeat(MAX_BYTES + 1), code: 'PAYLOAD_TOO_LARGE' },
    { when: 'cut off', body: () => inTwoChunks(cut), code: 'INCOMPLETE_BODY' },
    { when: 'refused late', body: () => 'x', query: '?refuse=1', code: 'TOO_LATE' },
  ])('that is $when leaves nothing behind', async ({ body, query, code }) => {
    const { owner, added } = await start();
    expect((await (await upload(owner, body(), 'a/b', query)).json()).error.code).toBe(code);
    expect(added()).toEqual([]);
  });

  test('in Base64 is checked, and leaves nothing behind when refused', async () => {
    const { owner, added } = await start();
    const ofSize = (size: number) => Buffer.alloc(size).toString('base64');
    // 2000 and 2001 bytes both make 2668 characters of Base64, so only the decoded length tells
    // them apart. `data:,AA` has 8 characters, a multiple of 4, and fails on its signs; `AAAAA`
    // has only valid signs and fails on its length of 5.
    for (const [base64, code] of [
      [ofSize(MAX_BYTES), 'TOO_LATE'],
      [ofSize(MAX_BYTES + 1), 'INVALID_FILE_SIZE'],
      ['', 'INVALID_FILE_SIZE'],
      ['data:,AA', 'VALIDATION_ERROR'],
      ['AAAAA', 'VALIDATION_ERROR'],
    ]) {
      await expect(owner.put(CLIPS, { base64 })).rejects.toMatchObject({ code });
    }
    const plain = { method: 'PUT', body: 'x', headers: { 'Content-Type': 'text/plain' } };
    expect((await owner.send(CLIPS, plain)).status).toBe(415);
    expect(added()).toEqual([]);
  });
});

test('a copy outlives its original, and an undone removal removes nothing', async () => {
  const { service, added } = await start();
  const { store, bytes } = service;
  const original = await store.transaction(() => bytes.keep(Buffer.from('text')));
  // A second name for the same content on the disk, which is why removing the first name leaves it
  // readable.
  const copy = await store.transaction(() => bytes.copy(original));
  await store.transaction(() => bytes.remove(original));
  // `remove` deletes the file only after the commit. The error prevents that, so record and file
  // both stay.
  const undone = store.transaction(() => {
    bytes.remove(copy);
    throw new Error('undone');
  });
  await expect(undone).rejects.toThrow('undone');
  expect([added(), bytes.read(copy).toString()]).toEqual([[copy.id], 'text']);
});

test('a file that was found intact is not, once it changes on the disk', async () => {
  const { service, folder } = await start();
  const stored = await service.store.transaction(() => service.bytes.keep(Buffer.from('text')));
  expect(service.bytes.isIntact(stored)).toBe(true);
  // As long as `text`, so the size gives nothing away. The new date makes `isIntact` read the file
  // again, and then the hash differs.
  writeFileSync(join(folder, 'bytes', stored.id), 'next');
  expect(service.bytes.isIntact(stored)).toBe(false);
});

test('after a crash, what was saved is there and what was not is gone', async () => {
  const { service, folder, added } = await start();
  // Outside any transaction: the bytes lie in `pending/` and have no record yet.
  const receive = () => service.bytes.receive(inTwoChunks(() => {}) as never);
  const [saved] = [await receive(), await receive()];
  // Saves the record without `adopt`, so nothing moves the file up. That is the state after a
  // crash between saving and moving; the second file stands for a crash before saving.
  await service.store.transaction(() => sharedCollection('stored-bytes')(service).save(saved));
  await service.dispose();
  // The new store goes through `pending/`, moves up the file that has a record and discards the
  // other.
  await start(folder);
  // Still looks into the same folder. The bare id, without `pending/` in front, shows that the
  // file has moved.
  expect(added()).toEqual([saved.id]);
});

describe('a download', () => {
  // The declared type counts for little. `image/png` over a text is no picture, and a real PNG is
  // shown even when sent as `text/html`. SVG keeps its type but is not shown in place.
  // `video/x+xml` fails on its plus sign, which `PLAYABLE` does not allow, and
  // `audio/webm;codecs=opus` loses its parameter before it is judged.
  test.each([
    { sent: 'text/html', as: 'application/octet-stream', way: 'attachment' },
    { sent: 'text/javascript', as: 'application/octet-stream', way: 'attachment' },
    { sent: 'image/png', as: 'application/octet-stream', way: 'attachment' },
    { sent: 'image/svg+xml', as: 'image/svg+xml', way: 'attachment' },
    { sent: 'video/x+xml', as: 'application/octet-stream', way: 'attachment' },
    { sent: 'audio/webm;codecs=opus', as: 'audio/webm', way: 'inline' },
    { sent: 'text/html', isPicture: true, as: 'image/png', way: 'inline' },
  ])('sent as $sent comes as $as, $way', async ({ sent, isPicture, as, way }) => {
    const { owner } = await start();
    const body = isPicture ? new Uint8Array(await picture().png().toBuffer()) : '<script>';
    const { id } = await (await upload(owner, body, sent)).json();
    const { headers } = await owner.send(`${CLIPS}/${id}`, { method: 'HEAD' });
    expect(headers.get('Content-Type')).toBe(as);
    expect(headers.get('Content-Disposition')?.split(';')[0]).toBe(way);
    expect(headers.get('X-Content-Type-Options')).toBe('nosniff');
    expect(headers.has('Content-Security-Policy')).toBe(way === 'attachment');
  });

  test('carries any name safely, and can begin in the middle', async () => {
    const { owner } = await start();
    const { id } = await (await upload(owner, '0123456789')).json();
    // The slash, the line break and the direction override become underscores in both forms of the
    // name. The Arabic letter and the quote do so only in the plain one, which makes five in a row
    // there; the exact one encodes them, and the brackets too.
    const name = encodeURIComponent('../ع"\n\u202e(1).txt');
    // Ten bytes from offset 7 on: an open end becomes the last byte, 9, so three are sent.
    const answer = await owner.send(`${CLIPS}/${id}?name=${name}`, {
      headers: { Range: 'bytes=7-' },
    });
    expect(answer.headers.get('Content-Disposition')).toBe(
      `attachment; filename=".._____(1).txt"; filename*=UTF-8''.._%D8%B9%22__%281%29.txt`,
    );
    expect([answer.headers.get('Content-Range'), await answer.text()]).toEqual([
      'bytes 7-9/10',
      '789',
    ]);
  });
});

// The rows differ in where the size is found. A progressive JPEG has another frame header than a
// plain one, and metadata stands before it; WebP has separate layouts for lossy with transparency,
// lossless, and lossy without.
test.each([
  { type: 'image/png', made: picture(300).png() },
  { type: 'image/gif', made: picture(300).gif() },
  { type: 'image/jpeg', made: picture(300).jpeg({ progressive: true }).withMetadata() },
  { type: 'image/webp', made: picture(300).webp() },
  { type: 'image/webp', made: picture(300).webp({ lossless: true }) },
  { type: 'image/webp', made: picture(300).removeAlpha().webp() },
] as const)('a picture is known as $type by its content', async ({ type, made }) => {
  const content = await made.toBuffer();
  const types = [type];
  expect(checkPicture(content, { types, maxSide: 300 })).toEqual({ type, width: 300, height: 2 });
  // The limit itself is allowed, one less is not.
  expect(() => checkPicture(content, { types, maxSide: 299 })).toThrow('at most 299');
  // A picture of a type that is not wanted is refused in the same words as something that is no
  // picture.
  expect(() => checkPicture(content, { types: [] })).toThrow('not a picture');
  expect(() => checkPicture(content.subarray(0, 8), { types })).toThrow('not a picture');
});

// The stored picture is 300 by 2 in each row, so `[2, 300]` means swapped sides. The second and
// third row differ only in their last group, which alone decides between the two.
test.each([
  { facts: '49492a0008000000 0100 1201 0300 01000000 06000000', size: [2, 300] },
  { facts: '4d4d002a00000008 0001 0112 0003 00000001 00080000', size: [2, 300] },
  { facts: '4d4d002a00000008 0001 0112 0003 00000001 00030000', size: [300, 2] },
  { facts: '4d4d002a00000008 0009 0100', size: [300, 2] },
])('a photo that says $facts is shown with the size $size', async ({ facts, size }) => {
  const stored = await picture(300).jpeg().toBuffer();
  const exif = Buffer.from(`457869660000${facts.replaceAll(' ', '')}`, 'hex');
  // The length of a JPEG segment counts its own two bytes, hence the 2: the first row has 28 bytes
  // and says 30. The header brings the two start bytes along, so the picture's own are cut off
  // below.
  const header = Buffer.from([0xff, 0xd8, 0xff, 0xe1, 0, exif.length + 2]);
  const { width, height } = checkPicture(Buffer.concat([header, exif, stored.subarray(2)]));
  expect([width, height]).toEqual(size);
});
