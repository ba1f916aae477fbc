/*
 * Shows what surrounds the text of a mail: its files, its notes and problems, and the bar that
 * sends, attaches and discards. Everything is derived from the session's state on each render, and
 * the buttons call back into the session. Sending has its own states beside those of saving, and
 * where both exist the sending one is shown. Discarding runs in steps: a question if there is work
 * to lose, then the session's answer, then the closing of the window.
 */
import { Paperclip, Send, Trash2, X } from 'lucide-react';
import { useEffect, useEffectEvent, useState } from 'react';
import { MAILBOX_LIMITS } from '#contracts/mailbox/mailbox-limits.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, IconButton, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { hasCode } from '#core/service/api-error.ts';
import { formatSize } from '#mailbox/kit/formats.ts';
import { MailboxErrorLine } from '#mailbox/kit/mailbox-states.tsx';
import {
  errorTextForCode,
  MAILBOX_TEXTS,
  mailboxErrorMessage,
  useMailboxText,
} from '#mailbox/mailbox-texts.ts';
import { spellOutDirections } from '#rules/texts/bidi.ts';
import { isBodyTooLarge } from './draft/compose-fields.ts';
import {
  type ComposeState,
  type DraftSession,
  isLocked,
  isUploading,
} from './draft/draft-session.ts';

/**
 * There is no entry for 'idle', so that state must be ruled out before the lookup.
 */
const SAVE_TEXTS = {
  saving: 'draftSaving',
  saved: 'draftSaved',
  failed: 'draftSaveFailed',
} as const;

interface PartProps {
  session: DraftSession;
  state: ComposeState;
}

export function ComposerNotes({
  session,
  state,
  missing,
  isFound,
}: PartProps & {
  missing: 'sourceNotLoaded' | 'picturesLeftOut' | undefined;
  /** It was begun earlier, and nobody has asked for it by name. */
  isFound: boolean;
}) {
  const { e, language } = useMailboxText();
  const { fields, failure, outbound } = state;
  // It is said as soon as a picture is pasted, and no longer than it stands there.
  const problems = state.problems.filter(({ key }) => key !== 'bodyTooLarge');
  // The size problem is judged from the present text rather than taken from the stored problems.
  // The filter above made a new array, so this push does not reach into the session's state.
  if (isBodyTooLarge(fields)) problems.push({ key: 'bodyTooLarge' });
  // A mail the service failed to send is reported by its error code, with a general one if none is
  // given. It is shown only while the session itself has no failure, which comes first in the
  // error line below.
  const refusal =
    outbound?.state === 'failed'
      ? { message: errorTextForCode(outbound.lastErrorCode ?? 'SEND_FAILED', language) }
      : null;
  // Problems are made unique by their finished text, since two files can fail for the same reason.
  // The text is also the list key, which therefore has to be unique.
  return (
    <div className="mb-composer-notes">
      {fields.attachments.length > 0 && <Attachments {...{ session, state }} />}
      {isFound && <Callout>{e('begunEarlier')}</Callout>}
      {missing && (
        <Callout tone="warning">
          {e(missing, { n: MAILBOX_LIMITS.maxAttachmentsPerMessage })}
        </Callout>
      )}
      {problems.length > 0 && (
        <Callout tone="error">
          <ul>
            {[...new Set(problems.map(({ key, values }) => e(key, values)))].map((text) => (
              <li key={text}>{text}</li>
            ))}
          </ul>
        </Callout>
      )}
      {state.isSendUnknown && !hasCode(failure, 'DRAFT_ALREADY_SENT') && (
        <Callout tone="warning">{e('sendUnknown')}</Callout>
      )}
      {state.replaced && (
        <Callout>
          {e('draftReloaded')}{' '}
          <Button variant="tertiary" size="sm" onClick={() => session.takeBack()}>
            {e('takeBackDraft')}
          </Button>
        </Callout>
      )}
      <MailboxErrorLine error={failure ? mailboxErrorMessage(failure, language) : refusal} />
    </div>
  );
}

