/*
 * Lays out the place where a message is written: bars for reply, files, alerts, formatting and
 * priority above a row with menu, field and buttons. The message itself lives in useComposer,
 * whose result is handed to the bars and the row; only passing view state, such as an open dialog
 * or the recorder, is kept here. Text, files, polls and recordings all leave through that one
 * object. Much of the remaining code looks after the focus, which should return to the field
 * whenever a button, bar, picker or recorder goes away.
 */
import { Mic, Paperclip, SendHorizontal, Smile } from 'lucide-react';
import {
  type MouseEvent,
  type ReactNode,
  type RefObject,
  useEffect,
  useRef,
  useState,
} from 'react';
import { flushSync } from 'react-dom';
import { ChatPop } from '#communications/messenger/chat-pop.tsx';
import { EmojiPicker } from '#communications/messenger/emoji/emoji-picker.tsx';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { replaceSelection } from '#communications/messenger/rich-text/markers.ts';
import { VoiceRecorder } from '#communications/messenger/voice/voice-recorder.tsx';
import { isFocusLost } from '#core/browser/use-heading-focus.ts';
import { useFileDrop } from '#core/kit/files/use-file-drop.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import {
  AlertBar,
  AlsoSend,
  FormatBar,
  PendingFiles,
  PriorityBar,
  ReplyBar,
} from './composer-bars.tsx';
import { ComposerInput } from './composer-input.tsx';
import { ComposerMenu } from './composer-menu.tsx';
import { NewPollDialog } from './new-poll-dialog.tsx';
import { SendLaterDialog } from './send-later-dialog.tsx';
import {
  type Composer,
  type Draft,
  type MessageComposerProps,
  useComposer,
} from './use-composer.ts';
import './message-composer.css';

/** The press that closed the picker from outside ends as a click on its button. */
const EMOJI_REOPEN_AFTER_MS = 300;

/**
 * Joins the composer's state to its parts. The recorder replaces the whole input row, so
 * field.current is null while a recording is made; code that wants the field must allow for that.
 */
export function MessageComposer(props: MessageComposerProps) {
  const { conversation, replyTo, thread } = props;
  const composer = useComposer(props);
  const { field } = composer.draft;
  // Dropping is off in a thread because replies there carry no files.
  const { isOver, dropTarget } = useFileDrop(composer.upload, { enabled: !thread });
  const [isFormatting, setFormatting] = useState(false);
  const [isRecording, setRecording] = useState(false);
  // One value for both dialogs, so they can't be open together.
  const [dialog, setDialog] = useState<'poll' | 'time' | null>(null);
  const closeDialog = () => setDialog(null);

  // Runs on mount and again when another conversation opens in the same composer. A thread's
  // composer is left out, so that opening a thread doesn't pull the focus away. preventScroll
  // keeps the page where it is.
  useEffect(() => {
    if (!thread) field.current?.focus({ preventScroll: true });
  }, [field, thread, conversation.id]);

  // Choosing a message to reply to moves the focus here, in a thread as well; clearing the reply
  // does nothing.
  useEffect(() => {
    if (replyTo) field.current?.focus({ preventScroll: true });
  }, [field, replyTo]);

  // Without flushSync the input row would not be mounted yet and there would be no field to focus.
  function closeRecorder() {
    flushSync(() => setRecording(false));
    field.current?.focus();
  }

  /** A button that was pressed by key may go with its bar: the cancelled reply, the last file. */
  function goOnWriting({ detail: clicks }: MouseEvent) {
    // A click made by key has a detail of 0, one by pointer counts from 1. Pointer users are left
    // alone.
    if (clicks > 0) return;
    // Waits a frame, until React has removed the bar; before that the pressed button still holds
    // the focus and nothing seems lost.
    requestAnimationFrame(() => {
      if (isFocusLost()) field.current?.focus({ preventScroll: true });
    });
  }

  return (
    // biome-ignore lint/a11y: it only looks after the focus of the buttons in it
    <div
      className="app-chat-composer-wrap"
      data-dragging={isOver || undefined}
      onClick={goOnWriting}
      {...dropTarget}
    >
      <ReplyBar composer={composer} />
      <PendingFiles composer={composer} />
      <AlertBar composer={composer} />
      {isFormatting && <FormatBar composer={composer} />}
      <PriorityBar composer={composer} />
      {isRecording ? (
        <Recorder composer={composer} onClose={closeRecorder} />
      ) : (
        <InputRow composer={composer} onRecord={() => setRecording(true)}>
          <ComposerMenu
            composer={composer}
            isFormatting={isFormatting}
            onFormatting={setFormatting}
            onDialog={setDialog}
          />
        </InputRow>
      )}
      {thread && conversation.kind !== 'direct' && <AlsoSend composer={composer} />}
      {dialog === 'poll' && (
        <NewPollDialog
          onClose={closeDialog}
          onCreate={(poll) => {
            // Closes without waiting for the engine's answer.
            closeDialog();
            void composer.sendPoll(poll);
          }}
        />
      )}
      {dialog === 'time' && (
        <SendLaterDialog
          onClose={closeDialog}
          onPick={(instant) => {
            if (composer.canSchedule) closeDialog();
            void composer.schedule(instant);
          }}
        />
      )}
    </div>
  );
}

