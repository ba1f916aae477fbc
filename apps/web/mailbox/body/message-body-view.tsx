/*
 * Shows the body of one message: a bar for blocked pictures, the HTML in a frame or else the plain
 * text, and the attachments. Each loaded body also goes to the parent through onBody. Asking for
 * pictures loads the body a second time, with them included. Plain text is marked for direction as
 * a whole, then cut into parts, paragraphs and linked pieces, in that order.
 */
import { ImageOff } from 'lucide-react';
import { useEffect, useState } from 'react';
import type { MailMessage, MessageBody } from '#contracts/mailbox/mail.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayLoading } from '#core/kit/overlay/states.tsx';
import { WrittenText } from '#core/kit/page/written-text.tsx';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { addressLabel } from '#mailbox/kit/address-rules.ts';
import {
  MailboxErrorLine,
  MailboxNotice,
  MailboxResourceView,
} from '#mailbox/kit/mailbox-states.tsx';
import { linkifyText } from '#mailbox/kit/text-rules.ts';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxResource } from '#mailbox/kit/use-mailbox-resource.ts';
import { fetchBody, useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { hasTurnedLines, markLines, textDirection } from '#rules/mailbox/line-direction.ts';
import { AttachmentList } from './attachment-list.tsx';
import { partsOf } from './long-texts.ts';
import { MessageFrame } from './message-frame.tsx';
import './message-body.css';

interface MessageBodyViewProps {
  mailbox: Mailbox;
  message: MailMessage;
  onBody(messageId: string, body: MessageBody): void;
}

export function MessageBodyView({ mailbox, message, onBody }: MessageBodyViewProps) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const [wantsImages, setWantsImages] = useState(false);
  // The load reads wantsImages when it runs. The flag stays out of the dependencies below, so that
  // wanting pictures is a reload of the same body and not a new resource.
  const load = useSteadyCallback(() => fetchBody(api, mailbox.id, message.id, wantsImages));
  const resource = useMailboxResource(() => load(), [api, mailbox.id, message.id]);
  // The words stay while the pictures load, and when they don't.
  useReloadOn(wantsImages, resource);
  const { run, busy, notice, error } = useMailboxAction();
  // Runs again after a reload, so the parent also gets the body with pictures. The parent should
  // pass a steady onBody: a new function on each render would be called on each render.
  useEffect(() => {
    if (resource.data) onBody(message.id, resource.data);
  }, [message.id, resource.data, onBody]);

  async function trust() {
    const trusted = await run(() => api.trustSender(mailbox.id, message.from.address), {
      notice: e('senderTrusted'),
    });
    // Pictures load only once the service has accepted the sender. After a failure the bar stays,
    // with the error below it.
    if (trusted) setWantsImages(true);
  }

  // The bar goes as soon as pictures are wanted, not when they arrive. An empty HTML string still
  // counts as HTML and gets the frame; only a body without a string falls back to its text.
  return (
    <MailboxResourceView resource={resource} loading={<OverlayLoading label={e('bodyLoading')} />}>
      {(body) => (
        <>
          {body.blockedImages > 0 && !wantsImages && (
            <div className="mb-images-bar" role="note">
              <ImageOff />
              <span>{e('imagesBlocked')}</span>
              <SecondaryButton size="sm" onClick={() => setWantsImages(true)}>
                {e('loadImages')}
              </SecondaryButton>
              {mailbox.access.organize && (
                <Button variant="tertiary" size="sm" disabled={busy} onClick={trust}>
                  {e('alwaysLoadImages')}
                </Button>
              )}
            </div>
          )}
          <MailboxNotice message={notice} />
          <MailboxErrorLine error={error} />
          {typeof body.html === 'string' ? (
            <MessageFrame
              html={body.html}
              direction={body.direction}
              title={e('messageFrameTitle', { name: addressLabel(message.from) })}
            />
          ) : (
            <PlainText body={body} />
          )}
          <AttachmentList
            mailboxId={mailbox.id}
            messageId={message.id}
            attachments={body.attachments}
          />
        </>
      )}
    </MailboxResourceView>
  );
}

/** Columns of a text are kept apart by spaces, which needs letters of one width. */
function hasColumns(text: string): boolean {
  // Three spaces or more between two visible characters make a gap, as in "Tea   2.50".
  // Indentation alone does not, as nothing visible stands before it.
  const gaps = text.split('\n').map((line) => /\S {3,}\S/.test(line));
  // Two neighbouring lines need a gap, so a single wide space in a sentence doesn't count. After
  // the last line the lookup is undefined, which ends the comparison.
  return gaps.some((isGap, place) => isGap && gaps[place + 1]);
}

function PlainText({ body: { text, direction } }: { body: MessageBody }) {
  // An automatic direction is settled once for the whole text, so that the marks in the lines and
  // the dir of the block agree, also across parts.
  const around = direction === 'auto' ? textDirection(text) : direction;
  // The data attributes become undefined instead of false, because React would write out "false"
  // and a selector for the bare attribute would still match.
  return (
    <div
      className="mb-plain-text"
      data-columns={hasColumns(text) || undefined}
      data-turned={hasTurnedLines(text, around) || undefined}
      dir={around}
    >
      {partsOf(markLines(text, around)).map((part, place) => (
        <div key={place}>
          <Paragraphs text={part} />
        </div>
      ))}
    </div>
  );
}

function Paragraphs({ text }: { text: string }) {
  // The lookbehind leaves the blank line with the paragraph before it, so no character is lost:
  // "a\n\nb" gives "a\n\n" and "b". Columns are looked for again in each paragraph, so that only
  // those with a table scroll sideways.
  return text.split(/(?<=\n\r?\n)/).map((paragraph, place) =>
    hasColumns(paragraph) ? (
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by keyboard
      <div key={place} className="mb-columns" tabIndex={0}>
        <LinkedText text={paragraph} />
      </div>
    ) : (
      <LinkedText key={place} text={paragraph} />
    ),
  );
}

/**
 * Pieces become React text and not markup, so tags written in a plain mail appear as they were
 * typed. Links open in a new tab, which gets no handle on this page and no referrer.
 */
function LinkedText({ text }: { text: string }) {
  return linkifyText(text).map((piece, place) =>
    piece.kind === 'text' ? (
      <WrittenText key={place}>{piece.text}</WrittenText>
    ) : (
      <a key={place} href={piece.href} target="_blank" rel="noopener noreferrer">
        {piece.text}
      </a>
    ),
  );
}
