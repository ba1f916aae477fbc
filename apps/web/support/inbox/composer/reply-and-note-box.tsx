/*
 * Draws the editing surface for a reply or a note. Text, rich content and files belong to the
 * composer that is passed in; the state kept here is which helper panel is open. The sending key,
 * the button and its menu share one local send, which hands over to the composer, closes the panel
 * and focuses the text again. Pasted and picked files both go to the composer's files, whose
 * staged ones are listed below the text.
 */
import { AtSign, FileText, ListPlus, MessageSquareText, Paperclip, X } from 'lucide-react';
import { type ClipboardEvent, type KeyboardEvent, useId, useRef, useState } from 'react';
import type { ConversationDetail } from '#contracts/support/conversations.ts';
import { MAX_MESSAGE_LENGTH } from '#contracts/support/support-limits.ts';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { copiedFiles } from '#core/browser/clipboard.ts';
import { isSendingKey } from '#core/browser/is-sending-key.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { SplitButton } from '#support/inbox/split-button.tsx';
import { formatSupportFileSize } from '#support/model/support-formats.ts';
import { useSupportText } from '#support/support-texts.ts';
import { CannedPicker, MentionPicker } from './composer-pickers.tsx';
import { RichContentPanel } from './rich-content-panel.tsx';
import { RichContentSummary } from './rich-content-summary.tsx';
import type { Composer } from './use-composer.ts';

/**
 * A single state holds the open one, so opening a panel closes the one before it.
 */
type Panel = 'canned' | 'mention' | 'rich';

interface EditorProps {
  composer: Composer;
  detail: ConversationDetail;
  /**
   * Lowers the text box from three rows to two and leaves out the hint on sending.
   */
  compact?: boolean;
}

export function ComposerEditor({ composer, detail, compact }: EditorProps) {
  const { s } = useSupportText();
  const { mode, text, content } = composer;
  const { channelType } = detail.conversation;
  const isReply = mode === 'reply';
  // Links the text box to the hidden hint about the channel, which is only referred to while
  // replying.
  const hintId = useId();
  const box = useRef<HTMLTextAreaElement>(null);
  // ReplyComposer keys the editor by mode, so a change of mode mounts it anew with no panel open.
  // A mention list can therefore not stay open over a reply.
  const [panel, setPanel] = useState<Panel | null>(null);
  const label = s(isReply ? 'ibReplyPlaceholder' : 'ibNotePlaceholder');

  // The pickers call this after a pick as well, so the agent can go on typing behind the inserted
  // text without a click.
  function closePanel(): void {
    setPanel(null);
    box.current?.focus();
  }

  // At once, not after the answer: by then the agent may be somewhere else.
  const send: Composer['send'] = (statusAfter) => {
    composer.send(statusAfter);
    closePanel();
  };

  // Without files, or where attaching is not offered, the browser's own paste goes on and text
  // lands in the box as usual.
  function onPaste(event: ClipboardEvent): void {
    const { isOffered, add } = composer.files;
    const files = copiedFiles(event.clipboardData);
    if (files.length === 0 || !isOffered) return;
    // Once files are taken, text that came with them on the clipboard is not pasted too.
    event.preventDefault();
    add(files);
  }

  // Other keys keep their effect. The sending key loses its own, or it could also leave a line
  // break in the text. It sends without a status, like the main button.
  function onKeyDown(event: KeyboardEvent): void {
    if (!isSendingKey(event)) return;
    event.preventDefault();
    send();
  }

  // Each button toggles its own panel: with the canned replies open, their button sets null, while
  // the one for rich content switches straight to that panel.
  const tool = (own: Panel) => ({
    size: 'sm' as const,
    'aria-expanded': panel === own,
    onClick: () => setPanel(panel === own ? null : own),
  });

  // Rich content belongs to replies alone. In a note its summary is left out, even if content is
  // still there, and the button for mentions takes the place of the one that adds it.
  return (
    <>
      <span id={hintId} hidden>
        {s('ibReplyHint', { channel: s(`ch_${channelType}`) })}
      </span>
      {composer.isKept && (
        <p className="app-note">{s(isReply ? 'ibOwnDraftReply' : 'ibOwnDraftNote')}</p>
      )}
      {isReply && content && (
        <RichContentSummary
          content={content}
          channelType={channelType}
          needsText={!text.trim()}
          onChange={composer.setContent}
        />
      )}
      {panel === 'canned' && <CannedPicker onPick={composer.insertCanned} onClose={closePanel} />}
      {panel === 'mention' && <MentionPicker onPick={composer.mention} onClose={closePanel} />}
      {panel === 'rich' && (
        <RichContentPanel content={content} onChange={composer.setContent} onClose={closePanel} />
      )}
      <TextArea
        ref={box}
        rows={compact ? 2 : 3}
        maxLength={MAX_MESSAGE_LENGTH}
        aria-label={label}
        aria-describedby={isReply ? hintId : undefined}
        placeholder={label}
        value={text}
        onChange={composer.edit}
        onKeyDown={onKeyDown}
        onPaste={onPaste}
        onBlur={composer.stopTyping}
      />
      <StagedFiles files={composer.files} />
      <div className="sup-line sup-tools">
        <AttachButton files={composer.files} />
        <IconButton label={s('ibCanned')} icon={<MessageSquareText />} {...tool('canned')} />
        {isReply ? (
          <IconButton label={s('ibRichAdd')} icon={<ListPlus />} {...tool('rich')} />
        ) : (
          <IconButton label={s('ibMention')} icon={<AtSign />} {...tool('mention')} />
        )}
        {composer.files.isUploading && <small className="app-note">{s('ibUploading')}</small>}
        {!compact && <small className="app-note sup-send-hint">{s('ibSendHint')}</small>}
        <SendButton composer={composer} ticket={detail.ticket} onSend={send} />
      </div>
    </>
  );
}

