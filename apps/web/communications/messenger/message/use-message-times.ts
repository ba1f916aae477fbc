import { formatCommsDateTime } from '#communications/notices/labels.ts';
import { usePreferences } from '#core/preferences/preferences.ts';

export function useMessageTimes() {
  const language = usePreferences((preferences) => preferences.language);
  return {
    shortTime: (time: string) =>
      formatCommsDateTime(time, language, { hour: '2-digit', minute: '2-digit' }),
    fullTime: (time: string) => formatCommsDateTime(time, language),
  };
}
