/*
 * Defines the columns of the ticket table: their labels, widths, classes and how each cell is
 * drawn from a ticket. It is a hook because the labels depend on the language and the queue names
 * come from the support context. Missing values get a dash or a text of their own, so a cell does
 * not stay blank.
 */
import type { SupportTicket } from '#contracts/support/tickets.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { agentKey, aiDisplayName } from '#rules/support/agent-rules.ts';
import { withoutDirections } from '#rules/texts/bidi.ts';
import { useSupportLookupContext } from '#support/frame/support-context.ts';
import { formatDue, formatSupportNumber } from '#support/model/support-formats.ts';
import { TicketPriorityChip, TicketSlaChip, TicketStatusChip } from '#support/parts/badges.tsx';
import { TwoLines } from '#support/parts/text-parts.tsx';
import { supportTextKey, useSupportText } from '#support/support-texts.ts';

const SHOWN_TAGS = 4;
/** On a phone, the ticket itself tells it. */
const WIDE_ONLY = 'sup-wide-only';
/**
 * For columns that may give way on narrow screens: muted, kept on one line and marked as
 * wide-only.
 */
const SIDE_MATTER = `app-td-muted sup-nowrap ${WIDE_ONLY}`;

/**
 * Builds a new array on each render, so its identity cannot serve as a sign that the columns have
 * changed.
 */
export function useTicketColumns(): TableColumn<SupportTicket>[] {
  const { s, language } = useSupportText();
  const { queueName } = useSupportLookupContext();
  return [
    {
      key: 'number',
      label: s('colNumber'),
      width: 84,
      className: 'sup-nowrap',
      // Keeps the # before the number when the page runs from right to left.
      render: ({ number }) => <span dir="ltr">#{number}</span>,
    },
    {
      key: 'subject',
      label: s('colSubject'),
      width: '34%',
      className: 'sup-ticket-title',
      render: (ticket) => <Subject {...ticket} />,
    },
    {
      key: 'customer',
      label: s('colCustomer'),
      width: '16%',
      className: `app-td-muted ${WIDE_ONLY}`,
      // The dash is chosen after withoutDirections has run, so a name that it leaves empty is
      // treated like a missing one. The second line names the channel and adds a note only if the
      // ticket is linked to a customer.
      render: ({ customerName, channelType, customerId }) => (
        <TwoLines
          first={withoutDirections(customerName ?? '') || '—'}
          second={
            s(supportTextKey('ch', channelType)) + (customerId ? ` · ${s('customerOnFile')}` : '')
          }
        />
      ),
    },
    {
      key: 'status',
      label: s('colStatus'),
      render: ({ status }) => <TicketStatusChip status={status} />,
    },
    {
      key: 'priority',
      label: s('colPriority'),
      className: WIDE_ONLY,
      render: ({ priority }) => <TicketPriorityChip priority={priority} />,
    },
    {
      key: 'queue',
      label: s('colQueue'),
      className: SIDE_MATTER,
      // Tells two cases apart: a ticket without a queue says so, while a queue whose name is not
      // in the context shows a dash.
      render: ({ queueId }) => (queueId ? (queueName(queueId) ?? '—') : s('noQueue')),
    },
    {
      key: 'assignee',
      label: s('colAssignee'),
      className: 'sup-nowrap sup-ticket-assignee',
      // An assignee with an empty name still counts as assigned and shows a dash. Only a missing
      // assignee gives the unassigned text.
      render: ({ assignee }) =>
        assignee ? (
          <span className="sup-assignee">
            <Avatar size="sm" name={aiDisplayName(assignee.name)} seed={agentKey(assignee)} />
            <bdi>{assignee.name || '—'}</bdi>
          </span>
        ) : (
          <span className="app-note">{s('ibUnassigned')}</span>
        ),
    },
    {
      key: 'sla',
      label: s('colSla'),
      className: 'sup-nowrap',
      render: (ticket) => <TicketSlaChip ticket={ticket} />,
    },
    {
      key: 'updated',
      label: s('colUpdated'),
      className: SIDE_MATTER,
      render: ({ updatedAt }) => <span title={updatedAt}>{formatDue(updatedAt, language)}</span>,
    },
  ];
}

/**
 * The subject takes its direction from its own text, which may be in another language than the
 * page.
 */
function Subject({ subject, tags }: SupportTicket) {
  const { s, language } = useSupportText();
  // Six tags give four chips and "+2". With four or fewer the result is zero or negative, and no
  // counter is drawn.
  const others = tags.length - SHOWN_TAGS;
  return (
    <span className="sup-line sup-ticket-subject">
      <b dir="auto">{subject || s('noSubject')}</b>
      {tags.slice(0, SHOWN_TAGS).map((tag) => (
        <Chip key={tag} tone="outline">
          {tag}
        </Chip>
      ))}
      {others > 0 && (
        <small className="app-note" dir="ltr">
          +{formatSupportNumber(others, language)}
        </small>
      )}
    </span>
  );
}
