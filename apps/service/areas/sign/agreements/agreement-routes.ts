/*
 * Routes for working with agreements: listing them, steering sent ones and making new drafts from
 * them. A steering route opens the envelope for the caller with the name of the intended action,
 * so access and state are checked before anything happens, then hands over to the function that
 * does the work. Most answer with the envelope as the caller may see it; copying a link answers
 * with the link. Correcting, copying a link and voiding also leave an audit entry when the caller
 * is not the sender.
 */
import type { Hono } from 'hono';
import { AGREEMENT_CALLS } from '#contracts/sign/agreement-calls.ts';
import { openEnvelope } from '#service/areas/sign/envelope/access.ts';
import { recordEvent } from '#service/areas/sign/envelope/history.ts';
import { envelopeAnswer, summaryFor } from '#service/areas/sign/envelope/views.ts';
import { recipientIn, type StoredEnvelope, saveEnvelope } from '#service/areas/sign/envelopes.ts';
import { takeStep } from '#service/areas/sign/sending/envelope-steps.ts';
import { inviteAgain } from '#service/areas/sign/sending/invitations-and-endings.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen } from '#service/frame/versions.ts';
import { logAudit } from '#service/records/audit.ts';
import { serveContracts } from './contract-routes.ts';
import { countersignDraft, duplicateDraft } from './copies.ts';
import { correctRecipient, issueFreshLink } from './corrections.ts';
import { serveDownloads } from './download-routes.ts';
import { isInView, matchesSearch, overviewFor, visibleEnvelopes } from './listing.ts';
import { linkToRecord, shareWith } from './sharing.ts';
import { serveTemplates } from './template-routes.ts';

export function serveAgreements(company: Hono<ServiceEnv>): void {
  const serve = serving(company, AGREEMENT_CALLS);
  const reads = requires('sign.read');
  const manages = requires('sign.create', 'sign.update');
  const creates = requires('sign.create');
  serveDownloads(company);
  serveTemplates(company);
  serveContracts(company);

  serve('GET sign/overview', reads, (c) => overviewFor(c.var));

  serve('GET sign/envelopes', reads, (c, { input: { view, q, linkedTo } }) => {
    // Visibility comes first, then view, search and link, and paging last. Paging before filtering
    // would give short or empty pages. Without linkedTo the last filter lets everything through.
    const listed = visibleEnvelopes(c.var)
      .filter((one) => isInView(c.var, one, view) && matchesSearch(one, q))
      .filter(({ links }) => !linkedTo || links.some(({ id }) => id === linkedTo));
    const { items, nextCursor } = pageOf(listed, c.req.query());
    // Summaries are built after paging, so for the envelopes on this page and not for the whole
    // list.
    return { items: items.map((one) => summaryFor(c.var, one)), nextCursor };
  });

  serve('POST sign/envelopes/:id/resend', manages, (c, { id, input }) =>
    envelopeAnswer(c.var, inviteAgain(c.var, openEnvelope(c.var, id, 'resend'), input)),
  );

  serve('POST sign/envelopes/:id/correct', manages, (c, { id, input, seen }) => {
    const envelope = openEnvelope(c.var, id, 'correct_recipient');
    const { email } = recipientIn(envelope, input.recipientId);
    // Compares the address the caller had in view with the stored one, so a correction based on an
    // outdated address is refused before it is logged or made.
    refuseUnseen({ email }, seen);
    // Has to come before correctRecipient: the entry names the address being replaced, which is
    // read from the envelope as it was.
    logForSender(c.var, envelope, 'sign.recipient_corrected', email);
    return envelopeAnswer(c.var, correctRecipient(c.var, envelope, input));
  });

  serve('POST sign/envelopes/:id/copy-link', manages, (c, { id, input: { recipientId } }) => {
    const envelope = openEnvelope(c.var, id, 'copy_link');
    // Looks the recipient up in this envelope before a link is issued, and gives the audit entry a
    // name instead of an id.
    const { name } = recipientIn(envelope, recipientId);
    logForSender(c.var, envelope, 'sign.link_copied', name);
    return { url: issueFreshLink(c.var, envelope, recipientId) };
  });

  serve('POST sign/envelopes/:id/void', manages, (c, { id, input: { reason } }) => {
    const envelope = openEnvelope(c.var, id, 'void');
    // The reason goes to the audit entry as well as into the step that voids the envelope.
    logForSender(c.var, envelope, 'sign.voided', reason);
    return envelopeAnswer(c.var, takeStep(c.var, envelope, { kind: 'void', reason }));
  });

  serve('POST sign/envelopes/:id/archive', manages, (c, { id }) => {
    // Opened without an action at first, so that archiving twice is answered with the envelope as
    // it stands and not judged as a new attempt to archive.
    const envelope = openEnvelope(c.var, id);
    // A repeated call keeps the first archivedAt and adds no second event to the history.
    if (envelope.archivedAt) return envelopeAnswer(c.var, envelope);
    const archivedAt = timestamp(c.var.clock);
    // The second opening names the action, so the right to archive is checked just before saving,
    // and the saved record is built from what that check returned.
    const archived = saveEnvelope(c.var, { ...openEnvelope(c.var, id, 'archive'), archivedAt });
    recordEvent(c.var, id, 'envelope.archived');
    return envelopeAnswer(c.var, archived);
  });

  serve('POST sign/envelopes/:id/share', manages, (c, { id, input }) =>
    envelopeAnswer(c.var, shareWith(c.var, openEnvelope(c.var, id, 'share'), input.userId)),
  );

  serve('POST sign/envelopes/:id/links', manages, (c, { id, input }) =>
    envelopeAnswer(c.var, linkToRecord(c.var, openEnvelope(c.var, id, 'link'), input)),
  );

  // This and the next route make a new draft and so ask for the right to create, not for the right
  // to manage the agreement they start from.
  serve('POST sign/envelopes/:id/duplicate', creates, (c, { id }) =>
    envelopeAnswer(c.var, duplicateDraft(c.var, openEnvelope(c.var, id, 'duplicate'))),
  );

  serve('POST sign/envelopes/:id/countersign', creates, (c, { id }) =>
    envelopeAnswer(c.var, countersignDraft(c.var, openEnvelope(c.var, id, 'countersign'))),
  );
}

/** Who steers a colleague's agreement acts as the company's administrator. */
function logForSender(
  caller: MemberContext,
  { senderId, reference, title }: StoredEnvelope,
  action: `sign.${string}`,
  about: string,
): void {
  // Senders handling their own agreements leave no entry here. The last argument depends on the
  // action: the replaced address, the recipient's name or the reason for voiding.
  if (senderId !== caller.account.id)
    logAudit(caller, action, `agreement:${reference}`, title, about);
}
