/*
 * Runs the settings dialog, the device popover and the desktop section in a real browser, with
 * real preference stores and real media tracks. Each test renders into a stage with one shared
 * engine, acts through roles and visible texts, and then checks the page, the stores or the
 * tracks. Preferences, chosen devices, overlays and the office are set anew before each test, and
 * spies are undone after it. The section that the dialog remembers is not reset, so tests choose
 * their tab themselves.
 */
import '#core/kit/styles/base.css';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { devicePreferencesStore } from '#communications/media/device-preferences.ts';
import { DEFAULT_DESKTOP_SETTINGS } from '#contracts/desktop/desktop.ts';
import { pendingAnswer } from '#core/async/testing/pending-answer.ts';
import { fakeDesktop } from '#core/desktop/testing/fake-desktop.ts';
import { DEFAULT_PREFERENCES, usePreferences } from '#core/preferences/preferences.ts';
import { productApi } from '#core/service/product-api.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import { WorldEngine } from '#world/engine/world-engine.ts';
import { installOverlays } from '#world/page/overlays/overlays.tsx';
import { aMemberSession, arriveIn, HudStage } from '#world/page/testing/hud-stage.tsx';
import type { WorldSession } from '#world/state/world-contexts.ts';
import { WORLD_TEXTS_EN } from '#world/vocabulary/world-texts.ts';
import { DevicePopover } from './devices/device-popover.tsx';
import { offeredSections } from './section-table.ts';
import { DesktopSection } from './sections/desktop-section.tsx';
import { WorldSettingsDialog } from './settings-dialog.tsx';

/**
 * Created once for the file and disposed after the last test, so changes to the engine itself
 * outlast a single test.
 */
const engine = new WorldEngine(document.createElement('canvas'));
/**
 * A session without membership, for which the Notifications tab is not offered.
 */
const DEMO = { mode: 'demo', displayName: 'Anna' } as const;

const button = (name: string) => page.getByRole('button', { name });
const tab = (name: string) => page.getByRole('tab', { name });
/**
 * Retries until the text is visible, so it can follow an action directly, without a separate wait.
 */
const sees = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible();
const preferences = () => usePreferences.getState();

beforeEach(() => {
  usePreferences.setState({ ...DEFAULT_PREFERENCES, reducedMotion: true });
  devicePreferencesStore.getState().clearDevices();
  // The real form is replaced by a plain text, so the first test checks only that the overlay is
  // placed in the section.
  installOverlays({ notificationForm: () => 'The form' });
  arriveIn(createTestOffice());
});
afterEach(() => vi.restoreAllMocks());
afterAll(() => engine.dispose());

/**
 * Passing undefined as `content` selects the dialog, which lets a test change only the session.
 */
function show(content = <WorldSettingsDialog />, session: WorldSession = DEMO) {
  return render(
    <HudStage engine={engine} session={session}>
      {content}
    </HudStage>,
  );
}

/** Every track that the browser hands out from now on, each after `delay` has settled. */
function watchTracks(delay?: Promise<void>) {
  const states: MediaStreamTrack[] = [];
  // Taken before the spy is installed, or the mock would call itself. It is bound because the
  // browser rejects this method without its `MediaDevices` object.
  const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async (wanted) => {
    const stream = await open(wanted);
    // Recorded before the delay, so a track counts as open even while the code under test is still
    // waiting for its stream.
    states.push(...stream.getTracks());
    await delay;
    return stream;
  });
  // `live` filters at the time of the call, since `readyState` changes when a track is stopped.
  return { all: states, live: () => states.filter(({ readyState }) => readyState === 'live') };
}

test('only members have a section for notifications, and the dialog opens where it was left', async () => {
  const asMember = await show(undefined, aMemberSession());
  await tab('Notifications').click();
  await sees('The form');
  await sees(/save to your account/);
  // Moves on from Notifications by keyboard, so the last choice before the dialog goes away is
  // made with an arrow key.
  await userEvent.keyboard('{ArrowDown}');
  await asMember.unmount();

  // The second dialog belongs to a demo session. It must put the focus on World view and offer no
  // Notifications tab.
  await show();
  await expect.element(tab('World view')).toHaveFocus();
  expect(tab('Notifications').query()).toBeNull();
});

