/*
 * Serves the calls for sending one template to many people: list, check, view, send, cancel,
 * remind and void. A posted list is read and saved as a draft batch, which a second call with the
 * expected version puts in the queue; the job in `bulk-sending.ts` does the sending. Calls on a
 * single batch go through `openBatch`, which hides it from those who may not see it, and reminding
 * or voiding also requires that it was sent. The answers are built by `batchView`, so they carry
 * current counts.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { DISTRIBUTION_CALLS } from '#contracts/sign/distribution-calls.ts';
import { SIGN_ENTERPRISE_LIMITS } from '#contracts/sign/sign-limits.ts';
import { mayCreate } from '#service/areas/sign/envelope/access.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden, notFound } from '#service/frame/refusals.ts';
import { takesJson } from '#service/frame/request-body.ts';
import { may, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import {
  batchesOf,
  batchView,
  rowsOf,
  rowViews,
  type StoredBatch,
  saveDraftBatch,
  settleUnsentRows,
} from './batches.ts';
import { checkedTemplateOf, scheduleRows } from './bulk-sending.ts';
import { remindAll, voidAll } from './group-actions.ts';
import { listMembers, readRecipientList, withWritableRows } from './recipient-list.ts';
import { openTemplateForMany } from './template-use.ts';

/** The limit of a list counts characters, of which one takes up to three bytes. */
const MAX_BODY_BYTES = 4 * SIGN_ENTERPRISE_LIMITS.bulkMaxCsvBytes;

export function serveBulkSends(company: Hono<ServiceEnv>): void {
  const serve = serving(company, DISTRIBUTION_CALLS);
  const creates = requires('sign.create');

  // Visibility is checked for each batch, as the right to create does not include seeing what
  // others sent.
  serve('GET sign/bulk', creates, (c) => ({
    items: batchesOf(c.var)
      .where({}, { orderBy: 'createdAt', descending: true })
      .filter((batch) => maySee(c.var, batch))
      .map((batch) => batchView(c.var, batch)),
  }));

  // `source` is split off from the terms, so the raw list is not saved with the batch. The
  // template is opened and checked for the given roles before the list is read against its fields.
  serve('POST sign/bulk', [creates, takesJson(MAX_BODY_BYTES)], async (c, { input }) => {
    const { source, templateId, ...terms } = input;
    const { bulkRoleId: roleId, fixedRecipients } = terms;
    const use = { templateId, roleId, fixedRecipients, isForMembers: source.kind === 'people' };
    const template = openTemplateForMany(c.var, use);
    const form = { fields: template.fields, roleId };
    const list =
      source.kind === 'csv'
        ? readRecipientList(source.csv, form)
        : listMembers(c.var, source.userIds, form);
    const own = { ...terms, id: randomUUID(), createdBy: c.var.account.id };
    // The rows are awaited before `saveDraftBatch` starts, which then writes rows and batch
    // without a pause in between.
    const batch = saveDraftBatch(c.var, template, own, await withWritableRows(list));
    return { batch: batchView(c.var, batch) };
  });

  serve('GET sign/bulk/:id', creates, (c, { id }) => {
    const batch = openBatch(c.var, id);
    return { batch: batchView(c.var, batch), rows: rowViews(c.var, batch) };
  });

  // Possible until the batch is sent. The pending rows become skipped and lose their values; rows
  // found invalid keep their status and error.
  serve('POST sign/bulk/:id/cancel', creates, (c, { id }) => {
    const batch = openBatch(c.var, id);
    if (isSent(batch)) throw changedMeanwhile();
    settleUnsentRows(c.var, id, { status: 'skipped', values: {} });
    const discarded = revise(batch, batch.version, { status: 'cancelled' });
    return { batch: batchView(c.var, batchesOf(c.var).save(discarded)) };
  });

  // The checks come before the job is scheduled and the batch saved, so a refusal leaves the draft
  // as it was. The status is tested besides the version, so a batch already queued is refused even
  // when the caller names its current version.
  serve('POST sign/bulk/:id/send', creates, (c, { id, input }) => {
    if (!mayCreate(c.var)) throw forbidden();
    const batch = openBatch(c.var, id);
    if (batch.status !== 'draft') throw changedMeanwhile();
    const queued = revise(batch, input.version, { status: 'queued' });
    // Called for its refusal alone; the job fetches the template again for each row.
    checkedTemplateOf(c.var, batch);
    if (rowsOf(c.var).count({ batchId: id, status: 'pending' }) === 0)
      throw conflict('SIGN_BULK_EMPTY', 'No row of the list can be sent.');
    scheduleRows(c.var, id);
    return { batch: batchView(c.var, batchesOf(c.var).save(queued)) };
  });

  // Unlike cancelling, this acts on agreements already made, so a draft is refused with
  // `SIGN_BULK_NOT_SENT`.
  serve('POST sign/bulk/:id/remind', creates, (c, { id }) => ({
    batch: batchView(c.var, remindAll(c.var, openSentBatch(c.var, id))),
  }));

  serve('POST sign/bulk/:id/void', creates, (c, { id, input }) => ({
    batch: batchView(c.var, voidAll(c.var, openSentBatch(c.var, id), input.reason)),
  }));
}

/** Like the agreements that it makes. */
function maySee(caller: MemberContext, { createdBy }: StoredBatch): boolean {
  return createdBy === caller.account.id || may(caller, 'sign.admin');
}

/**
 * A caller who may not see the batch is told that it was not found, since “forbidden” would
 * confirm that it exists.
 */
function openBatch(caller: MemberContext, id: string): StoredBatch {
  const batch = batchesOf(caller).get(id);
  if (!maySee(caller, batch)) throw notFound();
  return batch;
}

function openSentBatch(caller: MemberContext, id: string): StoredBatch {
  const batch = openBatch(caller, id);
  if (!isSent(batch)) throw conflict('SIGN_BULK_NOT_SENT', 'This list has not been sent.');
  return batch;
}

/**
 * Queued and running batches count as sent, so they can be voided but no longer cancelled.
 */
function isSent({ status }: StoredBatch): boolean {
  return status !== 'draft' && status !== 'cancelled';
}

/**
 * Shared by send and cancel, which both lose when the other, or a second call of the same kind,
 * came first.
 */
function changedMeanwhile() {
  return conflict('VERSION_CONFLICT', 'This list was sent or discarded meanwhile.');
}
