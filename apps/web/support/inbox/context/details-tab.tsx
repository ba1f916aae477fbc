/*
 * Lists the facts of the conversation's ticket, with a link to the ticket and buttons for what can
 * be done with it. Facts and offers are first built as plain lists and then filtered, so a missing
 * value or permission removes just its own row or button. The buttons only name a dialog to
 * onDialog; the host opens it.
 */
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { formatDateTime } from '#rules/texts/formats.ts';
import { useSupportLookupContext, useSupportPermissions } from '#support/frame/support-context.ts';
import { PriorityBadge, SlaBadge, TicketStatusBadge } from '#support/parts/badges.tsx';
import { useSupportText } from '#support/support-texts.ts';
import type { ContextTabProps } from './context-panel.tsx';
import { RecordLink } from './record-link.tsx';

export function DetailsTab({ detail, onDialog }: ContextTabProps) {
  const { s, language } = useSupportText();
  const { queueName } = useSupportLookupContext();
  const { tasks, update, manage, live } = useSupportPermissions();
  const { ticket, abilities } = detail;
  // Everything below reads the ticket, so a conversation without one stops here with a message.
  if (!ticket) return <PanelSection>{s('err_TICKET_REQUIRED')}</PanelSection>;

  const { sla, tags, csat } = ticket;
  const at = (time: string | null) => formatDateTime(time, language);
  // A falsy value drops its row when the list is rendered. That is how an SLA state of none, a
  // missing score and the first-response deadline, once a response has been given, disappear.
  // Queue and tags have fallback texts and therefore stay.
  const facts = [
    { label: s('ibStatus'), value: <TicketStatusBadge status={ticket.status} /> },
    { label: s('ibPriority'), value: <PriorityBadge priority={ticket.priority} /> },
    { label: s('ibQueue'), value: queueName(ticket.queueId) ?? s('ibNoQueue') },
    { label: s('ibSla'), value: sla.state !== 'none' && <SlaBadge state={sla.state} /> },
    { label: s('ibFirstResponseDue'), value: !sla.firstResponseAt && at(sla.firstResponseDueAt) },
    { label: s('ibResolutionDue'), value: at(sla.resolutionDueAt) },
    { label: s('ibCreated'), value: at(ticket.createdAt) },
    { label: s('ibCsat'), value: csat && <bdi dir="ltr">{csat.score}/5</bdi> },
    { label: s('ibTags'), value: tags.join(' · ') || s('ibNoTags') },
  ];
  // The const assertion keeps dialog and label as literal types, which onDialog and s can check. A
  // live session needs the reply ability on this conversation besides the permission.
  const offers = [
    { dialog: 'task', label: 'ibCreateTask', isAllowed: tasks && update },
    { dialog: 'live', label: 'ibLiveTitle', isAllowed: live && abilities.reply },
    { dialog: 'merge', label: 'ibMergeTitle', isAllowed: manage },
  ] as const;
  return (
    <PanelSection title={s('ibTicketSection')}>
      <RecordLink path={`support/tickets/${ticket.id}`} title={ticket.subject}>
        {s('ticketNumber', { n: ticket.number })}
      </RecordLink>
      <KeyValueList items={facts.filter(({ value }) => value)} />
      <div className="sup-line">
        {offers
          .filter(({ isAllowed }) => isAllowed)
          .map(({ dialog, label }) => (
            <SecondaryButton key={dialog} size="sm" onClick={() => onDialog(dialog)}>
              {s(label)}
            </SecondaryButton>
          ))}
      </div>
    </PanelSection>
  );
}
