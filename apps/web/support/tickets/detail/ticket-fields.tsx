/*
 * Lets an agent edit a ticket in place: its subject, its choices such as status and queue, and its
 * tags. Every edit goes through the one TicketEditor passed in, whose isEditable decides between
 * controls and plain values and whose busy state blocks further edits while one is under way.
 * Selects and tags send their change at once. The subject is instead a small form with a draft,
 * saved against the version it was based on, so that a change by someone else in the meantime
 * shows up as a conflict.
 */
import { X } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { flushSync } from 'react-dom';
import { TICKET_LENGTHS } from '#contracts/support/support-limits.ts';
import type { TicketChange } from '#contracts/support/ticket-calls.ts';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { isFocusLost } from '#core/browser/use-heading-focus.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptFocus } from '#core/kit/forms/use-kept-focus.ts';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, PrimaryButton, SteadyButton } from '#core/kit/overlay/buttons.tsx';
import type { SelectOption } from '#core/kit/overlay/select-options.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { agentKey, aiDisplayName, isAiAgent } from '#rules/support/agent-rules.ts';
import { allowedTicketStatuses } from '#rules/support/ticket-status-rules.ts';
import { useSupportLookupContext, useSupportPermissions } from '#support/frame/support-context.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { TicketPriorityChip, TicketSlaChip, TicketStatusChip } from '#support/parts/badges.tsx';
import { DrawerSection } from '#support/parts/drawer-section.tsx';
import { SupportError } from '#support/parts/support-states.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { supportErrorMessage, useSupportText } from '#support/support-texts.ts';
import { TagAdder, useTicketChoices } from '#support/tickets/ticket-controls.tsx';
import type { TicketEditor } from './use-ticket.ts';

interface EditProps {
  ticket: SupportTicket;
  editor: TicketEditor;
}

/** After editing, the keyboard goes on where that began. */
function takeLostFocus(button: HTMLButtonElement | null) {
  // Runs as a ref callback, so the button is null when it goes away. Focus is taken only if
  // nothing else holds it; a user who has already clicked elsewhere is left there.
  if (isFocusLost()) button?.focus({ preventScroll: true });
}

export function SubjectTitle({ ticket, editor }: EditProps) {
  const { s } = useSupportText();
  // Three states: undefined before any editing, true while open, false once closed again. Only
  // false attaches the focus ref, so the drawer does not pull focus to the subject when it first
  // opens.
  const [isOpen, setOpen] = useState<boolean>();
  // The draft is kept under the id of the ticket, so drafts of different tickets do not mix.
  const form = useVersionedForm({
    values: { subject: ticket.subject },
    version: ticket.version,
    keptAs: `ticket/${ticket.id}/subject`,
    save: ({ subject }, version) => editor.update({ subject: subject.trim(), version }),
    reload: editor.refresh,
    describe: supportErrorMessage,
  });
  const { subject } = form.values;
  // An editor sees the draft value, others the subject of the ticket itself.
  const shown = <bdi>{(editor.isEditable ? subject : ticket.subject) || s('noSubject')}</bdi>;
  if (!editor.isEditable) return shown;
  // A changed draft keeps the form open even if isOpen was never set, so unsaved text that was
  // kept from earlier is not hidden behind the button.
  if (!isOpen && !form.isDirty)
    return (
      <button
        ref={isOpen === false ? takeLostFocus : undefined}
        type="button"
        className="sup-subject-button"
        title={s('editSubject')}
        onClick={() => setOpen(true)}
      >
        {shown}
      </button>
    );

  function cancel() {
    form.discard();
    setOpen(false);
  }

  async function save() {
    // Text that is unchanged, or differs from the saved subject only by spaces at its ends, is not
    // sent. Cancelling also discards that draft, which would otherwise hold the form open.
    if (!form.isDirty || subject.trim() === ticket.subject) return cancel();
    // By now it has been loaded anew, as the message says.
    if (form.hasConflict) flushSync(form.insist);
    // The form closes only after a successful save; otherwise it stays with the typed text and the
    // error. The flushSync before it makes React apply the insisting state at once, so that it is
    // in place before the save starts.
    if (await form.save()) setOpen(false);
  }

  const isBlank = !subject.trim();
  // Shown with the conflict message, so that the user sees what a second save would replace.
  const theirs = s('subjectNow', { subject: ticket.subject || s('noSubject') });
  return (
    <>
      <Form className="sup-inline-form" onSend={save}>
        <TextInput
          autoFocus
          data-outlasts-layer
          aria-label={s('fieldSubject')}
          maxLength={TICKET_LENGTHS.subject}
          value={subject}
          onChange={(typed) => form.change({ subject: typed })}
          onKeyDown={(event) => {
            // While an input method is composing, Enter and Escape belong to it: they accept or
            // drop a candidate and must not close the form.
            if (event.nativeEvent.isComposing) return;
            // With its button disabled, a blank form would not hear Enter.
            if (event.key !== 'Escape' && (event.key !== 'Enter' || !isBlank)) return;
            // Reached by Escape, and by Enter on a blank subject. Enter on other text has returned
            // above and submits the form as usual.
            event.preventDefault();
            cancel();
          }}
        />
        <PrimaryButton type="submit" size="sm" disabled={editor.busy || isBlank}>
          {s('save')}
        </PrimaryButton>
        <Button size="sm" onClick={cancel}>
          {s('cancel')}
        </Button>
      </Form>
      <SupportError
        error={
          form.hasConflict ? { message: `${s('err_VERSION_CONFLICT')} ${theirs}` } : form.error
        }
      />
    </>
  );
}

