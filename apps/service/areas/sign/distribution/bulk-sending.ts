/*
 * Sends the rows of a batch as a job that schedules itself anew until no pending row is left. A
 * run first sends the rows marked `sending`, then marks the next group and books another run, so
 * rows move from `pending` through `sending` to `sent` or `failed`. `sendRow` turns one row into a
 * sent agreement, or into a failure that does not hold up the others. `endSending` derives the
 * final status of the batch from its failed rows.
 */
import { SIGN_ENTERPRISE_LIMITS } from '#contracts/sign/sign-limits.ts';
import { takeStep } from '#service/areas/sign/sending/envelope-steps.ts';
import {
  demandSendableWith,
  draftFromTemplate,
  type StoredTemplate,
  templatesOf,
} from '#service/areas/sign/templates.ts';
import { findMember } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import { defineJob, type Job } from '#service/jobs/job.ts';
import {
  batchesOf,
  hasFailedInvitation,
  rowsOf,
  type StoredBatch,
  type StoredRow,
  settleUnsentRows,
} from './batches.ts';

/** Slow enough to watch. */
const PAUSE_MS = 1000;
const NEXT_ROWS = { orderBy: 'position', limit: SIGN_ENTERPRISE_LIMITS.bulkRowsPerJob } as const;

/** Each run sends the rows that the run before took up, and takes up the next. */
export const sendingBatch: Job<{ batchId: string }> = defineJob({
  name: 'sign/send-batch',
  // With 60 rows and 25 to a run, the first run only marks 25. The second sends these and marks 25
  // more, the third sends those and marks 10, and the fourth sends the 10 and ends the batch.
  run(company, { batchId }) {
    const batch = batchesOf(company).get(batchId);
    const rows = rowsOf(company);
    for (const row of rows.where({ batchId, status: 'sending' }, NEXT_ROWS))
      rows.save({ ...row, ...sendRow(company, batch, row) });
    const next = rows.where({ batchId, status: 'pending' }, NEXT_ROWS);
    if (next.length === 0) return endSending(company, batchId);
    for (const row of next) rows.save({ ...row, status: 'sending' });
    batchesOf(company).update(batchId, { status: 'running' });
    scheduleRows(company, batchId);
  },
  // Rows that were already sent keep their status; those still open are failed first, so that
  // `endSending` counts them.
  giveUp(company, { batchId }) {
    settleUnsentRows(company, batchId, failure('SIGN_BULK_STOPPED', 'The sending broke off.'));
    endSending(company, batchId);
  },
});

export function scheduleRows(company: CompanyContext, batchId: string): void {
  sendingBatch.schedule(company, { batchId }, { inMs: PAUSE_MS, key: batchId });
}

/**
 * Rows found invalid when the list was checked are not failures here and do not make the batch end
 * with errors.
 */
export function endSending(company: CompanyContext, batchId: string): void {
  const hasFailures = rowsOf(company).count({ batchId, status: 'failed' }) > 0;
  const status = hasFailures ? 'completed_with_errors' : 'completed';
  batchesOf(company).update(batchId, { status });
}

/**
 * Demands exactly the version that the list was checked against; a template that is gone fails the
 * same comparison.
 */
export function checkedTemplateOf(company: CompanyContext, batch: StoredBatch): StoredTemplate {
  const template = templatesOf(company).find(batch.templateId);
  if (template?.version === batch.templateVersion) return template;
  throw conflict('SIGN_TEMPLATE_CHANGED', 'The template changed after the list was checked.');
}

function sendRow(company: CompanyContext, batch: StoredBatch, row: StoredRow): Partial<StoredRow> {
  const { name, email, userId, locale, values } = row;
  const listed = { roleId: batch.bulkRoleId, name, email, userId, locale };
  const people = [...batch.fixedRecipients, listed];
  let template: StoredTemplate;
  // All that can refuse one row comes before the first write, which nothing would undo.
  try {
    // Asked again for each row, because the sender may leave while a long list is under way.
    if (!findMember(company, batch.createdBy))
      throw conflict('SIGN_BULK_STOPPED', 'The sender has left the company.');
    template = checkedTemplateOf(company, batch);
    demandSendableWith(company, template, people);
  } catch (refusal) {
    // A `Refusal` concerns this row and is recorded on it; any other error is passed on and ends
    // the run.
    if (!(refusal instanceof Refusal)) throw refusal;
    return failure(refusal.code, refusal.message);
  }
  const origin = { senderId: batch.createdBy, originId: batch.id };
  // Spreading splits the title into code points, so the cut at 200 cannot halve a character made
  // of two code units.
  const title = [...`${template.name}: ${name}`].slice(0, 200).join('');
  const draft = draftFromTemplate(company, template, { ...origin, title, people });
  // Values are keyed by the template's field ids, so draft fields are matched to template fields
  // by index. This relies on both having the same order.
  const fields = draft.fields.map((field, index) => {
    const value = values[template.fields[index]?.id ?? ''];
    return value === undefined ? field : { ...field, value, locked: !batch.allowEdits };
  });
  const sent = takeStep(company, { ...draft, fields }, { kind: 'send' });
  // A failed invitation still leaves an agreement. Its id is returned either way, which lets
  // `mendedRow` follow it after a correction.
  const outcome = hasFailedInvitation(sent)
    ? failure('SIGN_BULK_NOT_DELIVERED', 'The invitation was not delivered.')
    : ({ status: 'sent' } as const);
  // Recipients are matched to the template's roles by index as well.
  const recipient = sent.recipients[template.roles.findIndex(({ id }) => id === batch.bulkRoleId)];
  // The values now stand in the agreement, whose retention decides how long they are kept.
  return { ...outcome, envelopeId: sent.id, recipientId: recipient?.id, values: {} };
}

/**
 * Dropping the values here means that a failed row keeps none of the listed person's data beyond
 * its own columns.
 */
function failure(errorCode: string, errorMessage: string): Partial<StoredRow> {
  return { status: 'failed', errorCode, errorMessage, values: {} };
}
