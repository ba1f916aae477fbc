/*
 * Shows one dialog with two forms, assigning a conversation to somebody or transferring it to
 * another queue or inbox. Each form hook returns its fields together with its confirm button, and
 * the dialog displays the pair of the current mode. Both share one action, so busy state and
 * errors are common to them. The transfer note lives outside the forms, as it is kept per
 * conversation and also decides whether the dialog counts as begun.
 */
import { useState } from 'react';
import type { ConversationDetail, SupportConversation } from '#contracts/support/conversations.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { agentKey } from '#rules/support/agent-rules.ts';
import { invalidateSupportLookup, useSupportLookup } from '#support/live/support-lookups.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import {
  type ConversationDialogProps,
  FormDialog,
  ReasonField,
  useDialogAction,
} from '#support/parts/form-dialog.tsx';
import { SupportError } from '#support/parts/support-states.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';
import { assigneeOptions, canTransfer } from './assignee-and-snooze-rules.ts';
import { AssigneePicker } from './assignee-picker.tsx';

type Mode = 'assign' | 'transfer';

interface AssignDialogProps extends ConversationDialogProps {
  detail: ConversationDetail;
  initial?: Mode;
}

export function AssignDialog({ detail, initial = 'assign', ...shown }: AssignDialogProps) {
  const { s } = useSupportText();
  const [note, setNote] = useKeptText(`transfer/${detail.conversation.id}`);
  const dialog = {
    ...shown,
    // Closing discards the kept note. The wrapped dialog goes to `useDialogAction` too, so that
    // both work with this `onClose`.
    onClose() {
      setNote(undefined);
      shown.onClose();
    },
  };
  const me = useWorkspace().me.user.id;
  const action = useDialogAction(dialog);
  const offered = { assign: detail.abilities.assign, transfer: canTransfer(detail, me) };
  // Takes the wanted mode if it is offered, else `assign`, else `transfer`: with `transfer` wanted
  // but only `assign` offered, it opens on `assign`. Evaluated on mount only, so later changes of
  // the abilities do not switch the form.
  const [mode, setMode] = useState(
    () => [initial, 'assign' as const].find((one) => offered[one]) ?? 'transfer',
  );
  // Both hooks run on every render, as React needs the same hooks in the same order. What was
  // entered in one form therefore survives a look at the other, and the last argument keeps the
  // hidden one from asking for its lists.
  const forms = {
    assign: useAssignForm(detail.conversation, action, mode === 'assign'),
    transfer: useTransferForm(detail.conversation, action, mode === 'transfer', { note, setNote }),
  };
  const items = (['assign', 'transfer'] as const).map((value) => ({
    value,
    label: forms[value].confirm.label,
  }));
  return (
    <FormDialog
      {...dialog}
      isBegun={note !== ''}
      title={s('ibAssignTitle')}
      confirm={forms[mode].confirm}
      action={action}
    >
      {offered.assign && offered.transfer && (
        <SegmentedControl
          label={s('ibAssignTransfer')}
          value={mode}
          items={items}
          onChange={setMode}
        />
      )}
      {forms[mode].fields}
    </FormDialog>
  );
}

function useAssignForm(
  { id, queue, assignee }: SupportConversation,
  action: ActionRunner,
  isShown: boolean,
) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const { organizationId } = useWorkspace();
  // Resolves to null while hidden; `isShown` is a dependency so that the agents are fetched once
  // the form appears.
  const agents = useSupportResource(async () => (isShown ? api.agents() : null), [api, isShown]);
  const currentKey = assignee ? agentKey(assignee) : '';
  // Until somebody is chosen, it follows what a colleague does.
  const [key = currentKey, setKey] = useState<string>();
  const [reason, setReason] = useState('');
  const options = assigneeOptions(agents.data ?? [], queue?.id ?? null, assignee);
  // Undefined for nobody, and also when the chosen agent is no longer among the options.
  const chosen = options.find((option) => option.key === key);

  async function assign(): Promise<void> {
    try {
      await api.assign(id, chosen?.assigneeId ?? null, reason.trim() || undefined, chosen?.kind);
    } catch (failure) {
      // The refusal may come from an outdated list, so it is fetched again. The error is thrown
      // on, for the action to report.
      agents.reload();
      throw failure;
    } finally {
      // On failure as well, since the shared agents lookup may be just as outdated.
      invalidateSupportLookup(organizationId, 'agents');
    }
  }

  // Needs a change, and either nobody or an option that is not blocked. If the chosen agent has
  // vanished from the list, `chosen?.blocked` is undefined, not null, and the button stays off.
  const enabled = key !== currentKey && (key === '' || chosen?.blocked === null);
  return {
    confirm: { label: s('ibAssign'), enabled, act: () => action.run(assign) },
    fields: (
      <>
        {agents.state === 'loading' && <p className="app-note">{s('ibLoading')}</p>}
        {agents.state === 'ready' && (
          <AssigneePicker options={options} value={key} onChange={setKey} />
        )}
        <SupportError error={agents.error} />
        <ReasonField value={reason} onChange={setReason} />
      </>
    ),
  };
}

function useTransferForm(
  { id, queue, inbox, assignee }: SupportConversation,
  action: ActionRunner,
  isShown: boolean,
  { note, setNote }: { note: string; setNote(text: string): void },
) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const me = useWorkspace().me.user.id;
  const queues = useSupportLookup('queues', isShown);
  const inboxes = useSupportLookup('inboxes', isShown);
  const [queueId, setQueueId] = useState('');
  const [inboxId, setInboxId] = useState('');

  // Empty selections are sent as undefined, which stands for "keep the current one" in the two
  // selects.
  const move = {
    queueId: queueId || undefined,
    inboxId: inboxId || undefined,
    note: note.trim() || undefined,
  };
  // One real move is enough, and a note alone is not. In queue A, choosing A and no inbox leaves
  // the button off; choosing B turns it on.
  const enabled =
    (queueId !== '' && queueId !== queue?.id) || (inboxId !== '' && inboxId !== inbox?.id);
  // Null records, as before the lookup has answered, give a select with just its placeholder.
  const choices = (records: readonly { id: string; name: string }[] | null) => ({
    placeholder: s('ibKeepCurrent'),
    options: (records ?? []).map((record) => ({ value: record.id, label: record.name })),
  });
  return {
    confirm: {
      label: s('ibTransfer'),
      enabled,
      act: () =>
        action.run(async () => {
          await api.transfer(id, move);
          // Here, because the page may have been left.
          setNote('');
        }),
    },
    fields: (
      <>
        <Field label={s('ibQueue')}>
          <Select value={queueId} onChange={setQueueId} {...choices(queues.data)} />
        </Field>
        <Field label={s('ibInbox')}>
          <Select value={inboxId} onChange={setInboxId} {...choices(inboxes.data)} />
        </Field>
        <SupportError error={queues.error ?? inboxes.error} />
        <Field label={s('ibTransferNote')}>
          <TextArea value={note} onChange={setNote} maxLength={2000} />
        </Field>
        {assignee?.userId === me && <p className="app-note">{s('ibTransferUnassigns')}</p>}
      </>
    ),
  };
}
