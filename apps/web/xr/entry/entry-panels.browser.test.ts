/*
 * Draws the entry panels on a real canvas and looks at what comes out: layout problems in two
 * languages, the sign-in form's fields and buttons, and the closing of the shared screen.
 * `onCanvas` is called again after each change, because its hits describe the panel as it stood at
 * that drawing.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { usePreferences } from '#core/preferences/preferences.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { XrScreenPanel } from '#xr/apps/meetings/screen-panel.ts';
import { loadXrFonts } from '#xr/panels/panel-fonts.ts';
import { onCanvas, testPanelContext } from '#xr/panels/testing/on-canvas.ts';
import { SignInPanel } from './lobby/sign-in-panel.ts';
import { ENTRY_PANELS } from './testing/entry-panels.ts';

beforeAll(loadXrFonts);
// The language lives in a store shared by the tests, so the Arabic run would otherwise carry over
// into the next ones.
beforeEach(() => usePreferences.setState({ language: 'en' }));

test.each(['en', 'ar'] as const)('in "%s" nothing is cut or covered', (language) => {
  usePreferences.setState({ language });
  const problems = ENTRY_PANELS.flatMap((panel) => {
    const found = onCanvas(panel).problems;
    // The panel's id goes before its findings, so that a failing comparison tells where they
    // belong.
    return found.length > 0 ? [panel.id, ...found] : [];
  });
  expect(problems).toEqual([]);
});

test('signing in keeps the address and forgets the password, whatever came of it', async () => {
  // Both answers have blanks around them: the address must lose them, while a password must be
  // passed on exactly as typed.
  const keyboard = vi.fn(async ({ kind }: { kind?: string }) =>
    kind === 'email' ? ' layla@sample.example ' : ' secret ',
  );
  const context = testPanelContext({ actions: { keyboard } });
  const panel = new SignInPanel();
  panel.onSubmit = vi.fn(async () => 'Not correct.');
  expect(onCanvas(panel, context).hits.find(({ id }) => id === 'signin')?.disabled).toBe(true);
  onCanvas(panel, context).press('field:email');
  onCanvas(panel, context).press('field:password');
  // A press does not wait for the keyboard's answer, so the test has to before it submits.
  await expect.poll(() => panel.password).toBe(' secret ');

  onCanvas(panel, context).press('signin');
  // `onSubmit` has been called but its promise has not been handled yet, so this drawing shows the
  // form while it is busy.
  expect(onCanvas(panel, context).hits.find(({ id }) => id === 'usecode')?.disabled).toBe(true);
  expect(panel.onSubmit).toHaveBeenCalledWith('layla@sample.example', ' secret ');
  await expect.poll(() => panel.busy).toBe(false);
  expect(panel).toMatchObject({
    email: 'layla@sample.example',
    password: '',
    error: 'Not correct.',
  });
});

test('the big screen outlasts a short break of the share, not its end', () => {
  const closePanel = vi.fn();
  const context = testPanelContext({ actions: { closePanel } });
  const panel = new XrScreenPanel();
  const share = (screen: boolean) =>
    communicationsPanelStore.setState({
      peers: [{ identity: 'omar', screen } as never],
    });
  share(true);
  panel.onOpen(context, { identity: 'omar', name: 'Omar' });
  expect(panel.live).toBe(true);
  share(false);
  panel.tick(context, 2.9);
  // The return of the share starts the count afresh. Without that, the two breaks of 2.9 would add
  // up to 5.8 and close the panel; as it is, the second one closes it between 2.9 and 3.1.
  share(true);
  panel.tick(context, 0.1);
  share(false);
  panel.tick(context, 2.9);
  expect(closePanel).not.toHaveBeenCalled();
  panel.tick(context, 0.2);
  expect(closePanel).toHaveBeenCalledWith('screen');
});
