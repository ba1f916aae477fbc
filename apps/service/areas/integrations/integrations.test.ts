/*
 * Tests the integrations through a running test service, signed in as sample members. The helpers
 * play the provider's side: they turn a consent path into the matching answer path, call it
 * without a session, and take the flow id from the redirect. Tests then complete the flow as a
 * member, which is the step that makes the connection. The cases dwell on what may change between
 * two steps: time, rights, and the state of a connection.
 */
import { expect, test } from 'vitest';
import type { IntegrationCalls } from '#contracts/integrations/integration-calls.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { sampleId } from '#service/sample/ids.ts';
import type { SampleKey } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';

const marina = { type: 'projects', id: sampleId('project marina') } as const;
const laylasDrive = sampleId('connection owner onedrive');
const studioDrive = sampleId('connection admin google_drive');

async function start() {
  const service = await startTestService();
  const as = async (key: SampleKey) => (await service.signIn(key)).calls<IntegrationCalls>();
  /** Chooses on the provider's page, without a session. */
  function choose(pagePath: string, answerPath: string, account: string) {
    // Swaps the end of the page's path for `/integrations/answer` or `/integrations/picked` and
    // keeps the query, which belongs to the attempt.
    const url = new URL(
      pagePath.replace('/consent', `/integrations/${answerPath}`),
      service.origin,
    );
    url.searchParams.set('account', account);
    return service.fetch(new Request(url));
  }
  async function consent(pagePath: string, account: string) {
    const returnPage = (await choose(pagePath, 'answer', account)).headers.get('location');
    // The flow id is the last thing in the return path, so all after `flow=` is the id.
    return { flowId: returnPage?.split('flow=')[1] ?? '' };
  }
  return { service, as, choose, consent };
}

const START = 'POST integrations/connections/:provider/oauth/start';
const COMPLETE = 'POST integrations/connections/oauth/complete';
const BROWSE = 'GET integrations/external-files/onedrive/browse';
const PERSONAL = { ownership: 'personal', returnTo: 'files' } as const;

test('a flow connects once, and only for the member who started it', async () => {
  const { as, consent } = await start();
  const [yusuf, owner] = [await as('employee'), await as('owner')];
  // An organization's connection takes the right to administer integrations, which an employee
  // lacks; the same member may start a personal one.
  await expect(
    yusuf(START)('onedrive', { ...PERSONAL, ownership: 'organization' }),
  ).rejects.toMatchObject({ status: 403 });
  const flow = await consent(
    (await yusuf(START)('onedrive', PERSONAL)).authorizeUrl,
    'y@home.example',
  );
  // The refusal comes before the flow is settled, so the attempt by another member does not use it
  // up.
  await expect(owner(COMPLETE)(flow)).rejects.toMatchObject({ status: 404 });
  const first = await yusuf(COMPLETE)(flow);
  expect(first).toEqual({ status: 'connected', provider: 'onedrive', returnTo: 'files' });
  // The second completion reads the stored outcome back and makes no further connection.
  expect(await yusuf(COMPLETE)(flow)).toEqual(first);
  const { connections } = await yusuf('GET integrations/connections')();
  // Matching a list also compares its length, so this proves that there is exactly one personal
  // connection in view.
  expect(connections.filter(({ ownership }) => ownership === 'personal')).toMatchObject([
    { mine: true, accountLabel: 'y@home.example' },
  ]);
});

// The refusal is stored as soon as the answer arrives; the other two are found at completion.
// Sixteen minutes is one more than a flow lives, and the third case needs the sample's
// installation to be on another account.
test.each([
  { account: '', waitMs: 0, errorCode: 'access_denied' },
  { account: 'design-studio', waitMs: 16 * MINUTE_MS, errorCode: 'expired' },
  { account: 'studio-labs', waitMs: 0, errorCode: 'already_installed' },
])('an installation fails with $errorCode', async ({ account, waitMs, errorCode }) => {
  const { service, as, consent } = await start();
  const owner = await as('owner');
  const flow = await consent(
    (await owner('POST integrations/github/install/start')()).installUrl,
    account,
  );
  // The clock moves after the provider's answer, which shows that an answered flow still expires
  // if nobody completes it.
  await service.clock.advance(waitMs);
  expect(await owner(COMPLETE)(flow)).toMatchObject({ status: 'failed', errorCode });
});

