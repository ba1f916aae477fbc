/*
 * Holds the conversation dialogs that work on its ticket or start a live session. Creating a task
 * and starting a session have two stages: a form, then a result view that replaces it once local
 * state holds the answer. A merge has no result view and closes when it is done. In all three,
 * onDone tells the host that something changed and onClose ends the dialog, so the two-stage
 * dialogs call only onDone after success and leave closing to the result view.
 */
import { type ReactNode, useState } from 'react';
import type { ConversationDetail, LiveInvite } from '#contracts/support/conversations.ts';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { ReadOnlyInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { formatDateTime } from '#rules/texts/formats.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { type ConversationDialogProps, FormDialog } from '#support/parts/form-dialog.tsx';
import { SupportDialog } from '#support/parts/support-dialog.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';
import { TicketMergeForm, TicketTaskForm } from '#support/tickets/ticket-forms.tsx';

type TicketDialogProps = ConversationDialogProps & { ticket: SupportTicket };

export function ConversationTaskDialog({ ticket, ...dialog }: TicketDialogProps) {
  const { s } = useSupportText();
  // Null while the form is shown; the id of the created task switches the dialog to its result and
  // forms the link to it.
  const [taskId, setTaskId] = useState<string | null>(null);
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
  const texts = {
    title: s('ibCreateTask'),
    name: s('ibTaskName'),
    description: s('ibTaskDescription'),
    due: s('ibTaskDue'),
    confirm: s('ibCreate'),
  };
  // Takes the place of the host's onDone in the form, so that the id is stored before the host is
  // told. onClose isn't called, because the member should still see the result.
  function showResult(id: string): void {
    setTaskId(id);
    dialog.onDone();
  }
  return <TicketTaskForm {...dialog} ticket={ticket} texts={texts} onDone={showResult} />;
}

export function ConversationMergeDialog({ ticket: shown, ...dialog }: TicketDialogProps) {
  const { s } = useSupportText();
  // After a merge whose answer was lost, the conversation already shows the other ticket.
  const [ticket] = useState(shown);
  const texts = {
    title: s('ibMergeTitle'),
    lead: s('ibMergeLead', { n: ticket.number }),
    number: s('ibMergeNumber'),
    find: s('ibFind'),
    reason: s('ibReasonOptional'),
    confirm: s('ibMerge'),
  };
  // Replaces onDone for the form: the host is told first, then the dialog closes, as there is
  // nothing more to show.
  function finish(): void {
    dialog.onDone();
    dialog.onClose();
  }
  return <TicketMergeForm {...dialog} ticket={ticket} texts={texts} onDone={finish} />;
}

export function LiveSessionDialog({
  detail,
  ...dialog
}: ConversationDialogProps & { detail: ConversationDetail }) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const action = useSupportAction();
  const { replyAllowed } = detail.abilities;
  // Only the member's wish. It is combined with replyAllowed below, so the toggle starts on when
  // replies are allowed, and shows off, disabled, and sends invite: false when they are not.
  const [isWanted, setWanted] = useState(true);
  // Two kinds of null: the outer one means no session has started, while an object with a null
  // invite means it has started without an invitation, so there is no link to show.
  const [started, setStarted] = useState<{ invite: LiveInvite | null } | null>(null);
  const invite = isWanted && replyAllowed;

  function start(): void {
    // The answer is stored before the host hears of it, which moves the dialog on to its result
    // view. The promise is deliberately not awaited; progress and errors reach the form through
    // action.
    void action.run(() => api.live(detail.conversation.id, { invite }), {
      onDone(answer) {
        setStarted(answer);
        dialog.onDone();
      },
    });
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
  // Takes the outcome of the copy attempt, so the button says "copied" only when copyToClipboard
  // answers true. It isn't reset by time.
  const [isCopied, setCopied] = useState(false);
  return (
    <>
      <div className="sup-adder">
        <Field label={s('ibInviteLink')}>
          <ReadOnlyInput value={url} />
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

/**
 * The shared second stage: one button closes, the other goes to next.path inside the workspace.
 * onClose is wrapped so that the click event isn't passed to it.
 */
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