function Attachments({ session, state }: PartProps) {
  const { e } = useMailboxText();

  function remove(button: Element, key: string) {
    // The list goes with its last file: writing goes on in the text.
    if (state.fields.attachments.length === 1) {
      // The editor is looked up from the button and focused before the file is removed, because
      // the button disappears with the list and could not lead there afterwards. Scrolling is
      // prevented so that the view does not jump.
      const content = button.closest('.mb-composer-content');
      content?.querySelector<HTMLElement>('[contenteditable]')?.focus({ preventScroll: true });
    }
    session.removeAttachment(key);
  }

  return (
    <ul ref={keepFocusInList} className="mb-composer-files" aria-label={e('attachments')}>
      {state.fields.attachments.map(({ key, filename, sizeBytes, status, ref }) => (
        <li key={key}>
          <Paperclip />
          <bdi>{spellOutDirections(filename || e('noFileName'))}</bdi>
          <small dir="ltr">{formatSize(sizeBytes)}</small>
          {status === 'uploading' && <small>{e('uploading')}</small>}
          {status === 'error' && <small className="mb-problem">{e('uploadFailed')}</small>}
          {ref && 'messageId' in ref && <small>{e('forwarded')}</small>}
          <IconButton
            size="sm"
            label={e('removeAttachment', { name: filename || e('noFileName') })}
            icon={<X />}
            disabled={isLocked(state)}
            onClick={({ currentTarget }) => remove(currentTarget, key)}
          />
        </li>
      ))}
    </ul>
  );
}

export function ComposerFooter({ session, state, onClose }: PartProps & { onClose(): void }) {
  const { e } = useMailboxText();
  const picker = useFilePicker({
    multiple: true,
    // The promise is not awaited; progress and failure of each file show through its status in the
    // list.
    onFiles: (files) => void session.addAttachments(files),
  });
  const discard = useDiscard(session, onClose);
  const { ask, dialog } = useConfirm();
  const { isSending, outbound, saveStatus } = state;
  // The state of the outgoing mail wins. Without one, a send whose result is unknown counts as
  // 'unknown'; otherwise this is false or undefined and the saving status is shown.
  const sendState = outbound?.state ?? (state.isSendUnknown && 'unknown');
  // Without a sender, or while the mail is locked, neither sending nor attaching is possible. A
  // running upload holds back sending alone, so more files can be added meanwhile. Discarding
  // needs no sender and depends on the lock only.
  const isBlocked = !state.fields.fromId || isLocked(state);
  // A state without a text of its own falls back to the one for sending. Without a send state this
  // key is meaningless, and the status line does not use it.
  const sendKey = `os_${sendState}`;
  return (
    <div className="mb-composer-foot">
      <PrimaryButton
        icon={<Send />}
        aria-busy={isSending}
        disabled={isBlocked || isUploading(state)}
        onClick={() => void session.sendMessage()}
      >
        {e(isSending ? 'sending' : 'send')}
      </PrimaryButton>
      {picker.input}
      <IconButton
        label={e('attach')}
        icon={<Paperclip />}
        disabled={isBlocked}
        onClick={picker.open}
      />
      <span
        role="status"
        className={!sendState && saveStatus === 'failed' ? 'mb-problem' : undefined}
      >
        {sendState
          ? e(MAILBOX_TEXTS.has(sendKey) ? sendKey : 'os_sending')
          : saveStatus !== 'idle' && e(SAVE_TEXTS[saveStatus])}
      </span>
      <IconButton
        label={e('discard')}
        icon={<Trash2 />}
        disabled={isLocked(state)}
        onClick={() => {
          const question = { title: e('discardQuestion'), lead: e('discardLead') };
          // The question is asked only when the session holds work; an empty mail goes at once.
          if (session.holdsWork())
            ask({ ...question, confirm: e('discard'), danger: true }, discard);
          else discard();
        }}
      />
      {dialog}
    </div>
  );
}

/** Closes through an effect, so that a late answer closes no other composer. */
function useDiscard(session: DraftSession, onClose: () => void) {
  // Takes the result of the discard: false leaves the window open, true triggers the effect. If
  // the composer is gone by the time the answer arrives, the state change has no effect and
  // onClose is not called.
  const [isDiscarded, setDiscarded] = useState(false);
  // Calls the newest onClose without making it a dependency, so a new function from the parent
  // does not run the effect again.
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (isDiscarded) close();
  }, [isDiscarded]);
  return () => void session.discard().then(setDiscarded);
}