interface InputRowProps {
  composer: Composer;
  onRecord(): void;
  /** The menu. */
  children: ReactNode;
}

/**
 * The last button depends on the draft: send when something can go out, otherwise the microphone.
 * An empty draft or a running upload outside a thread therefore shows the microphone. A thread
 * offers no recording, so its send button stays and is disabled instead.
 */
function InputRow({ composer, onRecord, children }: InputRowProps) {
  const t = useMessengerText();
  const { thread, canSend, draft } = composer;
  const form = useRef<HTMLFormElement>(null);
  const picker = useFilePicker({ onFiles: composer.upload, multiple: true });
  return (
    <form
      ref={form}
      className="app-chat-composer"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault();
        // After a click on the send button the next message can be typed at once.
        draft.field.current?.focus();
        // Does nothing while canSend is false, so a submit during an upload keeps the text.
        void composer.send();
      }}
    >
      {children}
      {!thread && <IconButton label={t('attach')} icon={<Paperclip />} onClick={picker.open} />}
      {!thread && picker.input}
      <ComposerInput composer={composer} />
      <EmojiButton draft={draft} form={form} />
      {canSend || thread ? (
        <IconButton
          type="submit"
          className="app-chat-send"
          label={t('send')}
          icon={<SendHorizontal />}
          disabled={!canSend}
        />
      ) : (
        <IconButton
          className="app-chat-send"
          label={t('record')}
          icon={<Mic />}
          onClick={onRecord}
        />
      )}
    </form>
  );
}

/**
 * Opens the picker by time rather than by toggling. If a press on the button closes the picker at
 * 1000 ms and its click follows at 1120, only 120 ms have passed and it stays closed; a click at
 * 1400 opens it. Picking an emoji runs through draft.edit, which replaces the selection, or
 * inserts at the caret if nothing is selected.
 */
function EmojiButton({ draft, form }: { draft: Draft; form: RefObject<HTMLElement | null> }) {
  const t = useMessengerText();
  const language = useLanguage();
  const button = useRef<HTMLButtonElement>(null);
  // A ref, since a change needs no render. It starts at 0, so the first click always opens.
  const closedAt = useRef(0);
  const [isOpen, setOpen] = useState(false);

  function close() {
    closedAt.current = Date.now();
    setOpen(false);
    draft.field.current?.focus();
  }

  return (
    <>
      <IconButton
        ref={button}
        label={t('emoji')}
        icon={<Smile />}
        aria-expanded={isOpen}
        onClick={() => setOpen(Date.now() - closedAt.current > EMOJI_REOPEN_AFTER_MS)}
      />
      {isOpen && (
        <ChatPop anchor={button} within={form} data-place="composer">
          <EmojiPicker
            language={language}
            onPick={(emoji) => draft.edit((...selection) => replaceSelection(...selection, emoji))}
            onClose={close}
          />
        </ChatPop>
      )}
    </>
  );
}

/**
 * Passes the texts in, so the recorder needs no knowledge of the messenger's wording. Cancelling
 * and sending both end in onClose, which brings the field back.
 */
function Recorder({ composer, onClose }: { composer: Composer; onClose(): void }) {
  const t = useMessengerText();
  return (
    <VoiceRecorder
      texts={{
        record: t('record'),
        stop: t('stop'),
        send: t('attachVoice'),
        cancel: t('cancel'),
        recording: t('recording'),
        preview: t('preview'),
        denied: t('micDenied'),
      }}
      onCancel={onClose}
      onSend={(clip, meta) => {
        // The input row returns first; the upload then runs on behind it, and a failure shows in
        // the alert bar.
        onClose();
        composer.uploadVoice(clip, meta);
      }}
    />
  );
}

/** Below the messages: the composer or, without the right to write, a sentence. */
export function WritingPlace(props: MessageComposerProps) {
  // Called before the branch, because isReadOnly may change between renders and hooks must run in
  // the same order each time.
  const t = useMessengerText();
  if (!props.engine.isReadOnly) return <MessageComposer {...props} />;
  return <p className="app-chat-read-only">{t('readOnly')}</p>;
}
