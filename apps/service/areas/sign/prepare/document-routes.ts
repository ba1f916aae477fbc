/*
 * Serves the documents of a signing request: adding, ordering, removing and downloading them, and
 * telling which company files have been sent. The three changes open a draft, build a new one from
 * it and save that through `saveDraft`. `newDocument` turns bytes into a stored document, both for
 * an upload here and for a request that starts from a company file.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { DRAFT_CALLS, type FileSignStatus } from '#contracts/sign/draft-calls.ts';
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { maySee, openEnvelope } from '#service/areas/sign/envelope/access.ts';
import { demandContent, documentIn, readUnchanged } from '#service/areas/sign/envelope/content.ts';
import { envelopesOf, type StoredDocument } from '#service/areas/sign/envelopes.ts';
import { readPdf } from '#service/areas/sign/pdf/read-pdf.ts';
import { download } from '#service/bytes/download.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { takesBase64 } from '#service/frame/request-body.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { edits, openDraft, saveDraft } from './draft-changes.ts';

export function serveDocuments(company: Hono<ServiceEnv>): void {
  const serve = serving(company, DRAFT_CALLS);
  const takesPdf = takesBase64(SIGN_LIMITS.maxPdfBytes);
  const reads = requires('sign.read');

  serve('POST sign/envelopes/:id/documents/upload', [edits, takesPdf], async (c, { id, input }) => {
    const draft = openDraft(c.var, id);
    // Comes before the PDF is read, so a full draft costs no parsing and stores no bytes.
    if (draft.documents.length >= SIGN_LIMITS.maxDocuments)
      throw conflict('SIGN_TOO_MANY_DOCUMENTS', 'This request cannot hold more documents.');
    const document = await newDocument(c.var, input.name, Buffer.from(input.base64, 'base64'));
    return saveDraft(c.var, { ...draft, documents: [...draft.documents, document] });
  });

  serve('PUT sign/envelopes/:id/documents/order', edits, (c, { id, input: { version, order } }) => {
    const draft = openDraft(c.var, id, version);
    // With the lengths equal, a repeated id must push another one out: for documents a and b, the
    // order a, a has the right length but lacks b.
    const namesEachOnce =
      order.length === draft.documents.length &&
      draft.documents.every((document) => order.includes(document.id));
    if (!namesEachOnce) throw invalid('The order must name every document once.');
    return saveDraft(c.var, { ...draft, documents: order.map((one) => documentIn(draft, one)) });
  });

  serve('DELETE sign/envelopes/:id/documents/:documentId', edits, (c, { id, documentId }) => {
    const draft = openDraft(c.var, id);
    // The document is looked up in the draft as it was, since the saved one no longer has it. Its
    // fields go as well, or they would name a document that is gone.
    c.var.bytes.remove(documentIn(draft, documentId).source);
    return saveDraft(c.var, {
      ...draft,
      documents: draft.documents.filter((document) => document.id !== documentId),
      fields: draft.fields.filter((field) => field.documentId !== documentId),
    });
  });

  // Answers with the file itself, so it is registered on the router directly and not through
  // `serve`.
  company.get('/sign/envelopes/:id/documents/:documentId/source', reads, (c) => {
    const envelope = openEnvelope(c.var, c.req.param('id'));
    demandContent(envelope);
    const { name, source } = documentIn(envelope, c.req.param('documentId'));
    return download(c, { name, type: 'application/pdf', content: readUnchanged(c.var, source) });
  });

  serve('GET sign/file-statuses', reads, (c) => ({ items: fileStatusesFor(c.var) }));
}

/** The request keeps its turn while the file is read: a tenth of a second for the most pages. */
export async function newDocument(
  company: CompanyContext,
  name: string,
  content: Buffer,
): Promise<StoredDocument> {
  // Reading comes first, so a PDF that is refused throws before any of its bytes are kept.
  const pages = await readPdf(content);
  return {
    id: randomUUID(),
    name,
    pages,
    source: company.bytes.keep(content),
    final: null,
    // A digital signature says which bytes it covers, and is never packed.
    isSignedFile: content.includes('/ByteRange'),
  };
}

/**
 * A file may be in several requests. They are walked in the order of `updatedAt`, and a later one
 * overwrites an earlier one in the map, so each file has one status in the answer.
 */
function fileStatusesFor(caller: MemberContext): FileSignStatus[] {
  const newest = new Map<string, FileSignStatus>();
  for (const envelope of envelopesOf(caller).where({}, { orderBy: 'updatedAt' })) {
    const { status, documents } = envelope;
    // A request that the caller may not see is left out, so its status does not leak through a
    // file they can open.
    if (status === 'draft' || !maySee(caller, envelope)) continue;
    for (const { fileId } of documents) if (fileId) newest.set(fileId, { fileId, status });
  }
  return [...newest.values()];
}
