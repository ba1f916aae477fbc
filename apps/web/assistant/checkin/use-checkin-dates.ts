import { useCheckinText } from '#assistant/checkin-texts.ts';
import { formatDateTime, formatWorkDate } from '#rules/texts/formats.ts';

/** `time` takes an instant; the others take a day, which is the same in every time zone. */
export function useCheckinDates() {
  const { language } = useCheckinText();
  const ofDay = (options: Intl.DateTimeFormatOptions) => (day: string) =>
    formatWorkDate(day, language, { day: 'numeric', ...options });
  return {
    long: ofDay({ weekday: 'long', month: 'long' }),
    short: ofDay({}),
    plain: ofDay({ month: 'short' }),
    time: (moment: string) =>
      formatDateTime(moment, language, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' }),
  };
}