test('every setting that the search knows stands in its section, and takes the focus', async () => {
  await show();
  for (const { label, settings } of offeredSections(DEMO)) {
    await tab(WORLD_TEXTS_EN[label]).click();
    // Looks only at `h4` and `span`, the elements that hold group titles and control labels. A
    // label put in any other element would fail here even if it were visible.
    const shown = [...document.querySelectorAll('[role="tabpanel"] :is(h4, span)')];
    const texts = shown.map(({ textContent }) => textContent);
    // Each setting known to the search must be present; further texts on the page are allowed.
    expect(texts).toEqual(expect.arrayContaining(settings.map((key) => WORLD_TEXTS_EN[key])));
  }
  await page.getByRole('searchbox').fill('zzz');
  await sees(/^No matching settings/);
  // What the hint above suggests must be found.
  for (const query of ['camera', 'color', 'keyboard', 'font', 'mute', 'fps', 'SCALE render']) {
    await page.getByRole('searchbox').fill(query);
    await expect.element(page.getByRole('tabpanel').getByRole('button').first()).toBeVisible();
  }
  await button('Render scale').click();
  await expect.element(page.getByRole('slider', { name: 'Render scale' })).toHaveFocus();
});

test('a preset links the dashboard to the accent, a colour of one’s own does not', async () => {
  await show();
  await tab('Appearance').click();
  await button('Custom').click();
  expect(preferences()).toMatchObject({ accentPreset: 'custom', dashboardLinked: false });
  // Leaving the custom colour for a preset has to restore the link that choosing 'custom' has just
  // cut.
  await button('Rose').click();
  expect(preferences()).toMatchObject({ accentPreset: 'rose', dashboardLinked: true });
});

test('restoring a section leaves the others alone, and can be undone until the section is left', async () => {
  // All three differ from the defaults. `shadows` belongs to Graphics and must still be false
  // after World view is restored.
  usePreferences.setState({ camera: 'first-person', zoomSpeed: 2, shadows: false });
  await show();
  await tab('World view').click();
  await button('Restore this section').click();
  expect(preferences()).toMatchObject({ camera: 'isometric', zoomSpeed: 1, shadows: false });
  await button('Undo').click();
  expect(preferences()).toMatchObject({ camera: 'first-person', zoomSpeed: 2 });
  // Restoring again brings Undo back, so that its absence after the change of tab is due to
  // leaving the section and not to the earlier undo.
  await button('Restore this section').click();
  await tab('Graphics').click();
  expect(button('Undo').query()).toBeNull();
});

test('a microphone is held only while it is tested, follows the choice, and says when it is pulled', async () => {
  const tracks = watchTracks();
  const dialog = await show();
  await tab('Audio').click();
  // Opening the tab alone must not ask for the microphone.
  expect(tracks.all).toEqual([]);
  await button('Test microphone').click();
  await expect.element(page.getByRole('meter')).not.toHaveAttribute('aria-valuenow', '0');

  await page.getByRole('combobox', { name: 'Microphone' }).selectOptions('Fake Audio Input 2');
  // Exactly one live track is expected, so the first microphone has to be released when the second
  // is chosen.
  await expect.poll(() => tracks.live().map(({ label }) => label)).toEqual(['Fake Audio Input 2']);
  // Simulates pulling the plug. The dispatched event does not end the track itself, so the empty
  // list below shows that the code stopped it.
  tracks.live()[0]?.dispatchEvent(new Event('ended'));
  await sees(/^No device of this kind/);
  await expect.poll(tracks.live).toEqual([]);

  await button('Preview camera').click();
  // The width stays 0 until the video has received its metadata, so this waits for a real picture
  // from the camera.
  await expect.poll(() => document.querySelector('video')?.videoWidth).toBeGreaterThan(0);
  await dialog.unmount();
  // Checked without polling: the camera must be free as soon as the dialog has unmounted.
  expect(tracks.live()).toEqual([]);
});

test.each([
  ['NotAllowedError', /^Access is blocked/],
  ['OverconstrainedError', /^No device of this kind/],
  ['NotReadableError', /in use by another app/],
  ['TypeError', /^Devices are not available/],
])('after a %s the test is off and says why', async (name, text) => {
  // Each case is a `DOMException` that carries the given name, even the `TypeError`, so the
  // message has to be chosen by `name` and not by class.
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockRejectedValue(new DOMException('', name));
  await show();
  await tab('Audio').click();
  await button('Test microphone').click();
  await sees(text);
  // The button must return to its unpressed state, so that the test can be started again.
  await expect.element(button('Test microphone')).toHaveAttribute('aria-pressed', 'false');
});

