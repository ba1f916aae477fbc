/*
 * Serves an envelope's documents, its certificate and its evidence archive as files. Each route
 * opens the envelope under its own action name, makes the content and hands it over with a file
 * name and type. The archive asks for the export permission, the other two for reading.
 */
import type { Hono } from 'hono';
import { openEnvelope } from '#service/areas/sign/envelope/access.ts';
import { demandContent, documentIn, readUnchanged } from '#service/areas/sign/envelope/content.ts';
import { documentSoFar } from '#service/areas/sign/envelope/drawn-document.ts';
import { signedName } from '#service/areas/sign/envelope/signed-copies.ts';
import { download } from '#service/bytes/download.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { certificateOf } from './certificate.ts';
import { evidenceArchiveOf } from './evidence-archive.ts';

export function serveDownloads(company: Hono<ServiceEnv>): void {
  const reads = requires('sign.read');

  company.get('/sign/envelopes/:id/documents/:documentId/final', reads, async (c) => {
    const { id, documentId } = c.req.param();
    // Opened twice on purpose: a refusal for missing content must come before the envelope is
    // opened under 'download'.
    demandContent(openEnvelope(c.var, id));
    const envelope = openEnvelope(c.var, id, 'download');
    // A finished document is read from storage and gets its signed name. Otherwise the file is
    // drawn now and keeps its plain name.
    const document = documentIn(envelope, documentId);
    // Until all have signed, the sender reads what those before have entered.
    const [name, content] = document.final
      ? [signedName(document.name), readUnchanged(c.var, document.final)]
      : [document.name, await documentSoFar(c.var, envelope, document)];
    return download(c, { name, type: 'application/pdf', content });
  });

  company.get('/sign/envelopes/:id/certificate', reads, async (c) => {
    const envelope = openEnvelope(c.var, c.req.param('id'), 'download_certificate');
    // Named by the reference, so the title does not appear in the file name.
    const name = `${envelope.reference}-certificate.pdf`;
    const content = await certificateOf(c.var, envelope);
    return download(c, { name, type: 'application/pdf', content });
  });

  company.get('/sign/envelopes/:id/evidence-package', requires('sign.export'), async (c) => {
    const envelope = openEnvelope(c.var, c.req.param('id'), 'download_evidence');
    const name = `${envelope.reference}-evidence.zip`;
    const content = await evidenceArchiveOf(c.var, envelope);
    return download(c, { name, type: 'application/zip', content });
  });
}
