/*
 * Gives a sample campaign a past. It is launched under a clock set back to its last edit, then
 * mails due by the real present are marked as sent, with the reader events that would have
 * happened until now. These mails are saved straight into the collection, and the final status of
 * the campaign is written after them. Leavers are added separately, as copies of a mail that was
 * already played.
 */
import { contactsOf } from '#service/areas/mail/audience/contacts/contacts.ts';
import { campaignsOf, type StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import { decide, releasePart } from '#service/areas/mail/campaigns/sending/ab-test-decision.ts';
import { type Launch, launchesOf } from '#service/areas/mail/campaigns/sending/launches.ts';
import { launch } from '#service/areas/mail/campaigns/sending/launching.ts';
import { sendingMails } from '#service/areas/mail/campaigns/sending/sending-job.ts';
import { type MailEvent, mailsOf, type StoredMail } from '#service/areas/mail/delivery/mails.ts';
import { expectedEvents } from '#service/areas/mail/delivery/reader-stand-in.ts';
import { writeMail } from '#service/areas/mail/delivery/writing.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/**
 * Launches a campaign as it would have been when it was last edited, and fills in what has become
 * of its mails since. None of them appears in the outbox.
 */
export function playSending(
  company: CompanyContext,
  campaign: StoredCampaign,
  status: 'sent' | 'paused' | 'sending' = 'sent',
): void {
  const { id, updatedAt } = campaign;
  const then = at(company, Date.parse(updatedAt));
  // `launch` checks the campaign again and throws if it is not ready, so a sample played here
  // needs a sender, a design and an audience that pass.
  const launched = launch(then, campaign);
  // Of ten mails that are due, a paused campaign has four sent and six still queued.
  playDueMails(company, id, status === 'paused' ? 0.4 : 1);
  if (launched.abTest) {
    const { testDurationHours } = launched.abTest;
    const afterwards = at(company, Date.parse(updatedAt) + testDurationHours * HOUR_MS);
    const decided = decide(afterwards, launched, launchesOf(company).get(id));
    releasePart(afterwards, launched, decided);
    playDueMails(company, id);
  }
  // Here the state saved by `launch` is already right, and its job has to live on.
  if (status === 'sending') return;
  // The job from `launch` would otherwise go on with a campaign that is paused or over.
  sendingMails.cancel(company, id);
  const sentAt = status === 'sent' ? updatedAt : null;
  campaignsOf(company).save({ ...launched, status, sentAt });
}

/** Those who have left the audience since then: that is how the company learnt of it. */
export function addLeavers(company: CompanyContext, { id, updatedAt }: StoredCampaign): void {
  const ends = {
    bounced: 'bounced',
    complained: 'complaint',
    unsubscribed: 'unsubscribed',
  } as const;
  const { contents } = launchesOf(company).get(id);
  // Any sent mail will do as a pattern, since id, contact, address, name and events are replaced
  // below. Without one there is nothing to copy, and nobody is added.
  const [like] = mailsOf(company).where({ source: `campaign ${id}`, status: 'sent' });
  if (!like) return;
  for (const contact of contactsOf(company).all()) {
    // Undefined for a contact of any other status, who is then passed over.
    const type = ends[contact.status as keyof typeof ends];
    if (!type) continue;
    const { email, firstName, lastName } = contact;
    // What bounced never arrived; a complaint or an unsubscription needs a delivery before it.
    const reached = type === 'bounced' ? [] : [{ type: 'delivered', at: updatedAt } as const];
    mailsOf(company).save({
      ...like,
      ...{ id: `${id} ${contact.id}`, contactId: contact.id, email },
      name: `${firstName} ${lastName}`,
      tracking: contents.a.tracking ?? like.tracking,
      events: [{ type: 'sent', at: updatedAt }, ...reached, { type, at: updatedAt }],
    });
  }
}

function playDueMails(company: CompanyContext, campaignId: string, share = 1): void {
  const launch = launchesOf(company).get(campaignId);
  const now = timestamp(company.clock);
  const queued = { source: `campaign ${campaignId}`, status: 'queued' } as const;
  // Whoever is held back has an empty `dueAt`, which sorts before any time. Without `above` they
  // would count as due.
  const due = mailsOf(company).where({ ...queued, dueAt: { above: '', upTo: now } });
  const written = new Map<string | null, Partial<StoredMail>>();
  for (const mail of due.slice(0, Math.ceil(due.length * share))) {
    // Their words are the same for everybody.
    const look = written.get(mail.variant) ?? lookOf(company, mail, launch);
    written.set(mail.variant, look);
    const sent = { ...mail, ...look, status: 'sent', endedAt: mail.dueAt } as const;
    mailsOf(company).save({ ...sent, events: eventsUpTo(now, sent) });
  }
}

/**
 * Uses A for a mail without a variant, and for B if the launch has no second content. `letter` is
 * dropped because the rest is shared by the mails of a variant.
 */
function lookOf(company: CompanyContext, mail: StoredMail, { contents }: Launch) {
  const content = (mail.variant === 'b' && contents.b) || contents.a;
  const { letter: _, ...look } = writeMail(company, mail, content);
  return look;
}

/**
 * Expected events later than now are left out: an opening two hours after sending is missing from
 * a mail sent an hour ago. The times are compared as text, which works for ISO times of the same
 * form in UTC.
 */
function eventsUpTo(now: string, mail: StoredMail): MailEvent[] {
  const endedAt = mail.endedAt ?? now;
  const heard = expectedEvents(mail).map(({ afterMs, ...event }) => ({
    ...event,
    at: new Date(Date.parse(endedAt) + afterMs).toISOString(),
  }));
  return [{ type: 'sent', at: endedAt }, ...heard.filter(({ at }) => at <= now)];
}

/**
 * The same company under a clock that stands still at `time`; what is saved through it lands in
 * the same place. `after` is called on the real clock, so delays are not counted from the past.
 */
function at(company: CompanyContext, time: number): CompanyContext {
  const { clock } = company;
  const after: typeof clock.after = (delayMs, task) => clock.after(delayMs, task);
  return { ...company, clock: { now: () => time, after } };
}
