/*
 * Draws a ticket's events as an ordered list, in the order in which the caller passes them.
 * describeTicketEvent turns each event into a text, an optional detail and an optional reference
 * to another ticket, and the entry sets these beside the actor's name and the time. A click on a
 * reference only hands its id to onOpenTicket, so the owner of the list decides how the other
 * ticket is opened.
 */
import type { TicketEvent } from '#contracts/support/tickets.ts';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { isAiAgent } from '#rules/support/agent-rules.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { useSupportLookupContext } from '#support/frame/support-context.ts';
import { formatDue } from '#support/model/support-formats.ts';
import { AiBadge } from '#support/parts/badges.tsx';
import { useSupportText } from '#support/support-texts.ts';
import { actorName, describeTicketEvent } from './ticket-events.ts';

interface Opening {
  onOpenTicket(ticketId: string): void;
}

export function TicketTimeline({
  events,
  onOpenTicket,
}: Opening & { events: readonly TicketEvent[] }) {
  const { s } = useSupportText();
  if (events.length === 0) return <p className="app-note">{s('timelineEmpty')}</p>;
  return (
    <ol className="sup-ticket-timeline" aria-label={s('timeline')}>
      {events.map((event) => (
        <TimelineEntry key={event.id} event={event} onOpenTicket={onOpenTicket} />
      ))}
    </ol>
  );
}

function TimelineEntry({ event, onOpenTicket }: Opening & { event: TicketEvent }) {
  const { s, language } = useSupportText();
  const { text, detail, reference } = describeTicketEvent(
    event,
    s,
    useSupportLookupContext(),
    language,
  );
  const { actor, at } = event;
  const name = actorName(actor, s);
  // A const of its own keeps its narrowing to a non-empty id inside the click handler. Without an
  // id, the number is shown as plain text and not as a button.
  const otherId = reference?.id;
  // A reference without a number shows as "#—". The fixed direction keeps the # in front of the
  // number in right-to-left languages.
  const other = reference && <span dir="ltr">#{reference.number ?? '—'}</span>;
  return (
    <li>
      <Avatar size="sm" name={name} seed={actor.userId ?? name} />
      <div>
        <b>
          <bdi>{name}</bdi>
        </b>{' '}
        {isAiAgent(actor) && <AiBadge />} {text}{' '}
        {otherId ? (
          <button type="button" className="sup-ticket-link" onClick={() => onOpenTicket(otherId)}>
            {other}
          </button>
        ) : (
          other
        )}
        {detail && (
          <p className="app-note sup-ticket-prose">
            <bdi>{detail}</bdi>
          </p>
        )}
      </div>
      <time className="app-note" dateTime={at} title={formatWorkDateTime(at, language)}>
        {formatDue(at, language)}
      </time>
    </li>
  );
}
