/*
 * Drives the whole display in a real browser, with real stores and one real engine, and checks
 * what a person sees, hears of and can reach by keyboard or pointer. Before each test the hooks
 * set up the office, one other player and the answers to HTTP requests; show() then mounts the
 * display for a given session. Tests cause changes from outside by writing to the stores or spying
 * on the engine. The stores live as long as the page, so a test that alters one which the setup
 * does not reset has to put it back itself.
 */
import '#core/kit/styles/base.css';
import axe from 'axe-core';
import { afterAll, afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render, renderHook } from 'vitest-browser-react';
import { spatialVoice, voiceStore } from '#communications/media/spatial-voice.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { DEFAULT_PREFERENCES, usePreferences } from '#core/preferences/preferences.ts';
import { productApi } from '#core/service/product-api.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import { ROLE_TEMPLATES } from '#rules/people/role-permissions.ts';
import { aPlayer } from '#world/engine/testing/a-player.ts';
import { WorldEngine } from '#world/engine/world-engine.ts';
import { createXrEnterButton } from '#world/page/frame/enter-vr-button.tsx';
import { LiveLayers } from '#world/page/frame/live-layers.tsx';
import { useLinkFocus } from '#world/page/frame/use-link-focus.ts';
import { useReadyStep } from '#world/page/frame/use-ready-step.ts';
import { OVERLAYS } from '#world/page/overlays/overlay-table.ts';
import { installOverlays, type OverlayTable } from '#world/page/overlays/overlays.tsx';
import { scratchpadStore } from '#world/page/scratchpad/sketch.ts';
import { aMemberSession, arriveIn, HudStage } from '#world/page/testing/hud-stage.tsx';
import { worldAnchorStore } from '#world/state/anchor-store.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import type { WorldSession } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { xrStore } from '#world/state/xr-store.ts';
import { SpatialHud } from './spatial-hud.tsx';

/**
 * Shared by all tests and disposed only after the last. The canvas is never attached to the page,
 * and spies on the engine are taken off after each test.
 */
const engine = new WorldEngine(document.createElement('canvas'));
const yusuf = aPlayer();
const GUEST = { mode: 'guest', displayName: 'Anna', organizationName: 'Acme' } as const;
/**
 * The launcher is expected to announce 150 and not the sum of 163, so the other two sections must
 * not enter its count.
 */
const NEWS = { items: [], unread: 0, sections: { home: 4, messages: 9, 'work/tasks': 150 } };
/**
 * All three names match the search for "plan t" by their beginning or a word, but a member who may
 * only read tasks is to be shown just the first.
 */
const RECORDS = [
  { id: '7', name: 'Plan the move', entity_type: 'tasks' },
  { id: '8', name: 'Plan ticket', entity_type: 'tickets' },
  { id: '9', name: 'Plan oddity', entity_type: 'oddities' },
];

/**
 * Prints the area it was given, so a test can tell which one was opened. The fixed place gives
 * clicks a known spot on the page.
 */
const Sheet = ({ area }: { area: string }) => (
  <p className="velkari-workspace-sheet" style={{ position: 'absolute', top: 300, left: 600 }}>
    {`Sheet on ${area}`}
  </p>
);

const button = (name: string | RegExp) => page.getByRole('button', { name });
/**
 * Texts in document order, trimmed; an empty list if nothing matches, so it can be polled before
 * the elements exist.
 */
const textsOf = (selector: string) =>
  [...document.querySelectorAll(selector)].map(({ textContent }) => textContent?.trim());
const ui = () => worldUiStore.getState();
/**
 * Returns a polling assertion, which must be awaited. It asks whether the element exists in the
 * document, not whether it can be seen.
 */
const isOpen = (selector: string) => expect.poll(() => !!document.querySelector(selector));

/**
 * The paths requested in the current test, in order. Later checks on what was not asked for depend
 * on it being emptied each time.
 */
let requests: string[];

