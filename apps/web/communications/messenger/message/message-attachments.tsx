/*
 * Draws the files of a message, images first as a gallery and the others below by kind: a voice
 * player, a video or a card for downloading. Each file is given its download address once at the
 * top, and the parts below work from that. A message without files draws nothing.
 */
import { Download, FileText } from 'lucide-react';
import { attachmentDownloadUrl } from '#communications/chat/message-list.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { VoicePlayer } from '#communications/messenger/voice/voice-player.tsx';
import type { ChatAttachment, ChatMessage } from '#contracts/communications/chat.ts';
import { spellOutDirections } from '#rules/texts/bidi.ts';
import { formatAttachmentSize, isShownAsImage } from './message-rules.ts';
import './message-attachments.css';

/**
 * Seven images give four tiles and "+3"; four or fewer give no count.
 */
const MOST_TILES = 4;

interface MessageAttachmentsProps {
  message: ChatMessage;
  org: string;
  mine: boolean;
  /**
   * Called with the address of the full file, even where the tile shows a smaller preview.
   */
  onOpenImage(url: string, name: string): void;
}

/**
 * The address depends on the organisation and the conversation, which the attachment alone does
 * not tell.
 */
type AddressedFile = ChatAttachment & { address: string };

export function MessageAttachments({ message, org, mine, onOpenImage }: MessageAttachmentsProps) {
  if (message.attachments.length === 0) return null;
  const files = message.attachments.map((file) => ({
    ...file,
    address: attachmentDownloadUrl(org, message.conversationId, file.fileId),
  }));
  const images = files.filter(isShownAsImage);
  // The exact opposite of the filter above, so a file lands in one group and none is lost; both
  // keep the message's order.
  const others = files.filter((file) => !isShownAsImage(file));
  return (
    <div className="app-chat-files">
      {images.length > 0 && <Gallery images={images} onOpen={onOpenImage} />}
      {others.map((file) => (
        <OtherFile key={file.fileId} file={file} mine={mine} />
      ))}
    </div>
  );
}

function Gallery({
  images,
  onOpen,
}: {
  images: AddressedFile[];
  onOpen(url: string, name: string): void;
}) {
  const t = useMessengerText();
  const tiles = images.slice(0, MOST_TILES);
  // Never negative, since the tiles are a slice of the images.
  const beyond = images.length - tiles.length;
  return (
    <div className="app-chat-gallery" data-count={tiles.length}>
      {tiles.map(({ fileId, name, address, previewUrl }) => (
        <button
          key={fileId}
          type="button"
          className="app-chat-thumb"
          aria-label={t('openImage', { name })}
          onClick={() => onOpen(address, name)}
        >
          <img src={previewUrl ?? address} alt={name} loading="lazy" />
        </button>
      ))}
      {beyond > 0 && <span className="app-chat-more" dir="ltr">{`+${beyond}`}</span>}
    </div>
  );
}

function OtherFile({ file, mine }: { file: AddressedFile; mine: boolean }) {
  const t = useMessengerText();
  const { address, name } = file;
  // Asked before the MIME type, so a voice message gets the player whatever type its file reports.
  if (file.voice || file.kind === 'audio') {
    return (
      <VoicePlayer
        address={address}
        durationMs={file.durationMs ?? null}
        waveform={file.waveform ?? null}
        transcript={file.transcript ?? null}
        mine={mine}
        texts={{
          play: t('play'),
          pause: t('pause'),
          speed: t('speed'),
          transcript: t('transcript'),
        }}
      />
    );
  }
  // Only the metadata is loaded ahead, so a long conversation does not fetch whole videos.
  if (file.mimeType.startsWith('video/')) {
    return (
      // biome-ignore lint/a11y/useMediaCaption: a colleague's file comes without captions
      <video
        className="app-chat-video"
        src={address}
        aria-label={name}
        controls
        preload="metadata"
      />
    );
  }
  // Whatever is neither sound nor video ends here. The name is shown with its directions spelt
  // out, but the download keeps it unchanged.
  return (
    <a
      className="app-chat-filecard"
      href={address}
      download={name}
      target="_blank"
      rel="noopener noreferrer"
    >
      <FileText />
      <span>
        <b dir="auto">{spellOutDirections(name)}</b>
        <small>
          <bdi dir="ltr">{formatAttachmentSize(file.size)}</bdi>
        </small>
      </span>
      <Download />
    </a>
  );
}