test('a personal drive is its owner’s alone, and its links outlast a disconnection', async () => {
  const { as, consent } = await start();
  const [owner, admin] = [await as('owner'), await as('admin')];
  // Even an administrator gets no sight of another member's drive.
  await expect(admin(BROWSE)({ connectionId: laylasDrive })).rejects.toMatchObject({ status: 404 });

  const item = {
    connectionId: laylasDrive,
    itemId: 'Supplier prices.xlsx',
    driveId: 'main',
    target: marina,
  };
  const link = await owner('POST integrations/external-files')(item);
  // Equal in full, link id included, so the second call gave back the first link.
  expect(await owner('POST integrations/external-files')(item)).toEqual(link);
  // Read as the administrator, since the link belongs to the record and is visible to those who
  // cannot browse the drive.
  const status = async () =>
    (await admin('GET integrations/external-files')()).files[0]?.accessStatus;
  await owner('POST integrations/connections/:id/disconnect')(laylasDrive);
  expect(await status()).toBe('disconnected');
  await expect(owner(BROWSE)({ connectionId: laylasDrive })).rejects.toMatchObject({
    code: 'NOT_CONNECTED',
  });
  // Consenting with the same account revives the earlier connection under its old id, so the
  // existing link works again without being touched.
  await owner(COMPLETE)(
    await consent((await owner(START)('onedrive', PERSONAL)).authorizeUrl, 'owner@sample.example'),
  );
  expect(await status()).toBe('available');
});

test('links show only on records that the member may read, and are not everybody’s to remove', async () => {
  const tom = await (await start()).as('restricted');
  const { files } = await tom('GET integrations/external-files')();
  // One link comes back, on a task; links on records that this member cannot read are absent, not
  // masked.
  expect(files).toMatchObject([{ target: { type: 'tasks' }, canCheck: false, canRemove: false }]);
  await expect(
    tom('POST integrations/external-files/:id/remove')(files[0]?.linkId ?? ''),
  ).rejects.toMatchObject({ status: 403 });
});

test('the picker links nothing when the account was paused meanwhile', async () => {
  const { as, choose } = await start();
  const owner = await as('owner');
  const { url } = await owner('POST integrations/external-files/google/picker')({
    connectionId: studioDrive,
    target: marina,
  });
  // The pause falls between opening the picker and choosing, so just the second check of the
  // connection can catch it.
  await owner('POST integrations/connections/:id/pause')(studioDrive, { paused: true });
  expect((await choose(url, 'picked', 'Supplier prices.xlsx')).status).toBe(410);
});

test('a task takes items from its project’s repositories only, each once', async () => {
  const yusuf = await (await start()).as('employee');
  const taskId = sampleId('task desk');
  const link = (repositoryId: string, number: number) =>
    yusuf('POST integrations/github/tasks/:id/items')(taskId, { repositoryId, number });
  // Item 31 exists in `website`, so the refusal is due to the project not having that repository.
  await expect(link('website', 31)).rejects.toMatchObject({ status: 404 });
  await link('lighting-scenes', 21);
  // Repeated on purpose: the list below must still hold a single item with a single task.
  await link('lighting-scenes', 21);
  expect((await yusuf('GET integrations/github/tasks/:id')(taskId)).items).toMatchObject([
    { number: 21, tasks: [{ id: taskId }] },
  ]);
  // This repository exists but is marked unavailable, which refuses it as if it were unknown.
  await expect(
    yusuf('POST integrations/github/projects/:id/repositories')(marina.id, {
      repositoryId: 'supplier-feed',
    }),
  ).rejects.toMatchObject({ status: 404 });
});