beforeEach(() => {
  // Emptied first, so that nothing a previous test stored, such as a hint already given, changes
  // the next one.
  localStorage.clear();
  usePreferences.setState({ ...DEFAULT_PREFERENCES, reducedMotion: true });
  arriveIn(createTestOffice());
  // The player and the anchor below must share the session id, since one supplies the person and
  // the other the place on the screen.
  useLiveStore.setState({ players: { [yusuf.sessionId]: yusuf } });
  worldAnchorStore.setState({ players: [{ sessionId: yusuf.sessionId, x: 500, y: 400 }] });
  requests = [];
  // Answers by path alone: records for a search, an empty list for worlds, and the news for
  // everything else. No request leaves the browser through this client.
  vi.spyOn(productApi.http, 'request').mockImplementation(async (path) => {
    requests.push(path);
    if (path.includes('search')) return { items: RECORDS };
    return path.endsWith('worlds') ? [] : NEWS;
  });
});
afterEach(() => {
  // Real timers come back even if a test failed halfway, or the next one would wait on a clock
  // that nobody moves.
  vi.useRealTimers();
  vi.restoreAllMocks();
});
afterAll(() => engine.dispose());

function show(session: WorldSession = aMemberSession(), more: Partial<OverlayTable> = {}) {
  // The whole table is installed on each call, with the test's own overlays laid over it, so a
  // replacement from one test does not last into the next.
  installOverlays({ ...OVERLAYS, ...more });
  return render(
    <HudStage engine={engine} session={session}>
      <SpatialHud />
    </HudStage>,
  );
}

/** Axe cannot see through glass, so it is given the solid colour that stands in for glass. */
async function accessibilityFaults(): Promise<string[]> {
  // Transitions and animations are switched off as well, so that contrast is measured on final
  // colours and not halfway through a fade.
  const solid = document.head.appendChild(document.createElement('style'));
  solid.textContent = `* { transition: none !important; animation: none !important }
    .vk-glass { background: var(--app-solid) } .vk-glass::before { content: none }`;
  const { violations } = await axe.run(document.body, {
    // The landmarks are the test page's.
    rules: { region: { enabled: false } },
    resultTypes: ['violations'],
  });
  // Taken away before the results are evaluated, so the page looks as usual for the steps that
  // follow.
  solid.remove();
  // One string for each faulty element, so that a failed comparison with [] prints the rule, the
  // markup and the reason.
  return violations.flatMap(({ id, nodes }) =>
    nodes.map(({ html, failureSummary }) => `${id}: ${html} ${failureSummary}`),
  );
}

test.each([
  { opener: /^Open the menu/, layer: '.velkari-launcher' },
  { opener: /^Search$/, layer: '.velkari-palette' },
  { opener: /^Connection/, layer: '.velkari-status' },
  { opener: /^Status:/, layer: '.app-menu' },
  { opener: /^Yusuf/, layer: '.velkari-person' },
  { opener: /^Audio devices/, layer: '.velkari-devices' },
  { opener: /^Notifications/, layer: '.vk-dialog' },
  { opener: /^React/, layer: '.velkari-reactions' },
  { opener: /^More/, layer: '.app-menu' },
])('the keyboard opens $layer, which is accessible and takes one Escape', async (row) => {
  // Listens on the window, as the world's own keys could. An Escape that closes a layer has to be
  // stopped before it gets there, or one press would act twice.
  const heardByWorld = vi.fn();
  const hear = ({ key }: KeyboardEvent) => key === 'Escape' && heardByWorld();
  window.addEventListener('keydown', hear);
  onTestFinished(() => window.removeEventListener('keydown', hear));
  useLiveStore.setState({ connection: 'failed' });
  await show();

  const opener = button(row.opener);
  // Walks by Tab until the opener has the focus, for at most 20 presses. If it is not reached,
  // Enter lands elsewhere and the check for the layer fails.
  for (let tabs = 0; tabs < 20 && document.activeElement !== opener.element(); tabs++) {
    await userEvent.tab();
  }
  await userEvent.keyboard('{Enter}');
  await isOpen(row.layer).toBe(true);
  // Both themes are checked with the layer open. The wait for the attribute keeps axe from
  // measuring the colours of the previous theme.
  for (const themeMode of ['light', 'dark'] as const) {
    usePreferences.setState({ themeMode });
    await expect.poll(() => document.documentElement.dataset.theme).toBe(themeMode);
    expect(await accessibilityFaults()).toEqual([]);
  }

  await userEvent.keyboard('{Escape}');
  await isOpen(row.layer).toBe(false);
  // The focus has to return to the opener, so that a keyboard user goes on from the same place.
  await expect.element(opener).toHaveFocus();
  expect(heardByWorld).not.toHaveBeenCalled();
});

