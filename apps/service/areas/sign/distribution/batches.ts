/*
 * Stores bulk sends and their rows, and works out what callers see of them. `saveDraftBatch`
 * writes a checked list as numbered rows under a draft batch. `batchView` and `rowViews` then
 * combine those records with the agreements made from them, so counts and agreement states are
 * derived at reading and not stored. Both views pass failed rows through `mendedRow`, which shows
 * a row as sent once its invitation problem is gone, without writing that back. `settleUnsentRows`
 * closes the rows that a cancelled, voided or broken-off send leaves behind.
 */
import type { SignFixedRecipient } from '#contracts/sign/requests/envelope-requests.ts';
import type { EnvelopeStatus, SignField } from '#contracts/sign/sign.ts';
import type { BulkBatch, BulkBatchRow } from '#contracts/sign/sign-enterprise.ts';
import { isDeliveryProblem } from '#rules/sign/delivery-problems.ts';
import { envelopesOf, type StoredEnvelope } from '#service/areas/sign/envelopes.ts';
import { type StoredTemplate, templatesOf } from '#service/areas/sign/templates.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import type { ListedPerson, RecipientList } from './recipient-list.ts';

/**
 * Counts are left out because `batchView` derives them. The fixed recipients are kept in full for
 * sending, although the view gives out just their role label and name.
 */
export interface StoredBatch extends Omit<BulkBatch['batch'], 'counts' | 'fixedRecipients'> {
  createdBy: string;
  createdAt: string;
  templateId: string;
  /** That which the list was checked against. */
  templateVersion: number;
  /**
   * The role that the listed person takes; the template's other roles are filled by
   * `fixedRecipients`.
   */
  bulkRoleId: string;
  fixedRecipients: (SignFixedRecipient & { roleLabel: string })[];
}

export interface StoredRow extends ListedPerson, Omit<BulkBatchRow, 'envelopeStatus'> {
  batchId: string;
  /** The listed person in their agreement. */
  recipientId?: string;
}

type BatchTerms = Pick<StoredBatch, 'id' | 'name' | 'createdBy' | 'bulkRoleId' | 'allowEdits'> & {
  fixedRecipients: SignFixedRecipient[];
};

export const batchesOf = companyCollection<StoredBatch>('sign-batches', {
  indexes: [['createdAt']],
});
/**
 * The first index serves the ordered list of a batch, the second the search for its next rows in
 * one status.
 */
export const rowsOf = companyCollection<StoredRow>('sign-batch-rows', {
  indexes: [
    ['batchId', 'position'],
    ['batchId', 'status', 'position'],
  ],
});

/**
 * Labels and the template name are copied into the batch, so they can be shown without reading the
 * template again.
 */
export function saveDraftBatch(
  company: CompanyContext,
  template: StoredTemplate,
  terms: BatchTerms,
  { columns, people }: RecipientList,
): StoredBatch {
  const labelOf = (roleId: string) => template.roles.find(({ id }) => id === roleId)?.label ?? '';
  for (const [index, person] of people.entries()) {
    // Positions count from 1, and the row id is made of batch id and position: the third person of
    // batch `b` gets `b 3`.
    const place = { id: `${terms.id} ${index + 1}`, batchId: terms.id, position: index + 1 };
    // A row with an error is never taken up for sending, so its values are dropped at once.
    const state = person.errorCode
      ? ({ status: 'invalid', values: {} } as const)
      : ({ status: 'pending' } as const);
    // The order of the spreads matters: `state` comes after `person`, so its empty values replace
    // those of an invalid row.
    rowsOf(company).save({ ...person, ...place, ...state, envelopeId: null });
  }
  return batchesOf(company).save({
    ...terms,
    fixedRecipients: terms.fixedRecipients.map((one) => ({
      ...one,
      roleLabel: labelOf(one.roleId),
    })),
    columns,
    status: 'draft',
    version: 1,
    lastAction: null,
    createdAt: timestamp(company.clock),
    templateId: template.id,
    templateVersion: template.version,
    templateName: template.name,
    roleLabel: labelOf(terms.bulkRoleId),
  });
}