/**
 * Each choice pairs its options with a function that turns the chosen value into a change. Selects
 * work with strings, so '' stands for no queue, no assignee or no SLA and is turned back into null
 * before sending.
 */
export function TicketFields({ ticket, editor }: EditProps) {
  const { s } = useSupportText();
  const { manage } = useSupportPermissions();
  const { queueName } = useSupportLookupContext();
  const { labelled, priorities, queues, agents } = useTicketChoices();
  const policies = usePolicyChoices();
  // The selects are disabled while a change is being saved, which can cost a focused control its
  // focus, hence the hook is told about the busy state.
  const keptFocus = useKeptFocus(editor.busy);
  const { status, priority, queueId, slaId, assignee } = ticket;
  // An unassigned ticket has the key '', which matches the unassigned option in the list.
  const assigneeKey = assignee ? agentKey(assignee) : '';
  const assigneeName =
    assignee && isAiAgent(assignee)
      ? `${aiDisplayName(assignee.name)} · ${s('ibAiBadge')}`
      : (assignee?.name ?? s('ibUnassigned'));
  const noQueue = { value: '', label: s('noQueue') };
  return (
    <div className="sup-ticket-fields" {...keptFocus}>
      <Choice
        editor={editor}
        label={s('colStatus')}
        value={status}
        options={labelled('st', allowedTicketStatuses(ticket, manage))}
        changeFor={(chosen) => ({ status: chosen })}
      >
        <TicketStatusChip status={status} />
      </Choice>
      <Choice
        editor={editor}
        label={s('colPriority')}
        value={priority}
        options={priorities}
        changeFor={(chosen) => ({ priority: chosen })}
      >
        <TicketPriorityChip priority={priority} />
      </Choice>
      <Choice
        editor={editor}
        label={s('colQueue')}
        value={queueId ?? ''}
        options={
          queues.length > 0
            ? including(queues, queueId ? { value: queueId, label: '—' } : noQueue)
            : null
        }
        changeFor={(id) => ({ queueId: id || null })}
      >
        {queueName(queueId) ?? noQueue.label}
      </Choice>
      <Choice
        editor={editor}
        label={s('colAssignee')}
        value={assigneeKey}
        options={including([{ value: '', label: s('ibUnassigned') }, ...agents], {
          value: assigneeKey,
          label: assigneeName,
          disabled: isAiAgent(assignee),
        })}
        changeFor={(id) => ({ assigneeId: id || null })}
      >
        {assigneeName}
      </Choice>
      <Choice
        editor={editor}
        label={s('colSla')}
        value={slaId ?? ''}
        options={policies && including(policies, { value: slaId ?? '', label: '—' })}
        changeFor={(id) => ({ slaId: id || null })}
      >
        <TicketSlaChip ticket={ticket} withDue={false} />
      </Choice>
    </div>
  );
}