test('the launcher counts what is new and stays beside the sheet until the office is pressed', async () => {
  await show(aMemberSession(['tasks.read', 'communications.read']), {
    workspaceSheet: Sheet,
  });
  // The accessible name carries the exact number, while the visible badge stops at 99+.
  await expect.element(button(/^Open the menu.*150 new/)).toHaveTextContent('99+');
  await button(/^Open the menu/).click();
  await button(/^Work 150/).click();
  await page.getByText('Sheet on work').click();
  // The Escape follows a click in the sheet and must leave the launcher standing.
  await userEvent.keyboard('{Escape}');
  await isOpen('.velkari-launcher').toBe(true);
  // Opening the area marks it as read, and exactly once despite the clicks since.
  expect(requests.filter((path) => path.endsWith('/read'))).toHaveLength(1);

  await button(/^Meetings/).click();
  // Meetings open in the communications panel, and the modal in the store stays 'os' while they
  // do.
  expect([ui().modal, communicationsPanelStore.getState().open]).toEqual(['os', true]);
  onTestFinished(() => communicationsPanelStore.setState({ open: false }));
  // Called up again, it lies over the meeting only until an area is chosen.
  await button(/^Open the menu/).click();
  await button(/^Work\b/).click();
  await isOpen('.velkari-launcher').toBe(false);

  await button(/^Open the menu/).click();
  // The position is chosen to hit the office itself, away from the launcher.
  await page.getByRole('main').click({ position: { x: 900, y: 300 } });
  await isOpen('.velkari-launcher').toBe(false);
});

test('in a narrow window the menu gives way to the area that it opened', async () => {
  // The width is the point of this test. The former size is restored afterwards, because the
  // viewport outlasts the test.
  await page.viewport(960, 800);
  onTestFinished(() => page.viewport(1280, 800));
  await show(aMemberSession(['tasks.read']), { workspaceSheet: Sheet });
  await button(/^Open the menu/).click();
  await button(/^Work 150/).click();
  await page.getByText('Sheet on work').click();
  await isOpen('.velkari-launcher').toBe(false);

  // The second half goes the other way: the menu is opened in a wide window, which is then
  // narrowed around it.
  await page.viewport(1280, 800);
  await button(/^Open the menu/).click();
  await isOpen('.velkari-launcher').toBe(true);
  await page.viewport(960, 800);
  await isOpen('.velkari-launcher').toBe(false);
});

test.each([1280, 1440])(
  'menu and sheet leave the microphone within reach at %i px',
  async (width) => {
    await page.viewport(width, 800);
    onTestFinished(() => page.viewport(1280, 800));
    // Carries the real class names, so the stylesheet gives it the true size of a sheet. The
    // positioned paragraph used elsewhere would prove nothing about the room that is left.
    const WideSheet = () => <section className="vk-sheet velkari-workspace-sheet">Sheet</section>;
    const everything = ROLE_TEMPLATES[0].permissions;
    await show(aMemberSession(everything), { workspaceSheet: WideSheet });
    await button(/^Open the menu/).click();
    // Goes through the store instead of a click, so the test does not depend on which entries the
    // menu shows.
    worldUiStore.getState().openArea('people');
    await expect.element(page.getByText('Sheet')).toBeVisible();
    // Refused while something lies over it.
    await button(/^Microphone/).hover({ timeout: 2000 });
    await button(/^Camera/).hover({ timeout: 2000 });
  },
);