function SendButton({
  composer,
  ticket,
  onSend,
}: {
  composer: Composer;
  ticket: SupportTicket | null;
  onSend: Composer['send'];
}) {
  const { s } = useSupportText();
  const isReply = composer.mode === 'reply';
  const disabled = !composer.canSend;
  // These send and pass on a status for the ticket. They share the disabled state of the main
  // button and are offered only for a reply whose ticket exists and is not finished; otherwise the
  // menu gets no items.
  const ways = [
    { key: 'resolved', label: s('ixSendResolve'), disabled, onSelect: () => onSend('resolved') },
    { key: 'waiting', label: s('ixSendWaiting'), disabled, onSelect: () => onSend('waiting') },
  ];
  const label = isReply ? 'ibSend' : 'ibAddNote';
  // The text only decides how prominent the button looks. Whether it can be pressed is up to
  // canSend.
  return (
    <SplitButton
      variant={composer.text.trim() ? 'primary' : 'secondary'}
      disabled={disabled}
      onClick={() => onSend()}
      items={isReply && ticket && !isFinished(ticket) ? ways : []}
      menuLabel={s('ixSendOptions')}
    >
      {s(composer.isSending ? 'ibSending' : label)}
    </SplitButton>
  );
}

/**
 * Disappears where attaching is not offered, but stays in place, disabled, during an upload or
 * when no more files fit.
 */
function AttachButton({ files }: Pick<Composer, 'files'>) {
  const { s } = useSupportText();
  // The hook must run before the early return, since React needs the same hooks in each render.
  const picker = useFilePicker({ multiple: true, onFiles: files.add });
  if (!files.isOffered) return null;
  return (
    <>
      {picker.input}
      <IconButton
        size="sm"
        label={s(files.isUploading ? 'ibUploading' : 'ibAttach')}
        icon={<Paperclip />}
        disabled={files.isUploading || files.isFull}
        onClick={picker.open}
      />
    </>
  );
}

function StagedFiles({ files }: Pick<Composer, 'files'>) {
  const { s, language } = useSupportText();
  if (files.staged.length === 0) return null;
  // The name is isolated in its own direction, so that one written from right to left does not
  // reorder the size next to it. The size itself is fixed to left to right.
  return (
    <ul ref={keepFocusInList} className="sup-line sup-staged" aria-label={s('ibAttachments')}>
      {files.staged.map(({ id, fileName: name, sizeBytes }) => (
        <li key={id} className="sup-file">
          <FileText /> <bdi>{name}</bdi>{' '}
          <small dir="ltr">{formatSupportFileSize(sizeBytes, language)}</small>
          <IconButton
            size="sm"
            label={s('ibRemoveFile', { name })}
            icon={<X />}
            onClick={() => files.remove([id])}
          />
        </li>
      ))}
    </ul>
  );
}
