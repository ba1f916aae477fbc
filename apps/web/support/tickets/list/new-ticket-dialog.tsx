/*
 * Shows the form for a new ticket and creates it. The fields live in a kept draft, from which
 * create builds the request; once the call has succeeded the draft is dropped and the new id goes
 * to onCreated. Closing the dialog drops the draft as well, while a failed call leaves it for
 * another try.
 */
import { TICKET_LENGTHS } from '#contracts/support/support-limits.ts';
import { USUAL_TICKET_PRIORITY } from '#contracts/support/tickets.ts';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptFields } from '#core/kit/forms/use-kept-text.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useSupportAction } from '#support/live/support-actions.ts';
import { FormDialog } from '#support/parts/form-dialog.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';
import { useTicketChoices } from '#support/tickets/ticket-controls.tsx';
// Also for the inbox, which opens it without the page of tickets.
import '#support/tickets/tickets.css';

/**
 * An empty queue or assignee means that none was chosen, and the selects then show their
 * placeholders.
 */
const NEW_TICKET = {
  subject: '',
  body: '',
  priority: USUAL_TICKET_PRIORITY,
  queueId: '',
  assigneeId: '',
};

interface NewTicketProps {
  /**
   * Used to leave this user out of the list of assignees, since the placeholder already offers
   * "assign to me".
   */
  userId: string;
  /** Whom it concerns, to begin the description with: a new ticket has no customer of its own. */
  about?: string;
  onClose(): void;
  onCreated(ticketId: string): void;
}

export function NewTicketDialog({ userId, about = '', onClose, onCreated }: NewTicketProps) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const action = useSupportAction();
  const { priorities, queues, agents } = useTicketChoices();
  // The key contains the text about the customer, so a draft begun for one is not offered for
  // another. That text is also the starting description.
  const { draft, isBegun, change, drop, dropSent } = useKeptFields(`new-ticket/${about}`, {
    ...NEW_TICKET,
    body: about,
  });
  const { subject, body, priority, queueId, assigneeId } = draft;

  function create(): void {
    // Empty choices become undefined, so that no empty id is sent. The subject and description
    // lose their outer spaces only here, not while they are being typed.
    const ticket = {
      subject: subject.trim(),
      body: body.trim(),
      priority,
      queueId: queueId || undefined,
      assigneeId: assigneeId || undefined,
    };
    // dropSent must come after the await: if the call fails, it is not reached and the typed text
    // survives. The ticket is returned because onDone takes the new id from it.
    async function send() {
      const made = await api.createTicket(ticket);
      dropSent();
      return made;
    }
    void action.run(send, { onDone: ({ id }) => onCreated(id) });
  }

  // The button itself tells that the ticket is being created. It is enabled by the trimmed
  // subject, so spaces alone are not enough, whereas the description may stay empty.
  const label = s(action.busy ? 'creating' : 'createTicket');
  return (
    <FormDialog
      title={s('newTicket')}
      lead={s('newTicketLead')}
      isBegun={isBegun}
      onClose={() => {
        // Dropping is tied to this callback; a dialog that is merely unmounted does not discard
        // its draft here.
        drop();
        onClose();
      }}
      action={action}
      confirm={{ label, enabled: subject.trim() !== '', act: create }}
    >
      <Field label={s('fieldSubject')}>
        <TextInput
          data-autofocus
          required
          maxLength={TICKET_LENGTHS.subject}
          value={subject}
          onChange={(subject) => change({ subject })}
        />
      </Field>
      <Field label={s('fieldDescription')} hint={s('fieldDescriptionHint')}>
        <TextArea
          maxLength={TICKET_LENGTHS.body}
          value={body}
          onChange={(body) => change({ body })}
        />
      </Field>
      <div className="sup-ticket-fields">
        <Field label={s('colPriority')}>
          <Select
            label={s('colPriority')}
            options={priorities}
            value={priority}
            onChange={(priority) => change({ priority })}
          />
        </Field>
        <Field label={s('colQueue')}>
          <Select
            label={s('colQueue')}
            placeholder={s('defaultQueue')}
            options={queues}
            value={queueId}
            onChange={(queueId) => change({ queueId })}
          />
        </Field>
        <Field label={s('colAssignee')}>
          <Select
            label={s('colAssignee')}
            placeholder={s('assignToMe')}
            options={agents.filter(({ value }) => value !== userId)}
            value={assigneeId}
            onChange={(assigneeId) => change({ assigneeId })}
          />
        </Field>
      </div>
    </FormDialog>
  );
}