test('the test sound plays to its end, and names a speaker that is gone', async () => {
  await show();
  await tab('Audio').click();
  await button('Play test sound').click();
  await expect.element(button('Play test sound')).toBeEnabled();
  expect(page.getByRole('alert').query()).toBeNull();

  // No device has this id. The list must still show the saved choice as unavailable and not
  // silently present another speaker.
  devicePreferencesStore.setState({ speaker: 'unplugged' });
  await expect
    .element(page.getByRole('combobox', { name: 'Speaker' }))
    .toHaveDisplayValue('Saved device · unavailable');
  await button('Play test sound').click();
  await sees('The test sound could not play on this speaker.');
});

test('the popover gets over an unplugged camera, and stops one that opens after it has closed', async () => {
  const answer = pendingAnswer<void>();
  // Holds back every stream that opens until `answer` is resolved, which gives the test time to
  // close the popover in between.
  const tracks = watchTracks(answer.promise);
  devicePreferencesStore.setState({ camera: 'unplugged' });
  const popover = await show(<DevicePopover kind="video" onOpenSettings={() => {}} />);
  // The message appears while `answer` is still pending, because a request that fails never gets
  // as far as the delay.
  await sees(/^No device of this kind/);
  const byDefault = page.getByRole('radio', { name: 'System default' });
  await expect.element(byDefault).toBeChecked();
  await byDefault.click();
  // The browser has opened the camera by now, but the popover has not yet received the stream.
  await expect.poll(tracks.live).toHaveLength(1);
  await popover.unmount();
  // Only now does the stream arrive, after the popover has gone. Its track must be stopped all the
  // same, or the camera would stay on.
  answer.resolve();
  await expect.poll(tracks.live).toEqual([]);
});

test('the desktop section shows what the application answers, and keeps a computer that it could not sign out', async () => {
  const { bridge, emit } = fakeDesktop({ update: { status: 'disabled', reason: 'unsigned' } });
  vi.spyOn(bridge, 'settings').mockResolvedValue(DEFAULT_DESKTOP_SETTINGS);
  // Answers like an application that accepts the change: the defaults with the patch applied. The
  // Beta card depends on this, as it follows the answer.
  const setSettings = vi
    .spyOn(bridge, 'setSettings')
    .mockImplementation(async (patch) => ({ ...DEFAULT_DESKTOP_SETTINGS, ...patch }));
  const laptop = {
    id: '2',
    label: 'Laptop',
    version: null,
    lastActiveAt: '2030-01-02T12:00:00Z',
    current: false,
  };
  // Both computers carry the same label, so the last check of this test also fails if the current
  // one is listed under it.
  vi.spyOn(productApi.me, 'desktopDevices').mockResolvedValue({
    items: [{ ...laptop, id: '1', current: true }, laptop],
  });
  // The first attempt fails and later ones succeed, which lets the same button be tried twice.
  vi.spyOn(productApi.me, 'signOutDesktopDevice')
    .mockRejectedValueOnce(new TypeError())
    .mockResolvedValue(undefined);
  await show(<DesktopSection bridge={bridge} />);

  await page.getByRole('radio', { name: 'Beta' }).click();
  await expect.element(page.getByRole('radio', { name: 'Beta' })).toBeChecked();
  // Only the changed field may be sent, and only once.
  expect(setSettings).toHaveBeenCalledExactlyOnceWith({ updateChannel: 'beta' });
  // The toggle is left out only on linux, so this rests on the platform that the fake bridge
  // reports.
  expect(page.getByText('Start with the computer').query()).toBeNull();
  await sees(/is not signed/);
  // A pushed event replaces the `disabled` state from the first query, and the line changes
  // without a click.
  emit({ type: 'update', state: { status: 'none', checkedAt: '' } });
  await sees('Velkari is up to date.');

  await button('Sign out').click();
  await sees(/could not be reached/);
  // The second click works only if the failed attempt has left the laptop and its button in the
  // list.
  await button('Sign out').click();
  await expect.element(page.getByText('Laptop')).not.toBeInTheDocument();
});
