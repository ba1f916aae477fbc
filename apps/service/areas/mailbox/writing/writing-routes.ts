/*
 * Serves the calls for writing mail: drafts with their uploads, recipient suggestions, sending,
 * and the state of a try. Each handler settles access first, through `openMailbox`, one of the
 * draft openers or, for suggestions, the search itself, and then leaves the work to the drafts and
 * sending modules. A file takes two calls: the upload returns an id, and a later save of the draft
 * names it among the attachments. Sending answers at once with a try, whose state the client can
 * then ask for.
 */
import { randomUUID } from 'node:crypto';
import { MAILBOX_LIMITS } from '#contracts/mailbox/mailbox-limits.ts';
import { WRITING_CALLS } from '#contracts/mailbox/writing-calls.ts';
import { openMailbox, usesMail } from '#service/areas/mailbox/mailbox-access.ts';
import { messageIn } from '#service/areas/mailbox/threads.ts';
import { decodeBase64 } from '#service/bytes/base64.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { takeIdempotencyKey } from '#service/frame/pipeline/remembered-answers.ts';
import { invalid, notFound } from '#service/frame/refusals.ts';
import { takesBase64, takesJson } from '#service/frame/request-body.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen, revise } from '#service/frame/versions.ts';
import {
  draftFor,
  draftsOf,
  dropDraftContent,
  isInTrash,
  openDraft,
  openUnsentDraft,
  saveDraft,
} from './drafts.ts';
import { suggestRecipients } from './recipients.ts';
import { outboundFor, outboundOf, sendDraft } from './sending.ts';

const { maxAttachmentBytes, maxBodyBytes } = MAILBOX_LIMITS;

export function serveWriting(host: AreaHost): void {
  serveDrafts(host);
  serveSending(host);
}

function serveDrafts({ company }: AreaHost): void {
  const serve = serving(company, WRITING_CALLS);
  // The limit counts characters, of which each may take three bytes.
  const takesDraft = takesJson(4 * maxBodyBytes);

  serve('GET mailboxes/:mailboxId/drafts', usesMail, (c, { mailboxId }) => {
    openMailbox(c.var, mailboxId, 'send');
    // In a shared mailbox each member sees only the drafts they wrote.
    const own = draftsOf(c.var).where({ mailboxId, authorId: c.var.account.id });
    const unsent = own.filter(({ hasLeft }) => !hasLeft);
    return {
      items: unsent.map((draft) => ({ ...draftFor(draft), isInTrash: isInTrash(c.var, draft) })),
    };
  });

  serve(
    'POST mailboxes/:mailboxId/drafts',
    [...usesMail, takesDraft],
    (c, { mailboxId, input }) => {
      openMailbox(c.var, mailboxId, 'send');
      // Called for its refusal alone: the source message must lie in this mailbox.
      if (input.sourceMessageId) messageIn(c.var, mailboxId, input.sourceMessageId);
      // Spread after the input, so that a request cannot choose the id, version, mailbox or
      // author.
      const own = { id: randomUUID(), version: 1, mailboxId, authorId: c.var.account.id };
      // With no uploads yet, a new draft can only attach files of existing messages; an upload id
      // is refused by `letterOf`.
      return saveDraft(c.var, { ...input, ...own, uploads: [], hasLeft: false });
    },
  );

  serve('GET mailboxes/:mailboxId/drafts/:draftId', usesMail, (c, { mailboxId, draftId }) =>
    draftFor(openUnsentDraft(c.var, mailboxId, draftId)),
  );

  serve(
    'PUT mailboxes/:mailboxId/drafts/:draftId',
    [...usesMail, takesDraft],
    (c, { mailboxId, draftId, input }) => {
      const draft = openUnsentDraft(c.var, mailboxId, draftId);
      if (input.sourceMessageId) messageIn(c.var, mailboxId, input.sourceMessageId);
      // An input without a version is taken as written against the stored one.
      return saveDraft(c.var, revise(draft, input.version ?? draft.version, input));
    },
  );

  serve(
    'POST mailboxes/:mailboxId/drafts/:draftId/attachments',
    [...usesMail, takesBase64(maxAttachmentBytes)],
    (c, { mailboxId, draftId, input: { base64, ...file } }) => {
      // The base64 text is split off from the other fields, so that only the kept bytes and the
      // file's details are stored with the draft.
      const { uploads } = openUnsentDraft(c.var, mailboxId, draftId);
      const content = c.var.bytes.keep(decodeBase64(base64, maxAttachmentBytes));
      const upload = { ...file, id: randomUUID(), inline: false, content };
      // Only the list of uploads grows. The message in the drafts folder shows the file once a
      // save refers to it.
      draftsOf(c.var).update(draftId, { uploads: [...uploads, upload] });
      return { uploadId: upload.id, sizeBytes: content.size };
    },
  );

  serve(
    'POST mailboxes/:mailboxId/drafts/:draftId/discard',
    usesMail,
    (c, { mailboxId, draftId, seen }) => {
      const draft = openUnsentDraft(c.var, mailboxId, draftId);
      // Must come before the content is dropped, since a refusal after that would leave a draft
      // without its files.
      refuseUnseen({ version: draft.version }, seen);
      dropDraftContent(c.var, draft);
      draftsOf(c.var).remove(draftId);
      return { discarded: true as const };
    },
  );
}

function serveSending({ company }: AreaHost): void {
  const serve = serving(company, WRITING_CALLS);

  // Names no mailbox, so none is opened here; `suggestRecipients` itself leaves out mailboxes that
  // the caller may not read.
  serve('GET mailboxes/recipients', usesMail, (c, { input }) => ({
    items: suggestRecipients(c.var, input.q, input.limit),
  }));

  serve('POST mailboxes/:mailboxId/drafts/:draftId/send', usesMail, (c, { mailboxId, draftId }) => {
    // Takes a draft that has already left, too, so that a repeated request gets its earlier try
    // back instead of a conflict.
    const draft = openDraft(c.var, mailboxId, draftId);
    const key = takeIdempotencyKey(c);
    if (!key) throw invalid('Sending needs an Idempotency-Key.');
    return sendDraft(c.var, draft, key);
  });

  serve(
    'GET mailboxes/:mailboxId/outbound/:outboundId',
    usesMail,
    (c, { mailboxId, outboundId }) => {
      // Reading rights are enough to follow a try, and it need not be the caller's own.
      openMailbox(c.var, mailboxId, 'read');
      const outbound = outboundOf(c.var).get(outboundId);
      // Rights were checked for the mailbox in the path, so a try of another mailbox counts as not
      // found.
      if (outbound.mailboxId !== mailboxId) throw notFound();
      return outboundFor(outbound);
    },
  );
}
