import { X } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import type { TicketChange } from '#contracts/support/ticket-calls.ts';
import { type SupportTicket, TICKET_LENGTHS } from '#contracts/support/tickets.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptFocus } from '#core/kit/forms/use-kept-focus.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, PrimaryButton, SteadyButton } from '#core/kit/overlay/buttons.tsx';
import type { SelectOption } from '#core/kit/overlay/select-options.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { agentKey, aiDisplayName, isAiAgent } from '#rules/support/desk-rules.ts';
import { allowedTicketStatuses } from '#rules/support/ticket-status-rules.ts';
import { useSupportLookupContext, useSupportPermissions } from '#support/frame/support-context.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { TicketPriorityChip, TicketSlaChip, TicketStatusChip } from '#support/parts/badges.tsx';
import { DrawerSection } from '#support/parts/drawer-section.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';
import { InlineForm, TagAdder, useTicketChoices } from '#support/tickets/ticket-controls.tsx';
import type { TicketEditor } from './use-ticket.ts';

interface EditProps {
  ticket: SupportTicket;
  editor: TicketEditor;
}

interface SubjectDraft {
  text: string;
  /** The subject and version that the typing began on. */
  over: string;
  version: number;
}

export function SubjectTitle({ ticket, editor }: EditProps) {
  const { t } = useText();
  const { s } = useSupportText();
  const [draft, setDraft] = useKeptState<SubjectDraft>(`ticket/${ticket.id}/subject`);
  const stop = () => setDraft(undefined);
  const shown = <bdi>{ticket.subject || s('noSubject')}</bdi>;
  if (!editor.isEditable) return shown;
  if (!draft)
    return (
      <button
        type="button"
        className="sup-subject-button"
        title={s('editSubject')}
        onClick={() =>
          setDraft({ text: ticket.subject, over: ticket.subject, version: ticket.version })
        }
      >
        {shown}
      </button>
    );

  const subject = draft.text.trim();
  const save = () => {
    if (!subject || subject === ticket.subject) return stop();
    // A colleague's newer subject is not replaced unseen: the first save is refused.
    const madeTo = draft.over === ticket.subject ? undefined : draft.version;
    editor.change({ subject }, stop, madeTo);
    setDraft({ ...draft, over: ticket.subject });
  };
  return (
    <InlineForm onSubmit={save}>
      <TextInput
        autoFocus
        aria-label={s('fieldSubject')}
        maxLength={TICKET_LENGTHS.subject}
        value={draft.text}
        onChange={(text) => setDraft({ ...draft, text })}
        onKeyDown={(event) => {
          if (event.nativeEvent.isComposing) return;
          // With its button disabled, a blank form would not hear Enter.
          if (event.key !== 'Escape' && (event.key !== 'Enter' || subject)) return;
          event.preventDefault();
          stop();
        }}
      />
      <PrimaryButton type="submit" size="sm" disabled={editor.busy || !subject}>
        {t('save')}
      </PrimaryButton>
      <Button size="sm" onClick={stop}>
        {t('cancel')}
      </Button>
    </InlineForm>
  );
}

export function TicketFields({ ticket, editor }: EditProps) {
  const { s } = useSupportText();
  const { manage } = useSupportPermissions();
  const { queueName } = useSupportLookupContext();
  const { labelled, priorities, queues, agents } = useTicketChoices();
  const policies = usePolicyChoices();
  const keptFocus = useKeptFocus(editor.busy);
  const { status, priority, queueId, slaId, assignee } = ticket;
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
  const { data } = useSupportResource(async () => (manage ? api.slas.list() : null), [api, manage]);
  return (
    data && [
      { value: '', label: s('sla_none') },
      ...data.map(({ id, name }) => ({ value: id, label: name })),
    ]
  );
}

function including(options: SelectOption[], current: SelectOption): SelectOption[] {
  return options.some(({ value }) => value === current.value) ? options : [current, ...options];
}

interface ChoiceProps<Value extends string> {
  editor: TicketEditor;
  label: string;
  value: Value;
  options: SelectOption<Value>[] | null;
  changeFor(value: Value): TicketChange;
  /** Shown where nothing can be chosen. */
  children: ReactNode;
}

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

export function TicketTags({ ticket: { tags }, editor }: EditProps) {
  const { s } = useSupportText();
  const [text, setText] = useState('');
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
