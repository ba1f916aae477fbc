/*
 * Builds a fixed gallery of the entry panels, each frozen in one state worth looking at: loading,
 * failed, waiting for a code, expired, filled in, empty. Panels are constructed as usual and then
 * have their public fields overwritten, so no server or session is needed to reach a state. Every
 * entry is its own instance, because the state lives on the panel itself.
 */
import { XrScreenPanel } from '#xr/apps/meetings/screen-panel.ts';
import { ChooserPanel } from '#xr/entry/lobby/chooser-panel.ts';
import { LoadingPanel } from '#xr/entry/lobby/loading-panel.ts';
import { PairingPanel } from '#xr/entry/lobby/pairing-panel.ts';
import { SignInPanel } from '#xr/entry/lobby/sign-in-panel.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import type { KeyboardRequest } from '#xr/panels/panel-context.ts';
import { ControlsGuidePanel } from '#xr/session/notices/controls-guide-panel.ts';
import { XrKeyboardPanel } from '#xr/session/typing/keyboard-panel.ts';

/**
 * Writes the fields onto the panel that was passed in and returns that same object, not a copy.
 */
const showing = <Panel extends XrPanel>(panel: Panel, state: Partial<Panel>) =>
  Object.assign(panel, state);

/**
 * The request is spread last, so it may replace the title and language given before it. The result
 * of begin is dropped on purpose: only the open keyboard is wanted, not the text it would deliver.
 */
function keyboard(language: 'en' | 'ar', request: Partial<KeyboardRequest> = {}) {
  const panel = new XrKeyboardPanel();
  void panel.begin({ title: 'Omar Haddad', language, ...request });
  return panel;
}

/**
 * Seven entries, two with a detail line and five, Company C to Company G, without one; the second
 * mixes an Arabic label with a Latin detail.
 */
const COMPANIES = [
  { id: 'a', label: 'Nakheel Trading', detail: 'nakheel' },
  { id: 'b', label: 'شركة الرافدين للتجارة', detail: 'North Wing' },
  ...[...'cdefg'].map((id) => ({ id, label: `Company ${id.toUpperCase()}` })),
];
/**
 * Shared by the pending and the expired pairing panel, which differ only in their status.
 */
const code = { code: 'BCDF-2345', url: 'https://office.sample.example/xr/pair', remaining: 65 };
const onEmail = () => undefined;
const nothing = () => undefined;

/** All that is read and typed on the way into the office, in its main states. */
export const ENTRY_PANELS: readonly XrPanel[] = [
  showing(new LoadingPanel(), { progress: 42, title: 'Headquarters' }),
  showing(new LoadingPanel(), {
    error: 'Velkari could not be reached. Check your connection and try again.',
    onRetry: nothing,
  }),
  showing(new PairingPanel(), { ...code, status: 'pending', onEmail }),
  showing(new PairingPanel(), { ...code, status: 'expired', onEmail }),
  new SignInPanel(),
  showing(new SignInPanel(), {
    email: 'layla@sample.example',
    password: 'secret1',
    error: 'The email or password is not correct.',
  }),
  showing(new ChooserPanel('companies'), { items: COMPANIES }),
  showing(new ChooserPanel('offices'), { titleKey: 'chooseOffice', emptyKey: 'noOffice' }),
  new ControlsGuidePanel(),
  showing(new ControlsGuidePanel(), { page: 7 }),
  showing(new ControlsGuidePanel(), { hands: true }),
  keyboard('en', { initial: 'On my way to the meeting room' }),
  keyboard('ar', { initial: 'آني جاي للاجتماع' }),
  keyboard('ar', { kind: 'email', initial: 'layla@sample.example' }),
  keyboard('en', { kind: 'password', initial: 'secret1' }),
  showing(new XrScreenPanel(), { name: 'Omar Haddad' }),
];
