import type { Hono } from 'hono';
import { openEnvelope } from '#service/areas/sign/envelope/access.ts';
import { demandContent } from '#service/areas/sign/prepare/document-routes.ts';
import { download } from '#service/bytes/download.ts';
import { notFound } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { certificateOf } from './certificate.ts';
import { evidenceArchiveOf } from './evidence-archive.ts';
import { signedName } from './signed-copies.ts';

export function serveDownloads(company: Hono<ServiceEnv>): void {
  const reads = requires('sign.read');

  company.get('/sign/envelopes/:id/documents/:documentId/final', reads, (c) => {
    const { id, documentId } = c.req.param();
    demandContent(openEnvelope(c.var, id));
    const { documents } = openEnvelope(c.var, id, 'download');
    const document = documents.find((one) => one.id === documentId);
    if (!document?.final) throw notFound();
    const name = signedName(document.name);
    return download(c, { name, type: 'application/pdf', content: document.final });
  });

  company.get('/sign/envelopes/:id/certificate', reads, async (c) => {
    const envelope = openEnvelope(c.var, c.req.param('id'), 'download_certificate');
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
