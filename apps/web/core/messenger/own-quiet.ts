import { create } from 'zustand';
import { type QuietSettings, wantsQuiet } from '#rules/communications/quiet-hours.ts';

/** The person's own choice, as the chat knows it. */
export const useOwnQuiet = create<{ settings: QuietSettings | null }>(() => ({ settings: null }));

/** Asked before anything chimes or pops up. What came is counted and listed all the same. */
export function isToBeQuiet(): boolean {
  const { settings } = useOwnQuiet.getState();
  return settings !== null && wantsQuiet(settings, new Date().getHours());
}
