/*
 * Holds two dialogs that start from a ticket: one creates a task from it, the other merges it into
 * another ticket. Both take their words from the caller and report the resulting id through
 * onDone. The task form keeps its fields as a draft. The merge form goes in two steps:
 * useMergeTarget must first find a ticket by its number, and only then can the merge be confirmed.
 */
import { useState } from 'react';
import { TICKET_LENGTHS } from '#contracts/support/support-limits.ts';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptFields } from '#core/kit/forms/use-kept-text.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { TicketStatusChip } from '#support/parts/badges.tsx';
import { FormDialog } from '#support/parts/form-dialog.tsx';
import { SupportError } from '#support/parts/support-states.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';

/** The conversation and the ticket's drawer each bring their own words. */
interface TicketFormProps<Texts> {
  ticket: SupportTicket;
  texts: Texts & { title: string; lead?: string; confirm: string };
  compact?: boolean;
  onClose(): void;
  /** With the id of the task, or of the ticket that was merged into. */
  onDone(id: string): void;
}

type TaskTexts = Record<'name' | 'description' | 'due', string>;

/**
 * Besides the words, explains changes how the lookup behaves: with it, a number that cannot be
 * used is answered with a reason.
 */
interface MergeTexts extends Record<'number' | 'find' | 'reason', string> {
  /** Without these, the ticket's own number simply cannot be looked up. */
  explains?: Record<'self' | 'merged', string>;
}

export function TicketTaskForm({
  ticket,
  texts,
  onDone,
  onClose,
  ...dialog
}: TicketFormProps<TaskTexts>) {
  const api = useSupportApi();
  const action = useSupportAction();
  // Ticket 12 with the subject "Printer" suggests "#12 Printer". It is cut to the limit of the
  // name field, as a long subject could exceed it.
  const blank = {
    name: `#${ticket.number} ${ticket.subject}`.slice(0, TICKET_LENGTHS.taskName),
    description: '',
    dueOn: '',
  };
  // The ticket's id is part of the key, so each ticket has a task draft of its own.
  const { draft, isBegun, change, drop, dropSent } = useKeptFields(
    `ticket-task/${ticket.id}`,
    blank,
  );
  const { name, description, dueOn } = draft;

  function create(): void {
    // An empty date becomes undefined, which leaves the task without a due day.
    const task = { name: name.trim(), description, dueOn: dueOn || undefined };
    // The draft goes only after the task exists; a failed call skips dropSent and keeps what was
    // typed.
    async function send() {
      const made = await api.createTask(ticket.id, task);
      dropSent();
      return made;
    }
    void action.run(send, { onDone: ({ taskId }) => onDone(taskId) });
  }

  const confirm = { label: texts.confirm, enabled: name.trim() !== '', act: create };
  return (
    <FormDialog
      {...dialog}
      title={texts.title}
      lead={texts.lead}
      isBegun={isBegun}
      onClose={() => {
        // Closing means giving up, so the draft is dropped before the parent is told.
        drop();
        onClose();
      }}
      action={action}
      confirm={confirm}
    >
      <Field label={texts.name}>
        <TextInput
          data-autofocus
          required
          value={name}
          onChange={(name) => change({ name })}
          maxLength={TICKET_LENGTHS.taskName}
        />
      </Field>
      <Field label={texts.description}>
        <TextArea
          rows={4}
          value={description}
          onChange={(description) => change({ description })}
          maxLength={TICKET_LENGTHS.taskDescription}
        />
      </Field>
      <Field label={texts.due}>
        <DateSelect label={texts.due} value={dueOn} onChange={(dueOn) => change({ dueOn })} />
      </Field>
    </FormDialog>
  );
}

/**
 * Nothing typed here is kept as a draft, so onClose goes straight to the dialog along with the
 * other properties.
 */
