import type { Language } from '#contracts/language.ts';
import type { EntranceEvent } from '#contracts/visitors/visits.ts';
import { formatWorkDateTime, localeOf } from '#rules/texts/work-formats.ts';

export function formatShortTime(moment: string | number, language: Language): string {
  return new Date(moment).toLocaleTimeString(localeOf(language), { timeStyle: 'short' });
}

function formatEventRange({ startsAt, endsAt }: EntranceEvent, language: Language): string {
  const isOneDay = new Date(startsAt).toDateString() === new Date(endsAt).toDateString();
  const formatEnd = isOneDay ? formatShortTime : formatWorkDateTime;
  return `${formatWorkDateTime(startsAt, language)} – ${formatEnd(endsAt, language)}`;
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