test.each([
  { whose: 'of their own', returns: false, told: 'You are alone in a layout of your own.' },
  { whose: 'that they have published', returns: true, told: 'until you are back in the office' },
])('somebody alone in a layout $whose is told, and led back', async ({ returns, told }) => {
  const office = { org: 'acme', worldId: 'hq', name: 'HQ', version: 1 };
  // The flag returns separates the two cases: it decides which of the two explanations is
  // expected, while the button is the same.
  worldUiStore.setState({ stay: { in: 'own-layout', office, returns } });
  // Replaced by an empty function, so the press is recorded without the engine leaving the layout.
  const goBack = vi.spyOn(engine, 'returnToCompany').mockImplementation(() => {});
  await show();
  await expect.element(page.getByText(told)).toBeVisible();
  await expect.element(button('Offline')).toBeVisible();
  await button('Back to the office').click();
  expect(goBack).toHaveBeenCalledOnce();
});

test('the palette wraps around, remembers, and asks for records from two letters on', async () => {
  const goTo = vi.spyOn(engine, 'goTo');
  await show(aMemberSession(['tasks.read']), { workspaceSheet: Sheet });
  const titles = () => textsOf('.velkari-palette-title');
  await button(/^Search$/).click();
  await expect.element(page.getByRole('combobox')).toHaveFocus();
  // Up from the first entry wraps to the last, and down wraps back to the first, so Enter must
  // choose the player. Without wrapping another entry would be run.
  await userEvent.keyboard('{ArrowUp}{ArrowDown}{Enter}');
  expect(goTo).toHaveBeenCalledExactlyOnceWith(yusuf.position, yusuf.floorId);

  await button(/^Search$/).click();
  await expect.element(page.getByRole('group', { name: 'Recent' })).toHaveTextContent('Yusuf');
  // Someone in the recent list must not be repeated among the people present.
  expect(titles().filter((title) => title === 'Yusuf')).toHaveLength(1);
  // A single letter is typed first to show that it causes no request; the check on "search?q=p&"
  // below covers exactly this step.
  await page.getByRole('combobox').fill('p');
  await page.getByRole('combobox').fill('plan t');
  await expect.poll(titles).toEqual(['Plan the move']);
  expect(requests.filter((path) => path.includes('search?q=p&'))).toEqual([]);
  await userEvent.keyboard('{Enter}');
  // The record's type and id become the detail: type "tasks" with id 7 opens the work area at
  // work/tasks/7.
  expect(ui()).toMatchObject({ modal: 'os', area: 'work', detailId: 'work/tasks/7' });
});

test('the palette finds a name that is typed without its accent', async () => {
  useLiveStore.setState({ players: { [yusuf.sessionId]: { ...yusuf, name: 'Zoë Café' } } });
  await show();
  await button(/^Search$/).click();
  // Neither the capitals nor the two accents are typed, and the result must still show the name as
  // its owner writes it.
  await page.getByRole('combobox').fill('zoe cafe');
  await expect.poll(() => textsOf('.velkari-palette-title')).toEqual(['Zoë Café']);
});

test('the word that the microphone was refused can be dismissed', async () => {
  // The voice store is not part of the common setup, so its initial state is put back here.
  onTestFinished(() => voiceStore.setState(voiceStore.getInitialState()));
  voiceStore.setState({ enabled: true, context: 'spatial', muted: true, error: 'mic_denied' });
  await show();
  await page.getByRole('status').getByRole('button', { name: 'Close' }).click();
  await isOpen('.velkari-voice').toBe(false);
  // Dismissing takes away the message only; voice itself stays enabled.
  expect(voiceStore.getState().enabled).toBe(true);
});

test('whoever comes for the first time is told how to walk, and not again', async () => {
  const hint = page.getByText('Walk with WASD, or double-click the floor.');
  const firstVisit = await show();
  await expect.element(hint).toBeVisible();
  await firstVisit.unmount();
  // Mounted again without clearing storage or preferences, which is what makes this the second
  // visit.
  await show();
  // Waits until the display is there. Otherwise the missing hint could simply mean that nothing
  // has been drawn yet.
  await expect.element(button(/^More/)).toBeVisible();
  expect(hint.query()).toBeNull();
});

