/*
 * Gives components two time formatters in the member's language, reading it through a hook so that
 * they follow a change of preference.
 */
import { usePreferences } from '#core/preferences/preferences.ts';
import { formatDateTime } from '#rules/texts/work-formats.ts';

export function useMessageTimes() {
  const language = usePreferences((preferences) => preferences.language);
  return {
    // Hour and minute only, without the date, so callers pair it with fullTime where the day
    // matters.
    shortTime: (time: string) =>
      formatDateTime(time, language, { hour: '2-digit', minute: '2-digit' }),
    fullTime: (time: string) => formatDateTime(time, language),
  };
}
