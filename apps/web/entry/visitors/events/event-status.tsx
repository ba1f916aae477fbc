import type { OfficeEventRecord } from '#contracts/visitors/visitor-records.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { useVisitorsFormat } from '#entry/visitors/kit/visitors-format.ts';
import {
  EVENT_STATUS_LABELS,
  EVENT_STATUS_TONES,
  useVisitorsText,
  visitorsLabel,
} from '#entry/visitors/visitors-texts.ts';

export function EventStatusChip({ status }: Pick<OfficeEventRecord, 'status'>) {
  const { v } = useVisitorsText();
  return (
    <Chip dot tone={EVENT_STATUS_TONES[status] ?? 'muted'}>
      {visitorsLabel(v, EVENT_STATUS_LABELS, status)}
    </Chip>
  );
}

/** On the clock of the event's own zone. */
export function EventTimes({ event }: { event: OfficeEventRecord }) {
  const { dateTime } = useVisitorsFormat();
  return `${dateTime(event.startsAt, event.timezone)} – ${dateTime(event.endsAt, event.timezone)}`;
}
