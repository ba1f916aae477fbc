/*
 * Serves the calls that list, add, remove, verify and prefer a company's senders, and mounts the
 * confirmation page. A new sender is saved as unasked and handed to verify, which decides by its
 * current view whether its address must be asked. Whether a sender is verified is read from
 * allSenders and not from the stored record, so adding, verifying and preferring all answer with
 * such a view.
 */
import { randomUUID } from 'node:crypto';
import type { Sender } from '#contracts/mail/sending/sending.ts';
import { SENDING_CALLS } from '#contracts/mail/sending/sending-calls.ts';
import {
  allSenders,
  preferSender,
  type StoredSender,
  sendersOf,
} from '#service/areas/mail/senders.ts';
import { changeMailSettings, mailSettingsOf } from '#service/areas/mail/settings/mail-settings.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, notFound } from '#service/frame/refusals.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit } from '#service/records/audit.ts';
import { demandUnused } from '#service/records/relying-records.ts';
import { askAddress, serveConfirmation } from './sender-confirmation.ts';

export function serveSenders({ company, local }: AreaHost): void {
  const serve = serving(company, SENDING_CALLS);
  const admin = requires('marketing.admin');
  serveConfirmation(local);

  serve('GET mail/senders', requires('marketing.read', 'marketing.admin'), (c) => ({
    items: allSenders(c.var).reverse(),
  }));

  serve('POST mail/senders', admin, (c, { input }) => {
    // Checked before anything is saved, so a repeated address is refused without a second record,
    // audit entry or mail.
    if (sendersOf(c.var).count({ email: input.email }) > 0)
      throw conflict('MAIL_SENDER_EXISTS', 'This address has been added already.');
    const unproven = { address: 'unasked', isPreferred: false } as const;
    const createdAt = timestamp(c.var.clock);
    // The unproven values are spread last, so the input cannot set the address state or make the
    // sender preferred.
    const sender = sendersOf(c.var).save({ id: randomUUID(), createdAt, ...input, ...unproven });
    logAudit(c.var, 'mail.sender_added', `mail_sender:${sender.id}`, input.email);
    return verify(c.var, sender);
  });

  serve('DELETE mail/senders/:id', admin, (c, { id }) => {
    // A refusal here comes before the audit entry and the removal, so a sender in use leaves no
    // trace of the attempt.
    demandUnused(c.var, { kind: 'mail-sender', id });
    // The record is read before it is removed because the audit entry needs its email. An unknown
    // id is not logged.
    const removed = sendersOf(c.var).find(id);
    if (removed) logAudit(c.var, 'mail.sender_removed', `mail_sender:${id}`, removed.email);
    sendersOf(c.var).remove(id);
    return { deleted: true };
  });

  serve('POST mail/senders/:id/verify', admin, (c, { id }) =>
    verify(c.var, sendersOf(c.var).get(id)),
  );

  serve('POST mail/senders/:id/default', admin, (c, { id }) => {
    // senderView throws for an unknown id before any preference changes.
    preferSender(c.var, senderView(c.var, id).id);
    // It stands in the settings too, whose form would otherwise choose the former one again.
    changeMailSettings(c.var, { version: mailSettingsOf(c.var).version + 1 });
    return senderView(c.var, id);
  });
}

/** Where a proven domain does not vouch for the address, a mail asks the address itself. */
function verify(company: CompanyContext, { id, email }: StoredSender): Sender {
  const view = senderView(company, id);
  // A verified sender needs no proof, and one whose domain is still pending waits for it; neither
  // gets a mail or a changed address state.
  if (view.status === 'verified' || view.reason === 'domain_pending') return view;
  const refuses = email.startsWith('bounce@');
  sendersOf(company).update(id, { address: refuses ? 'refused' : 'asked' });
  if (!refuses) askAddress(company, { id, email });
  return senderView(company, id);
}

function senderView(company: CompanyContext, id: string): Sender {
  const sender = allSenders(company).find((one) => one.id === id);
  if (!sender) throw notFound();
  return sender;
}
