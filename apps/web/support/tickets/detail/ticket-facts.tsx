/*
 * Shows the read-only side of a ticket: a list of its channel, dates and deadlines, and a card
 * with the customer's rating. TicketFacts first builds each row, whether or not it has a value,
 * and then drops the empty ones, so a new ticket shows a short list. Satisfaction expects a rating
 * to exist, so the caller must check csat before rendering it.
 */
import { Star } from 'lucide-react';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { formatSupportNumber } from '#support/model/support-formats.ts';
import { supportTextKey, useSupportText } from '#support/support-texts.ts';

const STARS = [1, 2, 3, 4, 5];

export function TicketFacts({ ticket }: { ticket: SupportTicket }) {
  const { s, language } = useSupportText();
  const { sla, reopenedCount } = ticket;
  // Passes null through rather than formatting it, which lets the filter at the end drop the row.
  const at = (time: string | null) => time && formatWorkDateTime(time, language);
  const answered =
    sla.firstResponseAt &&
    s('respondedAt', { when: formatWorkDateTime(sla.firstResponseAt, language) });
  // The first response row exists only if a deadline was set. Until someone answers it shows that
  // deadline, afterwards the time of the answer. A count of 0 reopenings becomes false, so that
  // row disappears too.
  const facts = [
    { label: s('fieldChannel'), value: s(supportTextKey('ch', ticket.channelType)) },
    { label: s('fieldCreated'), value: at(ticket.createdAt) },
    { label: s('colUpdated'), value: at(ticket.updatedAt) },
    {
      label: s('dueResponse'),
      value: sla.firstResponseDueAt && (answered || at(sla.firstResponseDueAt)),
    },
    { label: s('dueResolution'), value: at(sla.resolutionDueAt) },
    { label: s('fieldResolved'), value: at(ticket.resolvedAt) },
    { label: s('fieldClosed'), value: at(ticket.closedAt) },
    {
      label: s('fieldReopened'),
      value: reopenedCount > 0 && formatSupportNumber(reopenedCount, language),
    },
  ];
  return <KeyValueList items={facts.filter(({ value }) => value)} />;
}

/**
 * A score of 4 fills stars 1 to 4 and leaves the fifth hollow. The row of stars is one image to a
 * screen reader, so its label has to carry the score. The comment sits in a bdi because it may run
 * in the other direction than the page.
 */
export function Satisfaction({ score, at, comment }: NonNullable<SupportTicket['csat']>) {
  const { s, language } = useSupportText();
  return (
    <Card title={s('csatTitle')}>
      <div className="sup-line">
        <span className="sup-stars" role="img" aria-label={s('csatScore', { score })}>
          {STARS.map((star) => (
            <Star key={star} fill={star <= score ? 'currentColor' : 'none'} />
          ))}
        </span>
        <b dir="ltr">{score}/5</b>
        <span className="app-note">{formatWorkDateTime(at, language)}</span>
      </div>
      {comment && (
        <p className="sup-ticket-prose">
          <bdi>{comment}</bdi>
        </p>
      )}
    </Card>
  );
}
