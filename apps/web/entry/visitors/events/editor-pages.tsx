/*
 * Provides the pages for creating and editing an event, both drawn by the same
 * `OfficeEventEditor`. Whether it receives an event decides between the two modes.
 */
import { useParams } from 'react-router';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { OfficeEventEditor } from './event-editor.tsx';
import './events.css';

export function NewOfficeEventPage() {
  const { v } = useVisitorsText();
  return (
    <AdminPageFrame
      path="visitors/events"
      title={`${v('pVisitorEvents')} · ${v('newEvent')}`}
      lead={v('eventsLead')}
    >
      <OfficeEventEditor />
    </AdminPageFrame>
  );
}

/**
 * The editor is mounted once the event has loaded, so its form starts from real values. Its `key`
 * is the event's id: going on to another event builds a new editor instead of carrying over the
 * `saved` state of the former one.
 */
export function EditOfficeEventPage() {
  const { v } = useVisitorsText();
  const { eventId = '' } = useParams();
  const visitors = useVisitorsApi();
  // The dependencies name what the request is built from, so a change of `eventId` loads the other
  // event.
  const event = useResource(() => visitors.event(eventId), [visitors, eventId]);
  return (
    <AdminPageFrame path="visitors/events" title={`${v('pVisitorEvents')} · ${v('editEvent')}`}>
      <ResourceView resource={event} keep>
        {(loaded) => <OfficeEventEditor key={loaded.id} event={loaded} reload={event.reload} />}
      </ResourceView>
    </AdminPageFrame>
  );
}
