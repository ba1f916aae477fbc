/*
 * Runs the lobby flow from the signed-in user to the start of the engine, with the service, the
 * panel host and the engine replaced by fakes. Tests answer a question by calling `onChoose` or
 * `onBack` on the chooser that is open, just as a press would. They then check what `run` resolves
 * to and whether the engine was started.
 */
import { expect, test, vi } from 'vitest';
import type { SignedInUser } from '#contracts/accounts/session.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import { xrData } from '#xr/xr-data.ts';
import { ChooserPanel } from './chooser-panel.ts';
import type { LoadingPanel } from './loading-panel.ts';
import { XrLobbyFlow } from './lobby-flow.ts';
import type { Lobby } from './lobby-panels.ts';

/**
 * By default there is one company and one office, so nothing has to be asked. The last places are
 * fixed at `b` and `studio`, whether or not the lists contain them.
 */
function startFlow({ companies = ['a'], offices = ['hq'] }) {
  const user = { id: 'lena', name: 'Lena', appearance: null, avatarPreset: null };
  const me = {
    user,
    memberships: companies.map((id) => ({ organizationId: id, name: id, slug: id })),
    lastOrganizationId: 'b',
    lastWorldId: 'studio',
  } as unknown as SignedInUser;
  vi.spyOn(xrData, 'me').mockResolvedValue(me);
  vi.spyOn(xrData, 'session').mockResolvedValue({ csrf: '' });
  vi.spyOn(xrData, 'remember').mockResolvedValue(undefined);
  vi.spyOn(xrData, 'worlds').mockResolvedValue(offices.map((id) => ({ id, name: id })) as never);

  const views = new Map<string, XrPanel>();
  let open: XrPanel | undefined;
  // Remembers one open panel at a time: opening another replaces it, which is how the tests see
  // which question is being asked.
  const uiHost = {
    register: (view: XrPanel) => views.set(view.id, view),
    isOpen: (id: string) => open?.id === id,
    open(id: string) {
      open = views.get(id);
    },
    close() {},
  };
  const head = { position: { x: 0, y: 1.6, z: 0 }, forward: { x: 0, y: 0, z: 1 } };
  const start = vi.fn(async () => {});
  const flow = new XrLobbyFlow({ uiHost, head } as unknown as Lobby, { start });
  // Waits for some chooser, not for a particular one. Right after an answer the former may still
  // be open, so tests that expect the next question poll for its id.
  const asked = async () => {
    await expect.poll(() => open).toBeInstanceOf(ChooserPanel);
    return open as ChooserPanel;
  };
  return { flow, start, asked, loading: () => views.get('loading') as LoadingPanel };
}

// The last case gives no offices, so `startFlow` falls back to `hq`. Neither wished id is found
// there, and the single company and office are taken instead.
test.each([
  { what: 'the only company and office', wish: {}, offices: ['hq'], entered: 'hq' },
  {
    what: 'a wished office',
    wish: { org: 'a', worldId: 'studio' },
    offices: ['hq', 'studio'],
    entered: 'studio',
  },
  { what: 'the only office for a foreign wish', wish: { org: 'x', worldId: 'y' }, entered: 'hq' },
])('nothing is asked for $what', async ({ wish, offices, entered }) => {
  const { flow, start } = startFlow({ offices });
  expect(await flow.run(wish)).toMatchObject({ org: 'a', worldId: entered });
  // The user has neither an appearance nor a preset, so the default look is used.
  const appearance = { presetId: 'business' };
  const live = { org: 'a', worldId: entered, appearance };
  expect(start).toHaveBeenCalledWith(undefined, { live });
});

test('choices begin with the last one, and leaving VR answers them', async () => {
  const { flow, start, asked } = startFlow({ companies: ['a', 'b'], offices: ['hq', 'studio'] });
  const entering = flow.run({});
  const companies = await asked();
  // The last company, `b`, moves to the front and the rest keep their order.
  expect(companies.items.map(({ id }) => id)).toEqual(['b', 'a']);
  companies.onChoose('a');
  await expect.poll(async () => (await asked()).id).toBe('offices');
  expect((await asked()).items.map(({ id }) => id)).toEqual(['studio', 'hq']);
  // Aborting settles the open question with null, and `run` returns before the engine is reached.
  flow.cancel();
  expect(await entering).toBeNull();
  expect(start).not.toHaveBeenCalled();
});

test('from a company without an office one goes back to the companies', async () => {
  const { flow, asked } = startFlow({ companies: ['a', 'b'], offices: [] });
  // The wish settles the company although there are two, so the first question is about the
  // offices, with an empty list.
  const entering = flow.run({ org: 'a' });
  await expect.poll(async () => (await asked()).id).toBe('offices');
  // Going back drops the wished company. If it were kept, `a` would be taken again at once and the
  // wearer would return to the same empty list.
  (await asked()).onBack?.();
  await expect.poll(async () => (await asked()).id).toBe('companies');
  // The companies are the first question, so nothing lies behind them.
  expect((await asked()).onBack).toBeUndefined();
  flow.cancel();
  expect(await entering).toBeNull();
});

test('a failure is shown in place of endless loading', async () => {
  const { flow, loading } = startFlow({});
  // Has to follow `startFlow`, which gives the same method a successful answer.
  vi.spyOn(xrData, 'worlds').mockRejectedValue(new TypeError('Failed to fetch'));
  // The failure does not reject `run`: it resolves to null, and the loading panel carries the text
  // and the way to retry.
  expect(await flow.run({})).toBeNull();
  expect(loading()).toMatchObject({
    error: expect.stringContaining('could not be reached'),
    onRetry: expect.any(Function),
  });
});