export function TicketMergeForm({ ticket, texts, onDone, ...dialog }: TicketFormProps<MergeTexts>) {
  const { s } = useSupportText();
  const api = useSupportApi();
  // The merge has an action of its own, apart from the lookup's. Its errors appear in the dialog's
  // frame, those of the lookup below the number.
  const action = useSupportAction();
  const { typed, type, canFind, find, target, error } = useMergeTarget(ticket, texts.explains);
  const [reason, setReason] = useState('');

  function merge(): void {
    if (!target) return;
    // The ticket in hand is merged into the one found, so onDone gets the id of the latter. A
    // blank reason is sent as undefined.
    void action.run(() => api.mergeTicket(ticket.id, target.id, reason.trim() || undefined), {
      onDone: () => onDone(target.id),
    });
  }

  // There is no target until a lookup has succeeded for the number now in the box, so typing a
  // number alone does not enable the merge.
  const confirm = { label: texts.confirm, enabled: target !== null, danger: true, act: merge };
  return (
    <FormDialog {...dialog} title={texts.title} lead={texts.lead} action={action} confirm={confirm}>
      <div className="sup-adder">
        <Field label={texts.number}>
          <TextInput
            data-autofocus
            dir="ltr"
            inputMode="numeric"
            placeholder="#123"
            value={typed}
            onChange={type}
            onKeyDown={(event) => {
              // Enter in this box looks the number up. Without preventDefault it could also send a
              // surrounding form.
              if (event.key !== 'Enter') return;
              event.preventDefault();
              find();
            }}
          />
        </Field>
        <SecondaryButton disabled={!canFind} onClick={find}>
          {texts.find}
        </SecondaryButton>
      </div>
      <SupportError error={error} />
      {target && (
        <p className="sup-line" role="status">
          <b dir="ltr">#{target.number}</b> <bdi>{target.subject || s('noSubject')}</bdi>
          <TicketStatusChip status={target.status} />
        </p>
      )}
      {(target || texts.explains) && (
        <Field label={texts.reason}>
          <TextInput value={reason} onChange={setReason} maxLength={TICKET_LENGTHS.reason} />
        </Field>
      )}
      <p className="app-note">{s('mergeWarning')}</p>
    </FormDialog>
  );
}

/**
 * Looks up the ticket to merge into and gives it out only while it matches the typed number.
 */
function useMergeTarget(source: SupportTicket, explains: MergeTexts['explains']) {
  const api = useSupportApi();
  const { run, busy, error, setError } = useSupportAction();
  const [typed, setTyped] = useState('');
  // Kept apart from the target handed out: if the answer for 12 arrives when the box already says
  // 123, it is stored here but the target stays null.
  const [found, setFound] = useState<SupportTicket | null>(null);
  // " #123" becomes 123. Trimming comes first, or the space would hide the # from the pattern. An
  // empty box gives 0 and letters give NaN, both of which the next line refuses.
  const number = Number(toLatinDigits(typed).trim().replace(/^#/, ''));
  const isNumber = Number.isSafeInteger(number) && number > 0;
  // With explanations, the ticket's own number may be tried, so that the reason can be shown.
  // Without them it leaves the button disabled.
  const canFind = !busy && (explains ? typed.trim() !== '' : isNumber && number !== source.number);

  function find(): void {
    // Needed here as well, because the Enter key calls find without passing through the disabled
    // button.
    if (!canFind) return;
    setFound(null);
    // The ticket's own number is answered without a call, since the outcome is already known.
    if (explains && number === source.number) setError({ message: explains.self });
    else if (isNumber) void run(() => api.ticketByNumber(number), { onDone: accept });
  }

  // Whether a ticket has been merged is known only once it is loaded, so that reason can be given
  // no earlier than here.
  function accept(ticket: SupportTicket): void {
    if (explains && ticket.mergedIntoId) setError({ message: explains.merged });
    else setFound(ticket);
  }

  // Forgets the found ticket at each keystroke, so going back to an earlier number needs a new
  // lookup.
  function type(text: string): void {
    setTyped(text);
    setFound(null);
  }

  // An answer may be for a number that has been typed over since.
  return { typed, type, canFind, find, error, target: found?.number === number ? found : null };
}
