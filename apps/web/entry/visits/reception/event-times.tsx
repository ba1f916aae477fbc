import type { Language } from '#contracts/language.ts';
import { deviceTimeZone } from '#contracts/time-zones.ts';
import type { EntranceEvent } from '#contracts/visitors/visits.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatWorkDateTime, localeOf } from '#rules/texts/formats.ts';

export function formatShortTime(moment: string | number, language: Language): string {
  return new Date(moment).toLocaleTimeString(localeOf(language), { timeStyle: 'short' });
}

/** On the visitor's own clock, whose zone is named: the host may be far away. */
function formatEventRange({ startsAt, endsAt }: EntranceEvent, language: Language): string {
  const isOneDay = new Date(startsAt).toDateString() === new Date(endsAt).toDateString();
  const formatEnd = isOneDay ? formatShortTime : formatWorkDateTime;
  const range = `${formatWorkDateTime(startsAt, language)} – ${formatEnd(endsAt, language)}`;
  return `${range} (${isolateText(deviceTimeZone())})`;
}

interface EventTimesProps {
  heading: string;
  event: EntranceEvent;
  note: string;
  language: Language;
}

export function EventTimes({ heading, event, note, language }: EventTimesProps) {
  return (
    <p className="visit-box">
      <span className="app-note">{heading}</span>
      <strong>{formatEventRange(event, language)}</strong>
      <small className="app-note">{note}</small>
    </p>
  );
}