/** Serves for the list and for the batch itself. */
export function batchView(company: CompanyContext, batch: StoredBatch) {
  const { id, name, status, version, templateName, roleLabel, allowEdits, createdAt } = batch;
  // Called without a status, it counts the rows of the batch whatever their status.
  const rows = (status?: StoredRow['status']) => rowsOf(company).count({ batchId: id, status });
  const failed = rowsOf(company).where({ batchId: id, status: 'failed' });
  // `mendedRow` returns the very same object when nothing is mended, so comparing identity is
  // enough.
  const mended = failed.filter((row) => mendedRow(company, row) !== row).length;
  // With two failed rows of which one is mended, the batch stays `completed_with_errors` and the
  // counts move one from failed to sent. Once both are mended it shows as `completed`, though the
  // stored status is unchanged.
  const isMended = status === 'completed_with_errors' && mended === failed.length;
  const agreements = (status: EnvelopeStatus) =>
    envelopesOf(company).count({ originId: id, status });
  const [total, invalid] = [rows(), rows('invalid')];
  return {
    status: isMended ? 'completed' : status,
    ...{ id, name, version, templateName, roleLabel, allowEdits, createdAt },
    columns: batch.columns,
    lastAction: batch.lastAction,
    fixedRecipients: batch.fixedRecipients.map(({ roleLabel, name }) => ({ roleLabel, name })),
    counts: {
      total,
      invalid,
      valid: total - invalid,
      sent: rows('sent') + mended,
      failed: failed.length - mended,
      waiting: agreements('sent') + agreements('in_progress'),
      completed: agreements('completed'),
    },
  };
}

export function rowViews(
  company: CompanyContext,
  { id: batchId, templateId }: StoredBatch,
): BulkBatchRow[] {
  // If the template can no longer be found, the rows are still listed, but without numbers.
  const fields = templatesOf(company).find(templateId)?.fields ?? [];
  return rowsOf(company)
    .where({ batchId }, { orderBy: 'position' })
    .map((row) => mendedRow(company, row))
    .map(({ id, position, name, email, status, errorCode, errorMessage, envelopeId, values }) => ({
      ...{ id, position, name, email, status, errorCode, errorMessage, envelopeId },
      envelopeStatus: envelopeId ? envelopesOf(company).get(envelopeId).status : null,
      numbers: numbersAmong(values, fields),
    }));
}

/** A column may fill several fields of its name. */
function numbersAmong(values: StoredRow['values'], fields: readonly SignField[]) {
  // Keyed by label, so two number fields filled from one column appear once. A sent row has given
  // up its values and lists none.
  const numbers = new Map<string, string>();
  for (const { id, type, label } of fields) {
    const value = values[id];
    if (type === 'number' && value) numbers.set(label, value);
  }
  return [...numbers].map(([label, value]) => ({ label, value }));
}

/**
 * One undelivered recipient is enough, whether it is the listed person or a fixed one.
 */
export function hasFailedInvitation({ recipients }: StoredEnvelope): boolean {
  return recipients.some(({ delivery }) => isDeliveryProblem(delivery.state, delivery.reason));
}

/** One whose invitation had failed follows its agreement, once the sender has put that right. */
function mendedRow(company: CompanyContext, row: StoredRow): StoredRow {
  // A row can fail before an agreement exists; it then has no envelope id and stays failed.
  const envelope =
    row.status === 'failed' && row.envelopeId && envelopesOf(company).get(row.envelopeId);
  if (!envelope || hasFailedInvitation(envelope)) return row;
  // Name and address come from the agreement, since a correction changes them there and not in the
  // row.
  const { name, email } = envelope.recipients.find(({ id }) => id === row.recipientId) ?? row;
  return { ...row, name, email, status: 'sent', errorCode: null, errorMessage: null };
}

/** Changes every row that was still to be sent. */
export function settleUnsentRows(
  company: CompanyContext,
  batchId: string,
  changes: Partial<StoredRow>,
): void {
  // Rows in `sending` have been taken up by the job but not yet sent, so they are settled too.
  for (const status of ['pending', 'sending'] as const) {
    for (const row of rowsOf(company).where({ batchId, status }))
      rowsOf(company).save({ ...row, ...changes });
  }
}
