/*
 * Checks the desktop helpers for links, remembered areas and chat notifications against a fake
 * bridge that records its calls. Seen message ids live in module state that no test resets, so the
 * ids used here must differ wherever a repeat is not meant.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { useOwnQuiet } from '#core/messenger/own-quiet.ts';
import { notifyNewChatMessage } from './chat-notifications.ts';
import {
  openLinkInDesktop,
  rememberDesktopOpenArea,
  takeDesktopOpenArea,
} from './desktop-links.ts';
import { isProductPath } from './in-app-navigation.ts';
import { fakeDesktop } from './testing/fake-desktop.ts';

afterEach(() => vi.restoreAllMocks());

// Our own pages, whether relative or at the remote origin, are handed over as a bare path with
// query and fragment. Other addresses go out whole.
test.each([
  ['/app/acme?x=1#y', 'openInBrowser', '/app/acme?x=1#y'],
  ['https://app.velkari.example/sign/p/a', 'openInBrowser', '/sign/p/a'],
  ['https://other.example/a', 'openExternal', 'https://other.example/a'],
  ['mailto:lena@acme.example', 'openExternal', 'mailto:lena@acme.example'],
])('%s goes to %s', (link, operation, given) => {
  const desktop = fakeDesktop();
  // Without a bridge the function does nothing and answers false, so the caller can let the
  // browser follow the link.
  expect(openLinkInDesktop(link)).toBe(false);
  expect(openLinkInDesktop(link, desktop.bridge)).toBe(true);
  expect(desktop.callsOf(operation)).toEqual([[given]]);
});

test('a remembered area is given once, a bare company home never', () => {
  rememberDesktopOpenArea('/app/acme/people?tab=leave');
  // Taking removes the entry, so the second call finds nothing.
  expect([takeDesktopOpenArea(), takeDesktopOpenArea()]).toEqual([
    '/app/acme/people?tab=leave',
    null,
  ]);
  // The pattern wants at least one character after the company's slash.
  rememberDesktopOpenArea('/app/acme/');
  expect(takeDesktopOpenArea()).toBeNull();
});

test('only pages that need a session are left on sign-out', () => {
  const paths = ['/app/acme/world', '/acme', '/', '/sign/p/x', '/sign-in', '/meeting/guest'];
  expect(paths.filter(isProductPath)).toEqual(['/app/acme/world', '/acme']);
});

test('a chat message notifies once, and never when it arrived in sight', () => {
  const { bridge, callsOf } = fakeDesktop();
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  const arrive = (id: string, message = {}, conversation = {}) =>
    notifyNewChatMessage(
      { lastMessage: { id, name: 'Omar', body: 'Hello', ...message }, ...conversation },
      bridge,
    );

  arrive('seen');
  hasFocus.mockReturnValue(false);
  // Still silent without focus, since the id was remembered while the message was in sight.
  arrive('seen');
  useOwnQuiet.setState({ settings: { availability: 'dnd', quietFrom: null, quietTo: null } });
  arrive('while they want no disturbance');
  useOwnQuiet.setState({ settings: null });
  arrive('own', { mine: true });
  arrive('muted', {}, { mutedUntil: '2030-01-01' });
  // The line breaks shrink to one space: "a", the space and 178 letters make an excerpt of 180
  // characters, to which the sender's prefix is added.
  arrive('long', { body: `a\n\n${'b'.repeat(300)}` }, { name: 'Design' });
  arrive('file', { kind: 'file', body: '' }, { name: 'Omar' });
  // The same id as the line before, so it adds no third notification.
  arrive('file');
  expect(callsOf('notify').flat()).toEqual([
    { title: 'Design', body: `Omar: a ${'b'.repeat(178)}`, path: null },
    { title: 'Omar', body: '…', path: null },
  ]);
});
