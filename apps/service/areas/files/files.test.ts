/*
 * Checks files from the outside, through the calls of signed-in members: a full round trip, the
 * refusals of an upload, and reading by classification. Each test, and each row of a table, starts
 * its own service, so an upload in one is not seen by another. The cases lean on the sample data,
 * whose ids sampleId gives for the same words used there.
 */
import { expect, test } from 'vitest';
import type { FileCalls, NewFile } from '#contracts/files/file-calls.ts';
import type { CompanyFile } from '#contracts/files/files.ts';
import { MAX_FILE_BYTES } from '#contracts/uploads.ts';
import { sampleId } from '#service/sample/ids.ts';
import type { SampleKey } from '#service/sample/people.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';
import { files } from './files.ts';

const PLANE = `${COMPANY}/company`;
/**
 * An upload that is accepted as it stands, so a refusal below comes from what the case changed.
 */
const NOTE: NewFile = { name: 'note.txt', mimeType: 'text/plain', base64: btoa('Hello') };

/**
 * The changes are spread last and win over NOTE. A refusal rejects the returned promise with its
 * code.
 */
const upload = (member: TestClient, changes?: Partial<NewFile>) =>
  member.calls<FileCalls>()('POST company/files')({ ...NOTE, ...changes });

test('the largest file comes back as it went in, with its folder, link and activity', async () => {
  const service = await startTestService();
  const employee = await service.signIn('employee');
  // As latin1 the pattern is the bytes FF 00 78, repeated up to the limit. FF is never valid in
  // UTF-8, so a detour through text would alter the content and show up in the comparison.
  const content = Buffer.alloc(MAX_FILE_BYTES, 'ÿ\0x', 'latin1');
  const file = await upload(employee, {
    base64: content.toString('base64'),
    folderId: sampleId('folder marina'),
    link: { type: 'projects', id: sampleId('project marina') },
  });
  expect(file).toMatchObject({ size_bytes: MAX_FILE_BYTES, folder_id: sampleId('folder marina') });

  // This member may not upload but can read the file, which is 'internal' for want of a
  // classification.
  const colleague = await service.signIn('restricted');
  const answer = await colleague.send(`${PLANE}/files/${file.id}/download`);
  // The two quotes belong to the extended form of a file name in this header, where they follow
  // the character set.
  expect(answer.headers.get('Content-Disposition')).toMatch(/^attachment;.*''note\.txt$/);
  expect(content.equals(Buffer.from(await answer.arrayBuffer()))).toBe(true);
  expect(await employee.get(`${PLANE}/records/files/${file.id}/context`)).toMatchObject({
    links: [{ name: 'Marina Bay lobby redesign' }],
  });
  expect(await employee.get(`${PLANE}/records/files/${file.id}/timeline`)).toMatchObject({
    items: [{ event_type: 'file.created', actor_name: 'Yusuf Karim' }],
  });
});

// Each row departs from the accepted upload in one respect, either the member or one field of the
// body.
test.each<{ when: string; as?: SampleKey; body?: Partial<NewFile>; code: string }>([
  { when: 'the member may only read', as: 'restricted', code: 'FORBIDDEN' },
  { when: 'it is empty', body: { base64: '' }, code: 'INVALID_FILE_SIZE' },
  { when: 'its name hides its ending', body: { name: 'a\u202efdp.exe' }, code: 'VALIDATION_ERROR' },
  { when: 'the folder is unknown', body: { folderId: 'gone' }, code: 'NOT_FOUND' },
  {
    when: 'it is linked to what the member cannot see',
    body: { link: { type: 'files', id: sampleId('file salaries') } },
    code: 'NOT_FOUND',
  },
  {
    when: 'the member could not read it afterwards',
    body: { classification: 'restricted' },
    code: 'CLASSIFICATION_DENIED',
  },
])('an upload is refused when $when', async ({ as = 'employee', body, code }) => {
  const service = await startTestService();
  // The sample files are there already, so the test compares before and after and does not expect
  // an empty list.
  const before = files.all(service);
  await expect(upload(await service.signIn(as), body)).rejects.toMatchObject({ code });
  expect(files.all(service)).toEqual(before);
});

// Each row adds a level to the one above: 'survey' is internal, 'agreement' confidential and
// 'salaries' restricted.
test.each<{ as: SampleKey; reads: string[] }>([
  { as: 'employee', reads: ['survey'] },
  { as: 'manager', reads: ['survey', 'agreement'] },
  { as: 'owner', reads: ['survey', 'agreement', 'salaries'] },
])('by classification, the $as finds and downloads $reads', async ({ as, reads }) => {
  const member = await (await startTestService()).signIn(as);
  const { items } = await member.get<{ items: CompanyFile[] }>(`${PLANE}/records/files`);
  for (const key of ['survey', 'agreement', 'salaries']) {
    const id = sampleId(`file ${key}`);
    const { status } = await member.send(`${PLANE}/files/${id}/download`);
    const isListed = items.some((file) => file.id === id);
    // Compared as a pair, so that the list and the download cannot disagree. For the employee
    // 'salaries' must give [false, 404]: the answer is the same as for a file that does not exist.
    expect([isListed, status]).toEqual(reads.includes(key) ? [true, 200] : [false, 404]);
  }
});