test('a build that knows of no documentation offers no help', async () => {
  await show();
  document.querySelector<HTMLElement>('.velkari-presence')?.click();
  // Seeing "Sign out" first proves that the menu has its entries, so the absence of "Help" means
  // something.
  await expect.element(page.getByRole('menu')).toHaveTextContent('Sign out');
  await expect.element(page.getByRole('menu')).not.toHaveTextContent('Help');
});

test('while the view moves, the button to sit down stays under the hand that goes to it', async () => {
  await show();
  const seat = worldUiStore
    .getState()
    .world?.entities.find(({ interactions }) => interactions.includes('sit'));
  // Moves the focused object across the screen, as a turning camera would, and clears the players
  // so that nobody lies over the button.
  const appearAt = (x: number) =>
    worldAnchorStore.setState({
      players: [],
      focus: { id: seat?.id ?? '', roomId: null, x, y: 400 },
    });
  appearAt(500);
  // The style attribute picks the prompt placed above the object, since the one above the capsule
  // is drawn without it.
  const left = () => document.querySelector<HTMLElement>('.vk-prompt[style]')?.style.left;
  // With the pointer on it the prompt holds at 500 while its object moves to 620, and catches up
  // only once the pointer leaves.
  await button(/Sit down/).hover();
  appearAt(620);
  await expect.poll(left).toBe('500px');
  await button(/Sit down/).unhover();
  await expect.poll(left).toBe('620px');
});

test('a reaction lives its own time, whatever moves meanwhile', async () => {
  await show();
  // Only timeouts are faked, so the test sets the age of each reaction while rendering goes on
  // normally.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const shown = () => expect.poll(() => textsOf('.velkari-reaction'), { interval: 1 });
  const react = (sessionId: string, reaction: string) =>
    dispatchEvent(new CustomEvent('velkari:reaction', { detail: { sessionId, reaction } }));

  // The wave starts at 0 and the party at 3000. At 5000 the wave is over and the party, 2000 old,
  // still shows; at 6500 it is 3500 old and gone.
  react(yusuf.sessionId, 'wave');
  vi.advanceTimersByTime(3000);
  react(yusuf.sessionId, 'party');
  // Every plain object inherits "constructor", so a careless lookup of the name would accept it.
  // The next line sends a real reaction from somebody who is not among the players.
  react(yusuf.sessionId, 'constructor');
  react('stranger', 'clap');
  vi.advanceTimersByTime(2000);
  // A new anchor position redraws the reaction, which must neither restart its time nor cut it
  // short.
  worldAnchorStore.setState({ players: [{ sessionId: yusuf.sessionId, x: 510, y: 400 }] });
  await shown().toEqual(['🎉']);
  vi.advanceTimersByTime(1500);
  await shown().toEqual([]);
});

test('trouble is shown with nobody near, and trying again keeps a muted member muted', async () => {
  const enable = vi.spyOn(spatialVoice, 'enable').mockResolvedValue();
  // The error is set without voice being enabled and must be visible all the same.
  voiceStore.setState({ error: 'mic_denied' });
  await show();
  await expect.element(page.getByText(/Microphone access was denied/)).toBeVisible();

  // The person was muted when the connection failed, so the new attempt has to ask for startMuted,
  // or it would open their microphone unasked.
  voiceStore.setState({ enabled: true, context: 'spatial', connection: 'failed', muted: true });
  await button(/^Connection/).click();
  await button('Reconnect').click();
  expect(enable).toHaveBeenCalledExactlyOnceWith({ publish: true, startMuted: true });
});

test('a display that hides itself still shows the microphone, and a connection that broke', async () => {
  // Faked before the display is mounted, so that the timer which hides it already runs on the
  // test's clock.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void usePreferences.setState({ hudAutoHide: false }));
  usePreferences.setState({ hudAutoHide: true });
  await show();
  await vi.advanceTimersByTimeAsync(4000);
  // Returns a function, so that poll can read the opacity anew each time.
  const opacityOf = (part: string) => () =>
    Number(getComputedStyle(document.querySelector(part) ?? document.body).opacity);
  await expect.poll(opacityOf('.velkari-topbar')).toBe(0);
  // Checked right after the top bar has vanished: the capsule must remain while the rest is
  // hidden.
  expect(opacityOf('.velkari-capsule')()).toBe(1);
  // No pointer moves here; the failed connection alone has to bring the top bar back.
  voiceStore.setState({ enabled: true, context: 'spatial', connection: 'failed' });
  await expect.poll(opacityOf('.velkari-topbar')).toBe(1);
});

