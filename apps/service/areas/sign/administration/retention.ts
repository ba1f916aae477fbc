/*
 * Deletes the content of completed envelopes once the company's retention period has run out, and
 * gives notice of it beforehand. The job and the settings view both draw on dueSoon, so the
 * upcoming list shows the same envelopes a run would go through. For each of them the run does one
 * of three things: skip it because of a hold, purge it, or give notice. Holds and announced days
 * are kept by envelope id, apart from the envelopes, and notices and purges are written to a log.
 * A purged envelope stays as a record marked with the time of deletion, which takes it out of
 * later runs.
 */
import { randomUUID } from 'node:crypto';
import type {
  RetentionEvent,
  RetentionPolicy,
  RetentionView,
} from '#contracts/sign/administration.ts';
import { mailText } from '#rules/texts/bidi.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { removeFile } from '#service/areas/files/files.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { signedCopiesOf } from '#service/areas/sign/envelope/signed-copies.ts';
import { envelopesOf, type StoredEnvelope, saveEnvelope } from '#service/areas/sign/envelopes.ts';
import { MAIL_TEXTS } from '#service/areas/sign/sending/mail-texts.ts';
import { defineSettings } from '#service/areas/sign/sign-settings.ts';
import { activeMembers, permissionsOf } from '#service/directory/members.ts';
import { DAY_MS, hasPassed, timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { defineJob, type Job } from '#service/jobs/job.ts';
import { companyCollection } from '#service/store/collection.ts';

const SHOWN_EVENTS = 50;

/**
 * The defaults delete nothing: with mode 'keep' neither a run is planned nor an envelope counted
 * as due, whatever years and noticeDays say.
 */
export const retentionPolicy = defineSettings<RetentionPolicy>('retention', () => ({
  version: 0,
  mode: 'keep',
  years: 7,
  noticeDays: 30,
}));

/** By the id of the envelope. */
export const holdsOf = companyCollection<{ id: string; reason: string }>('sign-holds');
/** By the id of the envelope: the day that was announced, so that another is announced anew. */
const noticesOf = companyCollection<{ id: string; dueAt: string }>('sign-retention-notices');
/**
 * The indexes match the two reads in retentionView: the newest events by 'at' and the count by
 * 'action'.
 */
const logOf = companyCollection<RetentionEvent & { id: string }>('sign-retention-log', {
  indexes: [['at'], ['action']],
});

export const retaining: Job<null> = defineJob({
  name: 'sign/retention',
  run(company) {
    for (const { envelope, dueAt } of dueSoon(company)) {
      // A hold stops the notice as well as the purge. The envelope still comes out of dueSoon,
      // which lets the view list it together with the reason.
      if (holdsOf(company).find(envelope.id)) continue;
      if (hasPassed(company.clock, dueAt)) purge(company, envelope);
      else giveNotice(company, envelope, dueAt);
    }
  },
  planNext: planNextRun,
});

/** At a fixed hour, so that saving the policy again does not put the run off. */
export function planNextRun(company: CompanyContext): void {
  if (retentionPolicy.of(company).mode === 'keep') return;
  // The time left until the next midnight UTC, with now() in milliseconds since the epoch: at
  // 18:00 the remainder is 18 hours, so the run is 6 hours away. Exactly at midnight the result is
  // a full day, not zero.
  const inMs = DAY_MS - (company.clock.now() % DAY_MS);
  retaining.schedule(company, null, { inMs, key: 'daily' });
}

export function logRetention(
  actor: ActorContext,
  action: RetentionEvent['action'],
  reference: string | null = null,
): void {
  const at = timestamp(actor.clock);
  // Events from the job carry no account, so their actor is null; the reference is null too where
  // the caller names no envelope.
  logOf(actor).save({
    id: randomUUID(),
    action,
    reference,
    at,
    actor: actor.account?.name ?? null,
  });
}

export function retentionView(company: CompanyContext): RetentionView {
  const upcoming = dueSoon(company).map(({ envelope: { id, title, reference }, dueAt }) => {
    const holdReason = holdsOf(company).find(id)?.reason ?? null;
    return { envelopeId: id, title, reference, dueAt, held: holdReason !== null, holdReason };
  });
  const events = logOf(company).where({}, { orderBy: 'at', descending: true, limit: SHOWN_EVENTS });
  // purgedCount covers the whole log, while the list stops at SHOWN_EVENTS. The random id is a
  // storage key and is left out of the answer.
  return {
    ...retentionPolicy.of(company),
    upcoming,
    purgedCount: logOf(company).count({ action: 'purged' }),
    log: events.map(({ id: _id, ...event }) => event),
  };
}

/** Within the days of notice, or overdue. The earliest first. */
function dueSoon(company: CompanyContext) {
  const { mode, years, noticeDays } = retentionPolicy.of(company);
  if (mode === 'keep') return [];
  // The last due time that still counts. With 30 days of notice, an envelope due in 29 days is in
  // and one due in 31 days is out; overdue ones lie before the horizon and stay in.
  const horizon = timestamp(company.clock, noticeDays * DAY_MS);
  return envelopesOf(company)
    .where({ status: 'completed' })
    .flatMap((envelope) => {
      // The empty array makes flatMap drop the envelope. Without the check on contentDeletedAt a
      // purged envelope would be due again at the next run.
      if (!envelope.completedAt || envelope.contentDeletedAt) return [];
      const due = new Date(envelope.completedAt);
      // Calendar years, not multiples of 365 days: completed on 10 March with 7 years falls due on
      // 10 March seven years later, at the same time of day. From 29 February it rolls over to 1
      // March when the target year has no such day.
      due.setUTCFullYear(due.getUTCFullYear() + years);
      return { envelope, dueAt: due.toISOString() };
    })
    .filter(({ dueAt }) => dueAt <= horizon)
    .sort((one, other) => one.dueAt.localeCompare(other.dueAt));
}

/** To those who can place a hold. */
function giveNotice(company: CompanyContext, envelope: StoredEnvelope, dueAt: string): void {
  const { id, title, reference, senderLocale } = envelope;
  // Keeps daily runs from repeating a notice. If the policy changes from 7 to 8 years, dueAt
  // differs from the stored day and a new notice goes out.
  if (noticesOf(company).find(id)?.dueAt === dueAt) return;
  noticesOf(company).save({ id, dueAt });
  const administrators = activeMembers(company)
    .filter((member) => permissionsOf(company, member).includes('sign.admin'))
    .map(({ accountId }) => accountId);
  notify(company, administrators, {
    kind: 'sign.retention',
    title: mailText(MAIL_TEXTS, senderLocale, 'deletionNotice', {
      title,
      day: formatWorkDate(dueAt, senderLocale, { dateStyle: 'long' }),
    }),
    link: 'sign/settings/evidence',
  });
  logRetention(company, 'notice', reference);
}

/** The documents keep their digests, which the seal covers. */
function purge(company: CompanyContext, envelope: StoredEnvelope): void {
  const { id, documents, recipients, fields, attachmentRequests } = envelope;
  const contents = [
    ...documents.flatMap(({ source, final }) => [source, final]),
    ...recipients.flatMap(({ adopted }) => Object.values(adopted).map(({ image }) => image)),
    ...attachmentRequests.map(({ uploaded }) => uploaded?.content),
  ];
  // Some entries are empty, for instance an attachment that was asked for but not uploaded, so
  // they are skipped here.
  for (const content of contents) if (content) company.bytes.remove(content);
  for (const copy of signedCopiesOf(company, id)) removeFile(company, copy.id);
  // The spread keeps everything not named below, including the documents and attachment requests.
  // Field values and adopted signatures are emptied because they hold what people entered, not
  // just references to removed bytes.
  saveEnvelope(company, {
    ...envelope,
    contentDeletedAt: timestamp(company.clock),
    fields: fields.map((field) => ({ ...field, value: null })),
    recipients: recipients.map((recipient) => ({ ...recipient, adopted: {} })),
  });
  noticesOf(company).remove(id);
  logRetention(company, 'purged', envelope.reference);
}
