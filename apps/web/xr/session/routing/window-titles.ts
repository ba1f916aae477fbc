import { XR_APPS } from '#xr/apps/app-list.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';

/** What opens as a window, among three at a time, and under which title. */
export const WINDOW_TITLES: Readonly<Record<string, XrTextKey>> = {
  ...Object.fromEntries(XR_APPS.map(({ id, label }) => [id, label])),
  build: 'buildTitle',
};
