import { useEffect, useState } from 'react';
import { useLocation, useNavigate, useParams } from 'react-router';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAdminText } from '#core/administration/admin-texts.ts';
import { useNews } from '#core/live/use-news.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { OfficeEventDetail } from './event-detail.tsx';
import './events.css';

export function VisitorEventDetailPage() {
  const { eventId = '' } = useParams();
  // Keyed, so that one event's link never stands on another's page.
  return <EventPage key={eventId} eventId={eventId} />;
}

function EventPage({ eventId }: { eventId: string }) {
  const { ta } = useAdminText();
  const visitors = useVisitorsApi();
  const [link, setLink] = useHandedLink();
  const event = useResource(() => visitors.event(eventId), [visitors, eventId]);
  // It begins and ends by itself, and people come and go.
  useNews(event.reload);
  return (
    <AdminPageFrame path="visitors/events" title={event.data?.name ?? ta('pVisitorEvents')}>
      <ResourceView resource={event} keep>
        {(loaded) => (
          <OfficeEventDetail event={loaded} link={link} onLink={setLink} onChanged={event.reload} />
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

/** Takes the editor's link out of the history, where going back would show it again. */
function useHandedLink() {
  const { state, pathname, search } = useLocation();
  const navigate = useNavigate();
  useEffect(() => {
    if (state) void navigate(pathname + search, { replace: true });
  }, [state, pathname, search, navigate]);
  return useState<string | null>(typeof state?.link === 'string' ? state.link : null);
}
