/*
 * Creates drafts, changes their settings and fields, and sends them; the routes for documents,
 * recipients, identity and requested files are attached here too. A change opens the draft, checks
 * the input against it and saves a copy, so a refusal leaves the stored draft as it was. Sending
 * goes through `takeStep` instead, after the personal details have been filled in.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { DRAFT_CALLS } from '#contracts/sign/draft-calls.ts';
import type { SignField } from '#contracts/sign/sign.ts';
import { takesFields } from '#rules/sign/ready-to-send-rules.ts';
import { contentOf, files, folders } from '#service/areas/files/files.ts';
import { mayCreate } from '#service/areas/sign/envelope/access.ts';
import { createDraft, emptyField } from '#service/areas/sign/envelope/drafts.ts';
import { recordEvent } from '#service/areas/sign/envelope/history.ts';
import { withPersonDetails } from '#service/areas/sign/envelope/person-details.ts';
import { envelopeFor } from '#service/areas/sign/envelope/views.ts';
import type { StoredEnvelope } from '#service/areas/sign/envelopes.ts';
import { demandWritable } from '#service/areas/sign/pdf/demand-writable.ts';
import { takeStep } from '#service/areas/sign/sending/envelope-steps.ts';
import { forbidden, invalid } from '#service/frame/refusals.ts';
import { takesJson } from '#service/frame/request-body.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { findKind, openRecord } from '#service/records/readable-records.ts';
import { newDocument, serveDocuments } from './document-routes.ts';
import { demandAllowedMethod, edits, openDraft, saveDraft } from './draft-changes.ts';
import { serveIdentity } from './identity-routes.ts';
import { serveRecipients } from './recipient-routes.ts';
import { serveRequestedFiles } from './requested-file-routes.ts';

/** Room for the most fields, each a dropdown with the most options. */
const MAX_FIELDS_BYTES = 4 * 1024 * 1024;

export function serveDrafts(company: Hono<ServiceEnv>): void {
  const serve = serving(company, DRAFT_CALLS);
  serveDocuments(company);
  serveRecipients(company);
  serveIdentity(company);
  serveRequestedFiles(company);

  serve('POST sign/envelopes', requires('sign.create'), async (c, { input }) => {
    if (!mayCreate(c.var)) throw forbidden();
    const { fileId, ...fields } = input;
    // The folder and the links are opened for the refusal alone: an id that the caller may not
    // read ends the request before anything is created.
    if (fields.folderId) openRecord(c.var, folders, fields.folderId);
    for (const { type, id } of fields.links) openRecord(c.var, findKind(c.var, type), id);
    const file = fileId && openRecord(c.var, files, fileId);
    // Without a file this is undefined, and spreading it below adds nothing. With one, the draft
    // starts with that document and remembers its `fileId`, by which the file's status is found
    // later.
    const fromFile = file && {
      documents: [
        {
          ...(await newDocument(c.var, file.name, c.var.bytes.read(contentOf(c.var, file)))),
          fileId,
        },
      ],
      ...(file.classification === 'restricted' && { classification: file.classification }),
    };
    // `fromFile` comes last, so a restricted file makes the request restricted whatever the input
    // says. Another classification is not carried over.
    const draft = createDraft(c.var, c.var.account.id, { ...fields, ...fromFile });
    return { envelope: envelopeFor(c.var, draft) };
  });

  // `version` is split off, so that it serves the check in `openDraft` and is not written over the
  // draft's own with the other changes.
  serve('PATCH sign/envelopes/:id', edits, (c, { id, input: { version, ...changes } }) => {
    const draft = openDraft(c.var, id, version);
    demandAllowedMethod(c.var, changes.authMethod);
    return saveDraft(c.var, { ...draft, ...changes });
  });

  serve('PUT sign/envelopes/:id/options', edits, (c, { id, input }) => {
    const { version, allowDelegation } = input;
    const draft = openDraft(c.var, id, version);
    // Recorded after `openDraft` has accepted the caller and the version, so a refused change
    // leaves no event.
    recordEvent(c.var, id, 'envelope.options_set', { summary: { allowDelegation } });
    return saveDraft(c.var, { ...draft, allowDelegation });
  });

  const takesAllFields = takesJson(MAX_FIELDS_BYTES);
  serve('PUT sign/envelopes/:id/fields', [edits, takesAllFields], async (c, { id, input }) => {
    const draft = openDraft(c.var, id, input.version);
    // A field that is sent back keeps its id; a new one gets its own. The input replaces the whole
    // list, so a field left out is removed.
    const fields = input.fields.map((field) => ({ ...field, id: field.id ?? randomUUID() }));
    // A set drops repeats: the ids a, b, a leave two for three fields.
    if (new Set(fields.map((field) => field.id)).size < fields.length)
      throw invalid('Two fields have the same id.');
    if (!fields.every((field) => belongsTo(draft, field)))
      throw invalid('A field names a page or a recipient that this request does not have.');
    // The options of all fields are tested as one text, as only their letters matter. A letter
    // that cannot be written is refused now, before the PDF has to be drawn.
    await demandWritable(fields.flatMap(({ options }) => options).join(''));
    return saveDraft(c.var, { ...draft, fields: fields.map(emptyField) });
  });

  serve('POST sign/envelopes/:id/send', edits, async (c, { id, input }) => {
    const draft = openDraft(c.var, id, input.version);
    // A language given with the sending wins over the one in the draft.
    const senderLocale = input.senderLocale ?? draft.senderLocale;
    const filled = await withPersonDetails(c.var, draft);
    const sent = takeStep(c.var, { ...filled, senderLocale }, { kind: 'send' });
    return { envelope: envelopeFor(c.var, sent) };
  });
}

/**
 * Pages count from zero, so a document of one page accepts page 0 and refuses page 1. The
 * recipient must be in this draft and be of a kind that takes fields.
 */
function belongsTo(draft: StoredEnvelope, { documentId, page, recipientId }: SignField): boolean {
  return (
    draft.documents.some(({ id, pages }) => id === documentId && page < pages.length) &&
    draft.recipients.some((recipient) => recipient.id === recipientId && takesFields(recipient))
  );
}
