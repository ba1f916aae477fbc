/*
 * Serves the three calls of a contact import: upload, commit and look-up. The upload reads the
 * file and stores a job with everything the member needs to decide, along with the file itself.
 * The commit checks those decisions against the job, marks it as running and schedules the work,
 * so its answer comes before the result; the look-up tells how far the job is. All three need the
 * same permission.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { CONTACT_IMPORT_CALLS } from '#contracts/mail/audience/contact-import-calls.ts';
import type { ImportJob } from '#contracts/mail/audience/contact-imports.ts';
import { MAX_CONTACT_IMPORT_BYTES } from '#contracts/uploads.ts';
import { attributesOf } from '#service/areas/mail/audience/contacts/attributes.ts';
import { isListInUse } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { decodeBase64 } from '#service/bytes/base64.ts';
import { timestamp } from '#service/frame/clock.ts';
import { conflict, invalid, Refusal } from '#service/frame/refusals.ts';
import { takesBase64 } from '#service/frame/request-body.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { answersByColumn } from './column-answers.ts';
import { suggestMapping } from './column-mapping.ts';
import { importing } from './importing.ts';
import { forgetAbandoned, importsOf, type StoredImport, sheetOf } from './imports.ts';

const PREVIEW_ROWS = 5;

export function serveImports(company: Hono<ServiceEnv>): void {
  const serve = serving(company, CONTACT_IMPORT_CALLS);
  const creates = requires('marketing.create');

  serve('POST mail/imports', [creates, takesBase64(MAX_CONTACT_IMPORT_BYTES)], (c, { input }) => {
    forgetAbandoned(c.var);
    const content = decodeBase64(input.base64, MAX_CONTACT_IMPORT_BYTES);
    const sheet = sheetOf(content);
    // Checked before anything is saved, so a file with only a header leaves no job behind.
    if (sheet.rows.length === 0) {
      throw new Refusal(400, 'IMPORT_EMPTY', 'There are no rows below the header.');
    }
    const job = importsOf(c.var).save({
      id: randomUUID(),
      fileName: input.fileName,
      createdAt: timestamp(c.var.clock),
      columns: sheet.columns,
      suggestedMapping: suggestMapping(sheet, attributesOf(c.var).all()),
      columnAnswers: answersByColumn(sheet),
      preview: sheet.rows.slice(0, PREVIEW_ROWS),
      totalRows: sheet.rows.length,
      status: 'uploaded',
      file: c.var.bytes.keep(content),
      options: null,
    });
    return shown(job);
  });

  serve('POST mail/imports/:id/commit', creates, (c, { id, input }) => {
    const job = importsOf(c.var).get(id);
    // A job leaves `uploaded` once, so a second commit cannot import the same file again. The
    // checks that follow change nothing: after a refusal the job can still be committed.
    if (job.status !== 'uploaded') {
      throw conflict('IMPORT_STARTED', 'This import was started before.');
    }
    if (input.listId && !isListInUse(c.var, input.listId))
      throw conflict('MAIL_LIST_GONE', 'The list was archived.');
    // Counted over the job's own columns, so a mapping for a column that the file lacks does not
    // help. None and two are both refused.
    const emails = job.columns.filter((column) => input.mapping[column] === 'email');
    if (emails.length !== 1) throw invalid('mapping: one column must hold the addresses');
    // Without a column, one meaning holds for all rows, and there is nothing to check.
    const { column } = input.wantsMail ?? {};
    if (column !== undefined && !job.columns.includes(column))
      throw invalid('wantsMail: no such column');
    // Saved before scheduling, so that the job already has its options and its new status when the
    // work begins at row 0.
    const started = importsOf(c.var).save({ ...job, options: input, status: 'running' });
    importing.schedule(c.var, { importId: id, from: 0 });
    return shown(started);
  });

  serve('GET mail/imports/:id', creates, (c, { id }) => shown(importsOf(c.var).get(id)));
}

/**
 * Takes off what stays inside the service, above all the kept file and the options; the rest is
 * the answer.
 */
function shown({ fileName, createdAt, file, options, ...job }: StoredImport): ImportJob {
  return job;
}
