/*
 * Holds the accent a widget starts with and the check for a widget's colours.
 */
import { COLOUR_PATTERN } from '#contracts/colours.ts';

export const DEFAULT_WIDGET_ACCENT = '#0f7a52';

export function isWidgetColour(colour: string | null | undefined): colour is string {
  // Without the fallback, test() would read null as the word "null".
  return COLOUR_PATTERN.test(colour ?? '');
}
