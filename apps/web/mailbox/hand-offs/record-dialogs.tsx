/*
 * Creates a task or a support ticket from a mail. Each of the two dialogs holds its own fields and
 * passes a create function to HandOffDialog, which holds the choice about the excerpt, runs create
 * on confirmation and then swaps the form for a notice with a link to the record. The fields live
 * outside HandOffDialog, so create reads them itself and is given only includeExcerpt.
 */
import { useState } from 'react';
import { Link } from 'react-router';
import type { MailMessage } from '#contracts/mailbox/mail.ts';
import { MAILBOX_LENGTHS } from '#contracts/mailbox/mailbox-limits.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { TICKET_PRIORITIES, USUAL_TICKET_PRIORITY } from '#contracts/support/tickets.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { ConfirmDialog, type ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { MailboxNotice } from '#mailbox/kit/mailbox-states.tsx';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { withoutDirections } from '#rules/texts/bidi.ts';

/**
 * CustomerMatchPanel takes these props too, so a change here reaches it as well.
 */
export interface HandOffProps {
  mailbox: Mailbox;
  message: MailMessage;
  onClose(): void;
}

/**
 * Fills in the name from the mail and leaves the description empty; the mail's own words go along
 * only by way of includeExcerpt.
 */
export function TaskFromMailDialog({ mailbox, message, onClose }: HandOffProps) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  // The subject is only the first value. Another message in the same mounted dialog wouldn't
  // replace it, so each message needs a dialog of its own.
  const [name, setName] = useState(nameFrom(message));
  const [description, setDescription] = useState('');
  // An empty string stands for no date.
  const [dueOn, setDueOn] = useState('');

  // Catches nothing: a failure has to reach run in HandOffDialog, which supplies the error shown
  // there.
  async function create(includeExcerpt: boolean) {
    // Spreading an empty string adds no field, so a task without a date is sent without dueOn, not
    // with an empty one. The name is trimmed, while the description goes as typed.
    const body = { name: name.trim(), description, includeExcerpt, ...(dueOn && { dueOn }) };
    const { taskId } = await api.createTask(mailbox.id, message.id, body);
    // The path has no slash in front, since HandOffDialog puts one between it and the company's
    // home: task 7 gives work/tasks/7.
    return { notice: e('taskCreated'), link: e('openTask'), path: `work/tasks/${taskId}` };
  }

  return (
    <HandOffDialog
      kind="task"
      title={e('taskTitle')}
      confirm={e('createTask')}
      disabled={!name.trim()}
      create={create}
      onClose={onClose}
    >
      <NameField label={e('taskName')} value={name} onChange={setName} />
      <Field label={e('taskDescription')}>
        <TextArea value={description} onChange={setDescription} maxLength={5000} />
      </Field>
      <Field label={e('dueOn')}>
        <DateSelect label={e('dueOn')} value={dueOn} onChange={setDueOn} />
      </Field>
    </HandOffDialog>
  );
}

/**
 * Works as the task dialog does, with a priority in place of description and date. The priority
 * has a value from the start, so only an empty subject holds back the confirmation.
 */
export function TicketFromMailDialog({ mailbox, message, onClose }: HandOffProps) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const [subject, setSubject] = useState(nameFrom(message));
  const [priority, setPriority] = useState(USUAL_TICKET_PRIORITY);

  async function create(includeExcerpt: boolean) {
    const body = { subject: subject.trim(), priority, includeExcerpt };
    // Two different values: number is what the notice shows, ticketId is what the address of the
    // ticket is built from.
    const { ticketId, number } = await api.createTicket(mailbox.id, message.id, body);
    return {
      notice: e('ticketCreated', { n: number }),
      link: e('openTicket'),
      path: `support/tickets/${ticketId}`,
    };
  }

  return (
    <HandOffDialog
      kind="ticket"
      title={e('ticketTitle')}
      confirm={e('createTicket')}
      disabled={!subject.trim()}
      create={create}
      onClose={onClose}
    >
      <NameField label={e('ticketSubject')} value={subject} onChange={setSubject} />
      <Field label={e('priority')}>
        <Select
          value={priority}
          onChange={setPriority}
          options={TICKET_PRIORITIES.map((value) => ({ value, label: e(`pr_${value}`) }))}
        />
      </Field>
    </HandOffDialog>
  );
}

/**
 * Cuts to the limit itself, because maxLength on an input restrains typing but not a value set by
 * code. Directions are taken out first, so they don't use up any of that length. An empty subject
 * gives an empty name, and the dialog can't be confirmed until one is typed.
 */
function nameFrom({ subject }: MailMessage): string {
  return withoutDirections(subject).slice(0, MAILBOX_LENGTHS.recordName);
}

interface NameFieldProps {
  label: string;
  value: string;
  onChange(name: string): void;
}

/**
 * The label goes to the field around the input, and value and onChange pass through. Its limit is
 * the one that nameFrom cuts to, so a name filled in from a subject never starts out too long.
 */
function NameField({ label, ...input }: NameFieldProps) {
  return (
    <Field label={label}>
      <TextInput
        {...input}
        required
        maxLength={MAILBOX_LENGTHS.recordName}
        dir="auto"
        data-autofocus
      />
    </Field>
  );
}

/**
 * What create hands back for the closing view. The texts are already translated, so HandOffDialog
 * can show any record without knowing its type.
 */
interface Created {
  notice: string;
  link: string;
  /** Below the company's home. */
  path: string;
}

/**
 * onConfirm is left out because HandOffDialog sets its own; callers give create instead, which
 * must reject on failure rather than return something empty.
 */
interface RecordDialogProps extends Omit<ConfirmDialogProps, 'onConfirm'> {
  kind: string;
  create(includeExcerpt: boolean): Promise<Created>;
}

/**
 * Shows one of two views: the form until created is set, then the notice. Nothing sets created
 * back, so a second record needs the dialog to be opened anew.
 */
function HandOffDialog({ kind, create, confirm, children, ...dialog }: RecordDialogProps) {
  const { e } = useMailboxText();
  const home = companyHomePath(useWorkspace().organizationId);
  const { run, busy, error } = useMailboxAction();
  // Off at first, so no excerpt goes along unless the box is ticked.
  const [includeExcerpt, setIncludeExcerpt] = useState(false);
  const [created, setCreated] = useState<Created>();
  const { title, onClose } = dialog;
  // Comes after all the hooks, which have to run in both views. The form is gone from here on, so
  // the same record can't be confirmed twice.
  if (created) {
    return (
      <Dialog
        {...{ title, onClose }}
        closeLabel={e('close')}
        footer={<SecondaryButton onClick={onClose}>{e('close')}</SecondaryButton>}
      >
        <MailboxNotice message={created.notice}>
          <Link to={`${home}/${created.path}`}>{created.link}</Link>
        </MailboxNotice>
      </Dialog>
    );
  }
  // The caller's props are spread first, so those set here win. If run gives undefined, created
  // stays unset: the form remains with the error, and the fields keep what was typed. While busy,
  // the button's text changes to the working label.
  return (
    <ConfirmDialog
      {...dialog}
      size="md"
      confirm={busy ? e('working') : confirm}
      busy={busy}
      error={error}
      onConfirm={async () => setCreated(await run(() => create(includeExcerpt)))}
    >
      {children}
      <CheckField
        label={e('includeExcerpt')}
        note={e('includeExcerptHint')}
        checked={includeExcerpt}
        onChange={setIncludeExcerpt}
      />
    </ConfirmDialog>
  );
}
