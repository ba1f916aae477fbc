import type { XrPanel } from '#xr/panels/panel.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';
import type { Keyboard } from './hosts.ts';

/** What opens as a window, among three at a time, and under which title. */
export const WINDOW_TITLES: Readonly<Record<string, XrTextKey>> = {
  people: 'people',
  meetings: 'meetings',
  work: 'myWork',
  calendar: 'calendar',
  notifications: 'notifications',
  messages: 'messages',
  ailune: 'ailune',
  mail: 'mail',
  sign: 'sign',
  places: 'places',
  settings: 'settings',
  build: 'buildTitle',
};

/** The dock, the apps and the lobby's panels join here; an id without a panel opens nothing. */
export function createPanelSet(): XrPanel[] {
  return [];
}

/** Until there is one to type on. */
export const NO_KEYBOARD: Keyboard = { begin: async () => null, finish() {} };