test('the demo has no devices, and a guest no diagnostics', async () => {
  usePreferences.setState({ debug: true });
  const demo = await show({ mode: 'demo', displayName: '' });
  // An exact list, so any device control that slipped into the demo would break it.
  expect(textsOf('.velkari-control')).toEqual(['React', 'More']);
  // The demo does get the panel. "corridor" is what it writes when the location has no room.
  await expect
    .element(page.getByRole('region', { name: /diagnostics/ }))
    .toHaveTextContent('corridor');
  await demo.unmount();
  // The debug preference is still on, so it is the guest's session that must keep the panel away.
  await show(GUEST);
  await isOpen('.velkari-debug').toBe(false);
});

test('a guest without a visit is invited to voice under the link’s token, never as a member', async () => {
  // The guest's call goes through window.fetch and not through the client that the setup answers.
  // Rejecting it ends the attempt once the address and headers are recorded.
  const fetched = vi.spyOn(window, 'fetch').mockRejectedValue(new Error('offline'));
  const office = { organizationId: 'acme', worldId: 'hq', guestToken: 'link' };
  await render(
    <HudStage engine={engine} session={GUEST}>
      <LiveLayers entry={{ kind: 'live', ...office, appearance: { presetId: 'casual' } }} />
    </HudStage>,
  );
  await button('Turn voice on').click();
  await button('Listen only').click();
  await expect.poll(() => fetched.mock.calls.length).toBe(1);
  const [address, init] = fetched.mock.calls[0] ?? [];
  expect(address).toBe('/api/v1/communications/visit/voice/token');
  // The empty request list is the other half of the claim: nothing went out through the members'
  // client.
  expect([new Headers(init?.headers).get('Authorization'), requests]).toEqual(['Bearer link', []]);
});

test('a sketch survives the dialog and is saved as a picture', async () => {
  // Keeps the Blob that is offered for download, so its text can be read; the muted click on the
  // next line prevents the download itself.
  const saved = vi.spyOn(URL, 'createObjectURL');
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
  await show();
  ui().setModal('scratchpad');
  const canvas = page.getByRole('img', { name: 'Drawing canvas' });
  // A click without movement must not count as a stroke, which the disabled undo button shows.
  await canvas.click();
  await expect.element(button('Undo the last stroke')).toBeDisabled();
  await button('#e85880').click();
  await userEvent.dragAndDrop(canvas, canvas, { targetPosition: { x: 20, y: 20 } });
  // Closes the dialog between drawing and saving, so the stroke has to outlive the component.
  await userEvent.keyboard('{Escape}');

  ui().setModal('scratchpad');
  await button('Save as SVG').click();
  const file = saved.mock.calls[0]?.[0];
  // Expects the background before the line and the chosen pen colour on the stroke; the
  // coordinates are left open, as they depend on layout.
  expect(file instanceof Blob && (await file.text())).toMatch(
    /^<svg xmlns="http:\/\/www.w3.org\/2000\/svg".*<rect .*<polyline points="[\d., ]+" stroke="#e85880"/,
  );
});

test('a stroke quicker than a frame is kept, whatever a second finger does meanwhile', async () => {
  scratchpadStore.setState({ boards: {} });
  await show();
  ui().setModal('scratchpad');
  const canvas = await page.getByRole('img', { name: 'Drawing canvas' }).findElement();
  // Dispatched synchronously, so the whole stroke is over before a frame can be drawn.
  const point = (type: string, isPrimary = true) =>
    canvas.dispatchEvent(new PointerEvent(type, { bubbles: true, pointerId: 1, isPrimary }));
  point('pointerdown');
  point('pointermove');
  // The second finger uses the same pointerId and differs only in isPrimary, so the id alone
  // cannot tell the two apart.
  for (const type of ['pointerdown', 'pointermove', 'pointerup']) point(type, false);
  point('pointermove');
  point('pointerup');
  const kept = Object.values(scratchpadStore.getState().boards).flat();
  // One stroke of three points: the first finger's press and its two moves. Its release adds none,
  // and the second finger leaves no trace.
  expect(kept.map(({ points }) => points.length)).toEqual([3]);

  // The next person who signs in on this page finds a clean sheet.
  useSessionStore.setState({ me: aMemberSession().member.me });
  // The signed-in person would otherwise remain for the tests that follow.
  onTestFinished(() => useSessionStore.setState({ me: null }));
  await expect.element(button('Undo the last stroke')).toBeDisabled();
});

