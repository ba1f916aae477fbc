/*
 * Shows one event with its status, figures and limits, and offers the steps that change it. What
 * can be done follows from one flag, `mayChange`, which joins the person's right to manage
 * visitors with the event still being open. Toolbar buttons and link rotation go through a single
 * `act`, so they share one error line and one reload. The event and the link are owned by the page
 * above, which is told of news through `onChanged` and `onLink`.
 */
import { Download } from 'lucide-react';
import { Link } from 'react-router';
import type { EventAction } from '#contracts/visitors/event-calls.ts';
import type { OfficeEventView } from '#contracts/visitors/visitor-records.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useStays } from '#core/resources/use-stays.ts';
import { ReceptionNotice } from '#entry/visitors/kit/reception-notice.tsx';
import {
  useCanManageVisitors,
  useVisitorsApi,
  useVisitorsPath,
} from '#entry/visitors/kit/visitors-hooks.ts';
import { ConfirmButton } from '#entry/visitors/kit/visitors-parts.tsx';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { isEventClosed } from '#rules/visitors/event-door-rules.ts';
import { EventAttendance, EventCapacityCard } from './event-figures.tsx';
import { EventStatusChip, EventTimes } from './event-status.tsx';
import { EventInvitationsCard } from './invitations-card.tsx';
import { EventLinkCard } from './link-card.tsx';

/**
 * `link` is kept apart from the event because the page holds it as its own state: it comes from
 * the editor after saving or from an answer to an action here, and is null when neither has
 * supplied one.
 */
interface OfficeEventDetailProps {
  event: OfficeEventView;
  link: string | null;
  onLink(link: string): void;
  onChanged(): void;
}

export function OfficeEventDetail({ event, link, onLink, onChanged }: OfficeEventDetailProps) {
  const { v } = useVisitorsText();
  const visitors = useVisitorsApi();
  // The hook stands on the left of `&&` so that it runs at each render. With the operands swapped,
  // a closed event would skip it and change the order of hooks. Once the event is closed, editing,
  // actions and the link card disappear, while figures and the attendee export remain.
  const mayChange = useCanManageVisitors() && !isEventClosed(event);
  const mayInvite = useStays(mayChange);
  const { run, error } = useAction({ reload: onChanged });

  // Rotating the link is not an `EventAction` and has its own request, but it is handled here so
  // that its failure and its answer take the same path as start, end and cancel.
  function act(action: EventAction | 'rotate') {
    const send = () =>
      action === 'rotate' ? visitors.rotateLink(event.id) : visitors.eventAction(event.id, action);
    // An answer without a link leaves the link now held by the page as it is. The result of `run`
    // is returned so that it reaches the button that called `act`.
    return run(send, {
      onDone: (answer) => answer.link && onLink(answer.link),
    });
  }

  return (
    <div className="vs-stack">
      {mayChange && <ReceptionNotice to="event" />}
      <EventToolbar event={event} mayChange={mayChange} onAct={act} />
      {mayChange && <p className="app-note">{v('endAllNote')}</p>}
      <InlineError error={error} />
      {event.visibility === 'public' && mayChange && (
        <EventLinkCard link={link} onRotate={() => act('rotate')} />
      )}
      <EventAttendance event={event} />
      <div className="vs-event-cards">
        <EventCapacityCard event={event} />
        {mayInvite && <EventInvitationsCard eventId={event.id} onDone={onChanged} />}
      </div>
      <a
        className="vk-btn vk-btn-secondary vk-btn-sm"
        href={visitors.attendeesCsvUrl(event.id)}
        download="attendees.csv"
      >
        <Download /> {v('exportCsv')}
      </a>
    </div>
  );
}

/**
 * `onAct` takes no 'rotate': that step belongs to the link card.
 */
interface EventToolbarProps {
  event: OfficeEventView;
  mayChange: boolean;
  onAct(action: EventAction): unknown;
}

/**
 * The status picks the main step: a 'scheduled' event can be started and a 'live' one ended, so
 * those two buttons never stand side by side. Cancelling is offered in either case as long as
 * `mayChange` holds. Without it, the status, the times and the way back to the list are left.
 */
function EventToolbar({ event, mayChange, onAct }: EventToolbarProps) {
  const { v } = useVisitorsText();
  const pathOf = useVisitorsPath();
  return (
    <div className="vs-event-toolbar">
      <EventStatusChip status={event.status} />
      <p className="app-note">
        <EventTimes event={event} />
      </p>
      <div className="vs-actions">
        <Link className="vk-btn vk-btn-secondary vk-btn-sm" to={pathOf('events')}>
          {v('allEvents')}
        </Link>
        {mayChange && (
          <>
            <Link
              className="vk-btn vk-btn-secondary vk-btn-sm"
              to={pathOf(`events/${encodeURIComponent(event.id)}/edit`)}
            >
              {v('edit')}
            </Link>
            {event.status === 'scheduled' && (
              <ConfirmButton
                variant="primary"
                label={v('start')}
                question={v('confirmStart')}
                onConfirm={() => onAct('start')}
              />
            )}
            {event.status === 'live' && (
              <ConfirmButton
                variant="danger"
                label={v('end')}
                question={v('confirmEnd')}
                onConfirm={() => onAct('end')}
              />
            )}
            <ConfirmButton
              variant="danger"
              label={v('cancelEvent')}
              question={v('confirmCancel')}
              keep={v('keepEvent')}
              onConfirm={() => onAct('cancel')}
            />
          </>
        )}
      </div>
    </div>
  );
}
