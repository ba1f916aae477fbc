/*
 * Draws the strips around the message field: the quoted reply, waiting files, an alert, formatting
 * buttons, the priority and the choice to send to the channel too. They keep no state of their
 * own; each reads the shared composer object and calls back into it, so a press changes the
 * composer and the next render shows the result. Several return null when they have nothing to
 * show, which lets a parent place them without checking first.
 */
import {
  Bold,
  CircleAlert,
  Code,
  FileText,
  Flag,
  Italic,
  List,
  LoaderCircle,
  Mic,
  SquareCode,
  Strikethrough,
  TextQuote,
  X,
} from 'lucide-react';
import { isShownAsImage } from '#communications/messenger/message/message-rules.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import {
  toggleBlockMarker,
  toggleInlineMarker,
} from '#communications/messenger/rich-text/markers.ts';
import type { ChatAttachment } from '#contracts/communications/chat.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, IconButton } from '#core/kit/overlay/buttons.tsx';
import { Checkbox } from '#core/kit/page/fields.tsx';
import { richTextToPlain } from '#rules/communications/rich-text/parse-rich-text.ts';
import type { Composer } from './use-composer.ts';
import './composer-bars.css';

type BarProps = { composer: Composer };

/**
 * The first item serves as React key and as text key, so a new format needs a messenger text of
 * the same name. The toggle must suit its marker: inline ones are for marks within a line, block
 * ones for whole lines. The space in the quote and list markers is part of the marker.
 */
const FORMATS = [
  ['bold', Bold, toggleInlineMarker, '*'],
  ['italic', Italic, toggleInlineMarker, '_'],
  ['strike', Strikethrough, toggleInlineMarker, '~'],
  ['code', Code, toggleInlineMarker, '`'],
  ['quote', TextQuote, toggleBlockMarker, '> '],
  ['list', List, toggleBlockMarker, '- '],
  ['codeBlock', SquareCode, toggleBlockMarker, '```'],
] as const;

export function ReplyBar({ composer: { replyTo, onCancelReply } }: BarProps) {
  // The hook stands before the early return because React needs the same hooks in the same order
  // on each render; the other bars do likewise.
  const t = useMessengerText();
  if (!replyTo) return null;
  // A message without words, such as one that only carries a file, gives an empty plain text, and
  // the word for an attachment takes its place.
  return (
    <div className="app-chat-replying">
      <div>
        <b>{t('replyingTo', { name: replyTo.name })}</b>
        <span dir="auto">{richTextToPlain(replyTo.body) || t('attachment')}</span>
      </div>
      <Button variant="ghost" size="sm" onClick={() => onCancelReply?.()}>
        {t('cancel')}
      </Button>
    </div>
  );
}

/**
 * Finished files and failed uploads are kept apart in the engine and have different ids:
 * removePending takes a fileId, dropUpload the id of the upload. A retry needs the whole upload,
 * not just its id.
 */
export function PendingFiles({ composer }: BarProps) {
  const t = useMessengerText();
  const { engine, files, isUploading, failedUploads } = composer;
  // A running upload is enough to keep the bar: with no files and no failures, 0 + 0 is 0, yet
  // isUploading still shows the spinner.
  if (files.length + failedUploads.length === 0 && !isUploading) return null;
  return (
    <div ref={keepFocusInList} className="app-chat-pending">
      {files.map((file) => (
        <span key={file.fileId} className="app-chat-pending-file">
          <FileMark file={file} />
          <bdi>{file.voice ? t('voiceNote') : file.name}</bdi>
          <IconButton
            size="sm"
            label={t('remove')}
            icon={<X />}
            onClick={() => engine.removePending(file.fileId)}
          />
        </span>
      ))}
      {failedUploads.map((upload) => (
        <span key={upload.id} className="app-chat-pending-file" data-tone="danger">
          <CircleAlert />
          <bdi>{upload.voice ? t('voiceNote') : upload.name}</bdi>
          <Button variant="tertiary" size="sm" onClick={() => composer.uploadAgain(upload)}>
            {t('retry')}
          </Button>
          <IconButton
            size="sm"
            label={t('remove')}
            icon={<X />}
            onClick={() => engine.dropUpload(upload.id)}
          />
        </span>
      ))}
      {isUploading && (
        <span className="app-chat-pending-file" aria-busy>
          <LoaderCircle />
          {t('uploading')}
        </span>
      )}
    </div>
  );
}

function FileMark({ file }: { file: ChatAttachment }) {
  // An image without a preview address falls through to an icon. The alt text is empty because the
  // name stands right beside the picture.
  if (isShownAsImage(file) && file.previewUrl) return <img src={file.previewUrl} alt="" />;
  return file.voice ? <Mic /> : <FileText />;
}

/**
 * The text is already worded when it arrives, for instance from ComposerInput after a paste that
 * is too long. Setting it to null takes the bar away.
 */
export function AlertBar({ composer: { alert, setAlert } }: BarProps) {
  const t = useMessengerText();
  if (!alert) return null;
  return (
    <div className="app-chat-alert" role="alert" data-tone="muted">
      <span>{alert}</span>
      <IconButton size="sm" label={t('cancel')} icon={<X />} onClick={() => setAlert(null)} />
    </div>
  );
}

/**
 * Each button hands draft.edit a function that adds the marker as last argument: bold ends up as
 * toggleInlineMarker(...selection, '*').
 */
export function FormatBar({ composer: { draft } }: BarProps) {
  const t = useMessengerText();
  return (
    <div className="app-chat-format" role="toolbar" aria-label={t('formatting')}>
      {FORMATS.map(([name, Icon, toggle, marker]) => (
        <IconButton
          key={name}
          size="sm"
          label={t(name)}
          icon={<Icon />}
          onClick={() => draft.edit((...selection) => toggle(...selection, marker))}
        />
      ))}
    </div>
  );
}

/**
 * Going back to normal is also how the bar is closed. Any level other than normal and urgent gets
 * the warning tone and the hint for important.
 */
export function PriorityBar({ composer: { priority, setPriority } }: BarProps) {
  const t = useMessengerText();
  if (priority === 'normal') return null;
  const isUrgent = priority === 'urgent';
  return (
    <div
      className="app-chat-priority-bar"
      data-level={priority}
      data-tone={isUrgent ? 'danger' : 'warning'}
    >
      {isUrgent ? <CircleAlert /> : <Flag />}
      <span>{t(isUrgent ? 'urgentHint' : 'importantHint')}</span>
      <IconButton
        size="sm"
        label={t('cancel')}
        icon={<X />}
        onClick={() => setPriority('normal')}
      />
    </div>
  );
}

/**
 * Has no check of its own, so the parent decides when it applies. The same text key names the box
 * and gives the visible words, which keeps the two alike.
 */
export function AlsoSend({ composer: { alsoInChannel, setAlsoInChannel } }: BarProps) {
  const t = useMessengerText();
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the box is a button
    <label className="app-chat-also">
      <Checkbox label={t('alsoSend')} checked={alsoInChannel} onChange={setAlsoInChannel} />
      {t('alsoSend')}
    </label>
  );
}
