/*
 * Takes in uploads and hands out the content of files. An upload passes the permission and body
 * checks, then those on its folder, link and classification; only then are its bytes kept and the
 * record written. A download opens the record as the caller first, so the rules for reading a
 * record also guard its content.
 */
import type { Hono } from 'hono';
import { FILE_CALLS } from '#contracts/files/file-calls.ts';
import { MAX_FILE_BYTES } from '#contracts/uploads.ts';
import { decodeBase64 } from '#service/bytes/base64.ts';
import { download } from '#service/bytes/download.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { takesBase64 } from '#service/frame/request-body.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { findKind, openRecord } from '#service/records/readable-records.ts';
import { addFile, contentOf, files, folders, isClearedFor } from './files.ts';

/** Lists, search, links, activity and new folders come with the kinds of record. */
export function serveFiles(company: Hono<ServiceEnv>): void {
  const serve = serving(company, FILE_CALLS);
  const takesFile = takesBase64(MAX_FILE_BYTES);

  serve('POST company/files', [requires('files.create'), takesFile], (c, { input }) => {
    const { base64, ...fields } = input;
    const { folderId, link, classification } = fields;
    // Called for its refusal alone: an unknown or unreadable folder stops the upload.
    if (folderId !== undefined) openRecord(c.var, folders, folderId);
    if (link) openRecord(c.var, findKind(c.var, link.type), link.id);
    // Left out, the classification becomes 'internal' in addFile, which needs no clearance.
    if (classification && !isClearedFor(c.var, classification)) {
      throw new Refusal(403, 'CLASSIFICATION_DENIED', 'You could not read this file yourself.');
    }
    // Comes after every check on the fields, so that an upload refused by them leaves no bytes
    // behind.
    const content = c.var.bytes.keep(decodeBase64(base64, MAX_FILE_BYTES));
    return addFile(c.var, { ...fields, content });
  });

  company.get('/company/files/:id/download', requires('files.read'), (c) => {
    const file = openRecord(c.var, files, c.req.param('id'));
    return download(c, { name: file.name, type: file.mime_type, content: contentOf(c.var, file) });
  });
}
