import { useMemo } from 'react';
import { useCheckinText } from '#assistant/checkin-texts.ts';
import { localeOf } from '#rules/texts/formats.ts';

/** `time` takes an instant; the others take a day, which is the same in every time zone. */
export function useCheckinDates() {
  const { language } = useCheckinText();
  return useMemo(() => {
    const formatter = (options: Intl.DateTimeFormatOptions) => {
      const format = new Intl.DateTimeFormat(localeOf(language), options);
      return (value: string) => format.format(new Date(value));
    };
    const day = { day: 'numeric', timeZone: 'UTC' } as const;
    return {
      long: formatter({ ...day, weekday: 'long', month: 'long' }),
      short: formatter(day),
      plain: formatter({ ...day, month: 'short' }),
      time: formatter({ hour: '2-digit', minute: '2-digit', hourCycle: 'h23' }),
    };
  }, [language]);
}
