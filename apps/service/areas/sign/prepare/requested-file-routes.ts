/*
 * Registers the calls that ask a recipient for a file, withdraw such a request and download what
 * was uploaded. Asking and withdrawing change the draft's attachmentRequests and end in saveDraft.
 * A request starts with uploaded set to null, and the download later finds its file through that
 * same property, after checking who is asking.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { DRAFT_CALLS } from '#contracts/sign/draft-calls.ts';
import { IDENTITY_LIMITS } from '#contracts/sign/sign-limits.ts';
import { takesFields } from '#rules/sign/ready-to-send-rules.ts';
import { actionsFor, openEnvelope } from '#service/areas/sign/envelope/access.ts';
import { demandContent, readUnchanged } from '#service/areas/sign/envelope/content.ts';
import { recordEvent } from '#service/areas/sign/envelope/history.ts';
import { recipientIn } from '#service/areas/sign/envelopes.ts';
import { download } from '#service/bytes/download.ts';
import { conflict, forbidden, invalid, notFound } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { edits, openDraft, saveDraft } from './draft-changes.ts';

export function serveRequestedFiles(company: Hono<ServiceEnv>): void {
  const serve = serving(company, DRAFT_CALLS);

  serve('POST sign/envelopes/:id/attachment-requests', edits, (c, { id, input }) => {
    const draft = openDraft(c.var, id);
    const recipient = recipientIn(draft, input.recipientId);
    // The same rule decides in fitToRecipients which requests survive, so a request accepted for
    // anyone else would be dropped at the next change of recipients.
    if (!takesFields(recipient)) throw invalid('This recipient cannot be asked for a file.');
    if (draft.attachmentRequests.length >= IDENTITY_LIMITS.maxAttachmentRequests)
      throw conflict('SIGN_TOO_MANY_ATTACHMENTS', 'This request cannot ask for more files.');
    // Comes after both refusals, so a request turned down by them leaves no event.
    recordEvent(c.var, id, 'attachment.requested', { recipient, summary: { label: input.label } });
    // The id and uploaded follow the spread, so the input cannot set either.
    const request = { ...input, id: randomUUID(), uploaded: null };
    const attachmentRequests = [...draft.attachmentRequests, request];
    return saveDraft(c.var, { ...draft, attachmentRequests });
  });

  serve('DELETE sign/envelopes/:id/attachment-requests/:requestId', edits, (c, given) => {
    const draft = openDraft(c.var, given.id);
    const attachmentRequests = draft.attachmentRequests.filter(({ id }) => id !== given.requestId);
    // An unknown id filters nothing out; equal lengths reveal that, and the draft is not saved.
    if (attachmentRequests.length === draft.attachmentRequests.length) throw notFound();
    return saveDraft(c.var, { ...draft, attachmentRequests });
  });

  // Often papers of identity: not for the other recipients, who see the request too.
  company.get('/sign/envelopes/:id/attachments/:uploadId', requires('sign.read'), (c) => {
    const envelope = openEnvelope(c.var, c.req.param('id'));
    const isSender = envelope.senderId === c.var.account.id;
    // The sender passes at once; anyone else needs 'share' among their actions on this envelope.
    if (!isSender && !actionsFor(c.var, envelope).includes('share')) throw forbidden();
    demandContent(envelope);
    // The route carries the id of the upload, not of the request. Requests still waiting for a
    // file have null here and are passed over.
    const upload = envelope.attachmentRequests.find(
      ({ uploaded }) => uploaded?.id === c.req.param('uploadId'),
    )?.uploaded;
    if (!upload) throw notFound();
    return download(c, { ...upload, content: readUnchanged(c.var, upload.content) });
  });
}
