/*
 * Turns a few source functions into the context that panels draw with. Getters and functions look
 * up the current value on each use, so a panel may keep one context for good; only the actions
 * object is taken over once.
 */
import { usePreferences } from '#core/preferences/preferences.ts';
import { xrText } from '#xr/rules/xr-texts.ts';
import { formatXrTime } from './formats.ts';
import type { PanelActions, PanelContext, PanelUser } from './panel-context.ts';

export interface PanelContextSources {
  actions: PanelActions;
  invalidate(): void;
  org(): string | null;
  worldId(): string | null;
  me(): PanelUser | null;
}

/** Everything is read when it is asked for: language, office and person may change. */
export function createPanelContext(sources: PanelContextSources): PanelContext {
  // Reads the store through getState, not as a hook, so it also works outside React rendering.
  const language = () => usePreferences.getState().language;
  return {
    get language() {
      return language();
    },
    get rtl() {
      return language() === 'ar';
    },
    get org() {
      return sources.org();
    },
    get worldId() {
      return sources.worldId();
    },
    get me() {
      return sources.me();
    },
    actions: sources.actions,
    t: (key, values) => xrText(language(), key, values),
    time: (value, mode) => formatXrTime(language(), value, mode),
    invalidate: () => sources.invalidate(),
  };
}
