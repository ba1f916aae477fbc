/*
 * Runs the trial from start to claim against a test service, through HTTP calls as a visitor would
 * make them. startTrial opens a sandbox and hands back two clients: one that carries the sandbox
 * token and one that does not. Claims go through the second, which shows that the claim token
 * suffices and that the session lands there. Further tests cover repeated claims, expiry, unknown
 * templates and the offices offered to members.
 */
import { expect, test } from 'vitest';
import type {
  ClaimedCompany,
  InstantTemplate,
  StartedSandbox,
} from '#contracts/accounts/instant.ts';
import type { WorldCalls } from '#contracts/office/world-calls.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { SANDBOX_LIFETIME_MS } from './sandboxes.ts';

const INSTANT = 'product/instant';
const SANDBOX = `${INSTANT}/sandbox`;
const RANA = { email: 'rana@tigris.example', password: 'a long password', timezone: 'Asia/Riyadh' };

async function startTrial() {
  const service = await startTestService();
  const visitor = service.visitor();
  const start = { name: 'Rana', language: 'en' };
  const { token } = await visitor.post<StartedSandbox>(`${INSTANT}/start`, start);
  visitor.headers.set('Authorization', `Bearer ${token}`);
  const browser = service.visitor();
  // Fetches a fresh claim token for each call. The changes are spread last, so a test can replace
  // any field, even the token itself.
  async function claim(changes: object = {}) {
    const pass = await visitor.post<object>(`${SANDBOX}/claim-token`);
    return browser.post<ClaimedCompany>(`${INSTANT}/claim`, { ...pass, ...RANA, ...changes });
  }
  return { service, visitor, browser, claim };
}

test('a claim makes a company with the chosen office alone, and signs its owner in', async () => {
  const { service, visitor, browser, claim } = await startTrial();
  await visitor.put(SANDBOX, { templateKey: 'cafe' });
  // A second, separate patch: the office chosen in the first must survive it.
  await visitor.put(SANDBOX, { avatar: { presetId: 'gulf' } });
  const attribution = { gclid: 'abc' };
  const { organizationId, worldId } = await claim({ attribution });

  expect(companiesIn(service).get(organizationId)).toMatchObject({ attribution });
  // No company name was sent, so this also pins the name suggested from the visitor's own.
  expect(await browser.get('product/me')).toMatchObject({
    user: { name: 'Rana', appearance: { presetId: 'gulf' } },
    memberships: [{ organizationId, name: "Rana's Workspace", roles: ['owner'], onboarded: true }],
    lastWorldId: worldId,
  });
  const worlds = `live/organizations/${organizationId}/worlds`;
  // toMatchObject compares the length of arrays, so a second office would fail here.
  expect(await browser.get(worlds)).toMatchObject([{ id: worldId }]);
  const cafe = await visitor.get<{ snapshot: WorldDocument }>(`${INSTANT}/templates/cafe/snapshot`);
  // The rooms are compared with the template's own snapshot, which keeps the test valid when the
  // template is redrawn.
  expect(await browser.get(`${worlds}/${worldId}/snapshot`)).toMatchObject({
    snapshot: { rooms: cafe.snapshot.rooms },
  });
});

test('a company speaks the language that its founder read when claiming it', async () => {
  const { service, browser, claim } = await startTrial();
  // The trial began in English, so 'ar' can only come from this header.
  browser.headers.set('Accept-Language', 'ar');
  const { organizationId } = await claim();
  expect(companiesIn(service).get(organizationId)).toMatchObject({ locale: 'ar' });
});

test('a sandbox is claimed once, and only its owner may ask again', async () => {
  const { visitor, claim } = await startTrial();
  // The refused email must leave the sandbox unclaimed, or the claim below would fail.
  await expect(claim({ email: 'owner@sample.example' })).rejects.toMatchObject({
    code: 'EMAIL_TAKEN',
  });
  const first = await claim();
  // The repeated claim has to return the same ids, not found a second company.
  expect(await claim()).toEqual(first);
  // The right email with a wrong password fails as a sign-in, whereas another email learns only
  // that the sandbox is taken.
  await expect(claim({ password: 'another password' })).rejects.toMatchObject({ status: 401 });
  const claimed = { code: 'SANDBOX_CLAIMED' };
  await expect(claim({ email: 'other@tigris.example' })).rejects.toMatchObject(claimed);
  await expect(visitor.put(SANDBOX, { templateKey: 'cafe' })).rejects.toMatchObject(claimed);
  // Claiming ends changes, not reading.
  expect(await visitor.get(SANDBOX)).toMatchObject({ claimed: true });
});

test('a sandbox opens only to its token, and only until it runs out', async () => {
  const { service, visitor, browser, claim } = await startTrial();
  const expired = { status: 401, code: 'SANDBOX_EXPIRED' };
  // This client never received the token. Missing, guessed and outdated tokens all get the same
  // refusal.
  await expect(browser.get(SANDBOX)).rejects.toMatchObject(expired);
  await expect(claim({ claimToken: 'guessed' })).rejects.toMatchObject(expired);
  // Advancing by exactly the lifetime is enough, as a sandbox has run out once its expiry is no
  // later than now.
  await service.clock.advance(SANDBOX_LIFETIME_MS);
  await expect(visitor.get(SANDBOX)).rejects.toMatchObject(expired);
});

// The empty string matters: a check for truthiness in the route would let it through as if no
// template had been sent.
test.each(['benchmark', '../sw', ''])('"%s" is no template', async (templateKey) => {
  const { visitor } = await startTrial();
  await expect(visitor.put(SANDBOX, { templateKey })).rejects.toMatchObject({
    code: 'INVALID_TEMPLATE',
  });
});

test('members are offered the same offices, and each new one gets an address', async () => {
  const { service, visitor } = await startTrial();
  const { items } = await visitor.get<{ items: InstantTemplate[] }>(`${INSTANT}/templates`);
  const worlds = (await service.signIn('owner')).calls<WorldCalls>();
  const { templates, ...offer } = await worlds('GET world-templates')();
  // toEqual also compares the order, so both lists must offer the offices in the same sequence.
  expect(templates.map(({ id }) => id)).toEqual(items.map(({ key }) => key));
  expect(offer).toEqual({ worlds: { used: 2 }, canCreate: true });
  // A name alone does not fix the address: this one gets a number appended.
  expect((await worlds('POST worlds')({ templateId: 'empty', name: 'Studio' })).slug).toBe(
    'studio-2',
  );
  // A name in Arabic letters gets the plain address 'office'.
  expect((await worlds('POST worlds')({ templateId: 'empty', name: 'الفرع' })).slug).toBe('office');
  const employee = await service.signIn('employee');
  expect((await employee.calls<WorldCalls>()('GET world-templates')()).canCreate).toBe(false);
});