test('a connection that was ended says why, without being asked', async () => {
  const retry = vi.spyOn(engine, 'retryLive').mockReturnValue();
  // The reason must appear as an alert without the status being opened first.
  useLiveStore.setState({ connection: 'failed', error: 'You have entered somewhere else.' });
  await show();
  await expect.element(page.getByRole('alert')).toHaveTextContent('somewhere else');
  await button('Reconnect').click();
  expect(retry).toHaveBeenCalledOnce();
});

test('a link leads to its person once they are here, and not again after a reconnection', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const goTo = vi.spyOn(engine, 'goTo');
  const focus = { personUserId: 'late' };
  const { act } = await renderHook(() => useLinkFocus(engine, focus));
  // Five seconds pass with the person absent. Only then do they join, under the actorId that the
  // link names.
  vi.advanceTimersByTime(5000);
  useLiveStore.setState({ players: { late: aPlayer({ actorId: 'late' }) } });
  // Dropping and regaining the connection, with time for further checks after each step, must not
  // send the walker there again.
  for (const connection of ['connected', 'reconnecting', 'connected'] as const) {
    await act(() => useLiveStore.setState({ connection }));
    vi.advanceTimersByTime(2000);
  }
  expect(goTo).toHaveBeenCalledOnce();
});

test('a preview counts as ready after its second framing, and no longer once it is gone', async () => {
  const framed = vi.spyOn(engine, 'previewFrame');
  const entry = { kind: 'preview', snapshot: createTestOffice() } as const;
  const { unmount } = await renderHook(() => useReadyStep(engine, entry));
  await expect.poll(() => document.documentElement.dataset.previewReady).toBe('true');
  // The ready mark alone could be set too early, so the number of framings is checked with it.
  expect(framed).toHaveBeenCalledTimes(2);
  // The mark sits on the document's root, outside React, and therefore has to be removed on
  // unmount.
  await unmount();
  expect(document.documentElement.dataset.previewReady).toBeUndefined();
});

test('the VR button waits for the session, and follows the headset’s hand-off', async () => {
  const onOpenPath = vi.fn();
  // Filled by the factory below with the button's own onEnded, so the test can end the session as
  // a headset would.
  let end = (_path: string) => {};
  const XrEnterButton = createXrEnterButton((_engine, { onEnded }) => {
    end = onEnded;
    // Entering only reports that it is starting, which holds the button in its waiting state until
    // the store is changed.
    const enter = async () => xrStore.setState({ phase: 'starting' });
    return { availability: { status: 'supported' }, experience: { enter } };
  });
  const office = { organizationId: 'acme', worldId: 'hq', me: { userId: 'lena', name: 'Lena' } };
  await render(<XrEnterButton engine={engine} {...office} onOpenPath={onOpenPath} />);
  await button('Enter VR').click();
  await expect.element(button('Opening VR…')).toBeDisabled();
  // Back to idle with a failure: the button can be pressed again and gives the reason in its
  // title.
  xrStore.setState({ phase: 'idle', failure: 'not_allowed' });
  await expect
    .element(button('Enter VR'))
    .toHaveAttribute('title', expect.stringMatching(/not allow/));
  // Ending with a path has to do two things: tell the person that the office is still open, and
  // open that path exactly once.
  end('/app/acme/mail');
  expect([ui().toast, onOpenPath.mock.calls]).toEqual([
    'You left VR. Your office is still open.',
    [['/app/acme/mail']],
  ]);
});
