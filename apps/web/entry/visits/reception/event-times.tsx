/*
 * Shows when an event takes place, as a small box with a heading above the times and a note below,
 * for both the registration and the arrival pages.
 */
import type { Language } from '#contracts/language.ts';
import { deviceTimeZone } from '#contracts/time-zones.ts';
import type { EntranceEvent } from '#contracts/visitors/visits.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatTime, formatWorkDateTime } from '#rules/texts/formats.ts';

/** On the visitor's own clock, whose zone is named: the host may be far away. */
function formatEventRange({ startsAt, endsAt }: EntranceEvent, language: Language): string {
  // Compares calendar days on the device's clock: 10:00 to 11:00 ends with a bare time, while
  // 23:00 to 01:00 crosses midnight and repeats the date.
  const isOneDay = new Date(startsAt).toDateString() === new Date(endsAt).toDateString();
  const formatEnd = isOneDay ? formatTime : formatWorkDateTime;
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
