import { deviceTimeZone } from '#contracts/time-zones.ts';
import type { OfficeEventRecord } from '#contracts/visitors/visitor-records.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { useVisitorsFormat } from '#entry/visitors/kit/visitors-format.ts';
import {
  EVENT_STATUS_LABELS,
  EVENT_STATUS_TONES,
  useVisitorsText,
  visitorsLabel,
} from '#entry/visitors/visitors-texts.ts';
import { isolateText } from '#rules/texts/bidi.ts';

export function EventStatusChip({ status }: Pick<OfficeEventRecord, 'status'>) {
  const { v } = useVisitorsText();
  return (
    <Chip dot tone={EVENT_STATUS_TONES[status] ?? 'muted'}>
      {visitorsLabel(v, EVENT_STATUS_LABELS, status)}
    </Chip>
  );
}

interface EventTimesProps {
  event: Pick<OfficeEventRecord, 'startsAt'> &
    Partial<Pick<OfficeEventRecord, 'endsAt' | 'timezone'>>;
}

/** On the clock of the event's own zone, which is named. */
export function EventTimes({ event }: EventTimesProps) {
  const { dateTime } = useVisitorsFormat();
  const { startsAt, endsAt, timezone = deviceTimeZone() } = event;
  // A narrow screen breaks between the times, not between an hour and its "PM".
  const times = [startsAt, endsAt]
    .filter(Boolean)
    .map((time) => dateTime(time, timezone).replace(/\s/g, '\u00a0'));
  return `${times.join(' – ')} (${isolateText(timezone)})`;
}