/** Null for those who may not choose, and until the policies have loaded. */
function usePolicyChoices(): SelectOption[] | null {
  const { s } = useSupportText();
  const api = useSupportApi();
  const { manage } = useSupportPermissions();
  // Without the manage permission no request is made and the result stays null, which makes Choice
  // show the SLA chip instead of a select.
  const { data } = useSupportResource(async () => (manage ? api.slas.list() : null), [api, manage]);
  return (
    data && [
      { value: '', label: s('sla_none') },
      ...data.map(({ id, name }) => ({ value: id, label: name })),
    ]
  );
}

/**
 * Makes sure that the current value has an option, as a select could not show it otherwise. With
 * options A and B and a current C the list becomes C, A, B; if C is already there, the list is
 * returned as it is. The ticket may well hold a value that is no longer offered, such as a removed
 * queue.
 */
function including(options: SelectOption[], current: SelectOption): SelectOption[] {
  return options.some(({ value }) => value === current.value) ? options : [current, ...options];
}

/**
 * Value ties the three together: the current value, the options and the argument of changeFor must
 * be of the same string type, so a status select can't produce a priority.
 */
interface ChoiceProps<Value extends string> {
  editor: TicketEditor;
  label: string;
  value: Value;
  options: SelectOption<Value>[] | null;
  /**
   * Returns only the field that was chosen, so the other fields of the ticket are not part of the
   * change.
   */
  changeFor(value: Value): TicketChange;
  /** Shown where nothing can be chosen. */
  children: ReactNode;
}

/**
 * Options of null mean that there is nothing to choose from, either for lack of permission or
 * because they have not loaded, and the children are shown as plain text. The remaining props,
 * label and value, go to the select as they are.
 */
function Choice<Value extends string>({
  editor,
  options,
  changeFor,
  children,
  ...select
}: ChoiceProps<Value>) {
  return (
    <Field label={select.label}>
      {editor.isEditable && options ? (
        <Select
          actsAtOnce
          {...select}
          options={options}
          disabled={editor.busy}
          onChange={(value) => editor.change(changeFor(value))}
        />
      ) : (
        <div className="sup-plain-value">{children}</div>
      )}
    </Field>
  );
}

/**
 * Adding and removing are sent as addTags and removeTags with a single tag, not as a whole new
 * list, so the change names only the tag that was touched. A tag that the ticket already has,
 * compared letter for letter, is not sent again.
 */
export function TicketTags({ ticket: { id, tags }, editor }: EditProps) {
  const { s } = useSupportText();
  // The half-typed tag is kept per ticket. It is cleared by the callback handed to `change` rather
  // than right on adding, so the text is not thrown away the moment the request starts.
  const [text, setText] = useKeptText(`ticket/${id}/tag`);
  const { isEditable, busy, change } = editor;
  return (
    <DrawerSection title={s('fieldTags')}>
      <div ref={keepFocusInList} className="sup-line">
        {tags.length === 0 && <span className="app-note">{s('noTags')}</span>}
        {tags.map((tag) => (
          <Chip key={tag} tone="outline">
            {tag}
            {isEditable && (
              <SteadyButton
                className="sup-tag-remove"
                aria-label={s('removeTag', { tag })}
                disabled={busy}
                onClick={() => change({ removeTags: [tag] })}
              >
                <X />
              </SteadyButton>
            )}
          </Chip>
        ))}
        {isEditable && (
          <TagAdder
            label={s('addTag')}
            text={text}
            disabled={busy}
            onChange={setText}
            onAdd={(tag) => tags.includes(tag) || change({ addTags: [tag] }, () => setText(''))}
          />
        )}
      </div>
    </DrawerSection>
  );
}
