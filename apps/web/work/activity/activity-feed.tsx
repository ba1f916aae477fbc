/*
 * Draws a list of recorded events as sentences: who acted, what happened, which record it
 * concerned and how long ago. The event type is looked up in a label map, and the key found there
 * decides both the wording and whether a new status is added after it.
 */
import type { ActivityEvent } from '#contracts/records/records.ts';
import { TASK_STATUSES } from '#contracts/work/work.ts';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { formatRelativeTime } from '#rules/texts/relative-time.ts';
import { TASK_STATUS_LABELS } from '#work/model/status-looks.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import { ACTIVITY_EVENT_LABELS } from './activity-words.ts';
import './activity-feed.css';

/** Who did what to which record, in the order given. */
export function ActivityFeed({
  items,
  empty,
}: {
  items: readonly ActivityEvent[];
  empty?: string;
}) {
  const { w } = useProjectText();
  if (items.length === 0) return <p className="app-note">{empty ?? w('noActivity')}</p>;
  return (
    <ul className="wk-feed">
      {items.map((event) => (
        <ActivityLine key={event.id} event={event} />
      ))}
    </ul>
  );
}

function ActivityLine({ event }: { event: ActivityEvent }) {
  const { w, language } = useProjectText();
  const { actor_name, aggregate_name, timestamp } = event;
  // A type that the map does not know gives undefined, and the raw type is then printed, so that
  // the event still has a line.
  const key = ACTIVITY_EVENT_LABELS.get(event.event_type);
  // `payload.to` is matched against the known statuses before it is used to look up a label. An
  // absent or unknown value finds nothing, and the arrow part is left out. The arrow itself
  // follows the reading direction, so it points left in Arabic.
  const status =
    key === 'evStatusChanged' && TASK_STATUSES.find((one) => one === event.payload?.to);
  return (
    <li>
      <Avatar size="sm" name={actor_name ?? 'Velkari'} seed={event.actor_user_id ?? 'system'} />
      <p>
        <strong>
          <bdi>{actor_name ?? w('system')}</bdi>
        </strong>{' '}
        {key === 'evTaskUnassigned' && event.payload?.subject
          ? w('evTaskPersonOff', { name: event.payload.subject })
          : key
            ? w(key)
            : event.event_type}
        {status && ` ${language === 'ar' ? '←' : '→'} ${w(TASK_STATUS_LABELS[status])}`}{' '}
        {aggregate_name && (
          <bdi className="wk-feed-record">
            {language === 'ar' ? `«${aggregate_name}»` : `“${aggregate_name}”`}
          </bdi>
        )}
      </p>
      <time dateTime={timestamp} title={formatWorkDateTime(timestamp, language)}>
        {formatRelativeTime(timestamp, language)}
      </time>
    </li>
  );
}
