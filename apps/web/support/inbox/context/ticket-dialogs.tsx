import { type ReactNode, useState } from 'react';
import type { ConversationDetail, LiveInvite } from '#contracts/support/conversations.ts';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useConversationAction } from '#support/live/support-actions.ts';
import { formatDateTime } from '#support/model/support-formats.ts';
import {
  type ConversationDialogProps,
  FormDialog,
  ReasonField,
  useDialogAction,
} from '#support/parts/form-dialog.tsx';
import { SupportDialog } from '#support/parts/support-dialog.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';

const TASK_NAME_LENGTH = 180;

type TicketDialogProps = ConversationDialogProps & { ticket: SupportTicket };

export function ConversationTaskDialog({ ticket, ...dialog }: TicketDialogProps) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const action = useConversationAction();
  const keys = useRetryKeys();
  const [name, setName] = useState(
    `#${ticket.number} ${ticket.subject}`.slice(0, TASK_NAME_LENGTH),
  );
  const [description, setDescription] = useState('');
  const [dueOn, setDueOn] = useState('');
  const [taskId, setTaskId] = useState<string | null>(null);

  function create(): void {
    const task = { name: name.trim(), description, dueOn: dueOn || undefined };
    void action.run(
      () => api.createTask(ticket.id, task, { key: keys.keyFor(task) }),
      (answer) => {
        setTaskId(answer.taskId);
        dialog.onDone();
      },
    );
  }

  if (taskId) {
    return (
      <ResultDialog
        {...dialog}
        title={s('ibCreateTask')}
        next={{ label: s('ibOpenTask'), path: `work/tasks/${taskId}` }}
      >
        <p role="status">{s('ibTaskCreated')}</p>
      </ResultDialog>
    );
  }
  return (
    <FormDialog
      {...dialog}
      title={s('ibCreateTask')}
      action={action}
      confirm={{ label: s('ibCreate'), enabled: name.trim() !== '', act: create }}
    >
      <Field label={s('ibTaskName')}>
        <TextInput data-autofocus value={name} onChange={setName} maxLength={TASK_NAME_LENGTH} />
      </Field>
      <Field label={s('ibTaskDescription')}>
        <TextArea rows={4} value={description} onChange={setDescription} maxLength={5000} />
      </Field>
      <Field label={s('ibTaskDue')}>
        <DateSelect label={s('ibTaskDue')} value={dueOn} onChange={setDueOn} />
      </Field>
    </FormDialog>
  );
}

export function ConversationMergeDialog({ ticket: shown, ...dialog }: TicketDialogProps) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const action = useDialogAction(dialog);
  // After a merge whose answer was lost, the conversation already shows the other ticket.
  const [ticket] = useState(shown);
  const [typed, setTyped] = useState('');
  const [lookedUp, setLookedUp] = useState<SupportTicket | null>(null);
  const [reason, setReason] = useState('');
  const number = Number(/^#?(\d+)$/.exec(typed.trim())?.[1]);
  const canFind = number > 0 && number !== ticket.number && !action.busy;
  const found = lookedUp?.number === number ? lookedUp : null;

  function find(): void {
    if (canFind) void action.run(() => api.ticketByNumber(number), setLookedUp);
  }

  const merge = () =>
    found && action.finish(() => api.mergeTicket(ticket.id, found.id, reason.trim() || undefined));
  return (
    <FormDialog
      {...dialog}
      title={s('ibMergeTitle')}
      lead={s('ibMergeLead', { n: ticket.number })}
      action={action}
      confirm={{ label: s('ibMerge'), enabled: found !== null, danger: true, act: merge }}
    >
      <div className="sup-adder">
        <Field label={s('ibMergeNumber')}>
          <TextInput
            data-autofocus
            dir="ltr"
            inputMode="numeric"
            value={typed}
            onChange={setTyped}
            onKeyDown={(event) => {
              if (event.key !== 'Enter') return;
              event.preventDefault();
              find();
            }}
          />
        </Field>
        <SecondaryButton disabled={!canFind} onClick={find}>
          {s('ibFind')}
        </SecondaryButton>
      </div>
      {found && (
        <>
          <p role="status">
            <span dir="ltr">#{found.number}</span> <bdi>{found.subject}</bdi> ·{' '}
            {s(`st_${found.status}`)}
          </p>
          <ReasonField value={reason} onChange={setReason} />
        </>
      )}
    </FormDialog>
  );
}

export function LiveSessionDialog({
  detail,
  ...dialog
}: ConversationDialogProps & { detail: ConversationDetail }) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const action = useConversationAction();
  const keys = useRetryKeys();
  const { replyAllowed } = detail.abilities;
  const [isWanted, setWanted] = useState(true);
  const [started, setStarted] = useState<{ invite: LiveInvite | null } | null>(null);
  const invite = isWanted && replyAllowed;

  function start(): void {
    void action.run(
      () => api.live(detail.conversation.id, { invite }, { key: keys.keyFor(invite) }),
      (answer) => {
        setStarted(answer);
        dialog.onDone();
      },
    );
  }

  if (started) {
    return (
      <ResultDialog
        {...dialog}
        title={s('ibLiveTitle')}
        next={{ label: s('ibOpenMeetings'), path: 'meetings' }}
      >
        <p role="status">{s(started.invite ? 'ibLiveStartedInvited' : 'ibLiveStarted')}</p>
        {started.invite && <InviteLink {...started.invite} />}
      </ResultDialog>
    );
  }
  return (
    <FormDialog
      {...dialog}
      title={s('ibLiveTitle')}
      lead={s('ibLiveLead')}
      action={action}
      confirm={{ label: s(action.busy ? 'ibStarting' : 'ibLiveStart'), enabled: true, act: start }}
    >
      <Toggle
        label={s('ibLiveInvite')}
        hint={s(replyAllowed ? 'ibLiveInviteHint' : 'ibLiveInviteBlocked')}
        checked={invite}
        disabled={!replyAllowed}
        onChange={setWanted}
      />
    </FormDialog>
  );
}

function InviteLink({ url, expiresAt }: LiveInvite) {
  const { s, language } = useSupportText();
  const [isCopied, setCopied] = useState(false);
  return (
    <>
      <div className="sup-adder">
        <Field label={s('ibInviteLink')}>
          <input
            className="app-input"
            dir="ltr"
            readOnly
            value={url}
            onFocus={(event) => event.target.select()}
          />
        </Field>
        <SecondaryButton onClick={async () => setCopied(await copyToClipboard(url))}>
          {s(isCopied ? 'ibCopied' : 'ibCopy')}
        </SecondaryButton>
      </div>
      <p className="app-note">
        {s('ibInviteExpires', { at: formatDateTime(expiresAt, language) })}
      </p>
    </>
  );
}

interface ResultDialogProps extends ConversationDialogProps {
  title: string;
  next: { label: string; path: string };
  children: ReactNode;
}

function ResultDialog({ compact, title, next, onClose, children }: ResultDialogProps) {
  const { s } = useSupportText();
  const { go } = useWorkspace();
  const footer = (
    <>
      <SecondaryButton onClick={() => onClose()}>{s('ibClose')}</SecondaryButton>
      <PrimaryButton onClick={() => go(next.path)}>{next.label}</PrimaryButton>
    </>
  );
  return (
    <SupportDialog {...{ compact, title, onClose, footer }}>
      <div className="app-form">{children}</div>
    </SupportDialog>
  );
}
