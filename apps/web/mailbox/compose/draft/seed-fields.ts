/*
 * Builds the fields a mail starts with: from a saved draft, from a mail being answered or
 * forwarded, or blank. A saved draft takes the short way through `savedFields`, which also reads
 * the service's newer version after a conflict. Otherwise the body is joined in order: given text,
 * signature, then the quoted source.
 */
import type { Language } from '#contracts/language.ts';
import type { MailAttachment, MailDraft, MessageBody } from '#contracts/mailbox/mail.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import type { ComposeSeed } from '#mailbox/compose/compose-seed.ts';
import {
  forwardHeader,
  quoteBlock,
  replyRecipients,
  replySubject,
} from '#mailbox/compose/reply-rules.ts';
import { sanitizeMailHtml } from '#mailbox/editor/sanitize-mail-html.ts';
import { forwardedFiles } from '#mailbox/kit/attachment-rules.ts';
import { lineHtml, textToHtml } from '#mailbox/kit/text-rules.ts';
import type { ComposeFields } from './compose-fields.ts';
import { quotedHtml } from './quoted-html.ts';

export function seedFields(
  seed: ComposeSeed,
  sourceBody: MessageBody | null | undefined,
  mailboxes: readonly Mailbox[],
  language: Language,
): ComposeFields {
  const { source, kind, draftText } = seed;
  const mailbox = mailboxes.find(({ id }) => id === seed.mailboxId);
  // The seed's mailbox is From only if it may send. Else the first that may takes its place; with
  // none, `fromId` is undefined and nothing is saved or sent.
  const from = mailbox?.access.send ? mailbox : mailboxes.find(({ access }) => access.send);
  if (seed.draft) return { ...savedFields(seed.draft, seed.attachments), fromId: from?.id };
  const start = lineHtml(draftText && textToHtml(draftText)) + signatureOf(mailbox);
  const blank: ComposeFields = {
    fromId: from?.id,
    kind: 'new',
    sourceMessageId: null,
    to: [],
    cc: [],
    bcc: [],
    subject: '',
    bodyHtml: start,
    attachments: [],
  };
  if (!source) return blank;

  // `||` passes over an empty text too, so the snippet is quoted then.
  const quoted = quotedHtml(sourceBody?.text || source.snippet, sourceBody?.html);
  const answer = { ...blank, kind, sourceMessageId: source.id };
  if (kind === 'forward') {
    const blocks = [textToHtml(forwardHeader(source, language)), quoted].map(
      (html) => lineHtml() + lineHtml(html),
    );
    return {
      ...answer,
      subject: replySubject(source.subject, 'forward'),
      bodyHtml: start + blocks.join(''),
      attachments: forwardedFiles(sourceBody?.attachments ?? []).map((one) => ({
        key: one.id,
        filename: one.filename,
        sizeBytes: one.sizeBytes,
        status: 'ready',
        ref: { messageId: source.id, attachmentId: one.id },
      })),
    };
  }
  // Recipients are worked out from the seed's mailbox, even where another became From.
  return {
    ...answer,
    ...replyRecipients(source, mailbox?.address ?? '', kind === 'reply_all'),
    subject: replySubject(source.subject, 'reply'),
    bodyHtml: start + quoteBlock(source, quoted, language),
  };
}

/** `files` tells their names, in the draft's order. */
export function savedFields(
  { id: draftId, version: _, ...saved }: MailDraft,
  files: readonly MailAttachment[] = [],
): Omit<ComposeFields, 'fromId'> {
  // Names and sizes are matched by place: with two refs and one file, the second gets '' and 0.
  // Uploads carry `draftId`, since a save leaves out an upload that belongs to another draft.
  return {
    ...saved,
    bodyHtml: sanitizeMailHtml(saved.bodyHtml),
    attachments: saved.attachments.map((ref, place) => ({
      key: crypto.randomUUID(),
      filename: files[place]?.filename ?? '',
      sizeBytes: files[place]?.sizeBytes ?? 0,
      status: 'ready',
      ref,
      ...('uploadId' in ref && { draftId }),
    })),
  };
}

function signatureOf(mailbox: Mailbox | undefined): string {
  if (!mailbox?.signatureEnabled || !mailbox.signatureHtml) return '';
  return `${lineHtml()}<div>-- <br>${sanitizeMailHtml(mailbox.signatureHtml)}</div>`;
}
