/*
 * Serves the calls for mail templates: listing, making, editing, sending on, archiving, testing,
 * history and export. Each route names the permission it needs, reads the template from the
 * company's collection and leaves the work to the modules for saving, history and fixed designs.
 * Stored templates go through `shownTemplate` before they are answered, and those opened for
 * editing also say who sends them and in which state.
 */
import { TEMPLATE_CALLS } from '#contracts/mail/design/template-calls.ts';
import type { MailTemplate, TemplateRevision } from '#contracts/mail/design/templates.ts';
import { canFillTemplate } from '#service/areas/mail/automations/running/send-email-step.ts';
import { sendTests } from '#service/areas/mail/delivery/test-mails.ts';
import { mailingCompanyOf } from '#service/areas/mail/delivery/writing.ts';
import { drawDesign } from '#service/areas/mail/design/render-mail.ts';
import { usableSender } from '#service/areas/mail/senders.ts';
import { mailSettingsOf } from '#service/areas/mail/settings/mail-settings.ts';
import { download } from '#service/bytes/download.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { conflict } from '#service/frame/refusals.ts';
import { takesJson } from '#service/frame/request-body.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen, revise } from '#service/frame/versions.ts';
import { matchesQuery } from '#service/records/listing.ts';
import { demandUnused } from '#service/records/relying-records.ts';
import { fixedSenders, sendLatest } from './fixed-designs.ts';
import { createTemplate, duplicateTemplate } from './new-template.ts';
import { getRevision, revisionsOf } from './revisions.ts';
import { restoreRevision, saveTemplate } from './saving.ts';
import { type StoredTemplate, shownTemplate, templatesOf } from './templates.ts';

/** A design may be 80 sections of pasted HTML, and have its code beside it. */
const MAX_TEMPLATE_BYTES = 8 * 1024 * 1024;

export function serveMailTemplates({ company }: AreaHost): void {
  const serve = serving(company, TEMPLATE_CALLS);
  const [reader, author] = [requires('marketing.read'), requires('marketing.create')];
  const editor = requires('marketing.update');
  // Only the calls that carry a design, create and save, get this larger limit.
  const large = takesJson(MAX_TEMPLATE_BYTES);

  serve('GET mail/templates', reader, (c, { input: { q, kind, category } }) => {
    const newest = { orderBy: 'updatedAt', descending: true } as const;
    // Archived templates are left out by the index; the text search runs afterwards over name and
    // subject.
    const found = templatesOf(c.var)
      .where({ archived: false, kind, category }, newest)
      .filter(({ name, subject }) => matchesQuery([name, subject], q));
    // Paging comes after the search, so that a page is filled with matches only.
    const page = pageOf(found, c.req.query());
    // A list item goes without its document and HTML, which may be megabytes each.
    const items = page.items.map(({ document: _, html: __, ...listed }) => shownTemplate(listed));
    return { ...page, items };
  });

  serve('POST mail/templates', [author, large], (c, { input }) =>
    shownTemplate(createTemplate(c.var, input)),
  );

  // Looks up by id alone, so an archived template can still be opened.
  serve('GET mail/templates/:id', reader, (c, { id }) => opened(c.var, templatesOf(c.var).get(id)));

  serve('PUT mail/templates/:id', [editor, large], (c, { id, input }) => {
    const { version, autosave, ...changes } = input;
    return opened(c.var, saveTemplate(c.var, id, { version, autosave }, changes));
  });

  // Sending on changes what readers get, so it asks for approval rights and not just for those of
  // an editor.
  serve('POST mail/templates/:id/send-latest', requires('marketing.approve'), (c, given) => {
    const template = templatesOf(c.var).get(given.id);
    // Both checks stand before `sendLatest`, so a refusal leaves the designs that are sent now as
    // they were.
    refuseUnseen({ version: template.version }, given.input);
    if (!canFillTemplate(c.var, template.id)) {
      throw conflict('AUTOMATION_UNKNOWN_VARIABLE', 'The template has a variable nothing fills.');
    }
    sendLatest(c.var, template);
    // Reads the fixed designs afresh, so the answer no longer lists these senders under
    // `sentAsBefore`.
    return opened(c.var, template);
  });

  serve('POST mail/templates/:id/duplicate', author, (c, { id }) =>
    shownTemplate(duplicateTemplate(c.var, id)),
  );

  serve('POST mail/templates/:id/archive', requires('marketing.delete'), (c, { id, input }) => {
    // `revise` only gives a changed copy. If the template is still in use, the next line throws
    // and nothing has been saved.
    const template = revise(templatesOf(c.var).get(id), input.version, { archived: true });
    demandUnused(c.var, { kind: 'mail-template', id });
    // The record stays in the store with its flag, and its history stays too.
    return { id: templatesOf(c.var).save(template).id };
  });

  serve('POST mail/templates/:id/test-send', editor, (c, { id, input: { to, contactId } }) => {
    // A test takes the template as it is saved now, even if a campaign or automation still sends
    // an earlier design.
    const template = templatesOf(c.var).get(id);
    const from = usableSender(c.var);
    if (!from) throw conflict('NO_SENDER', 'Verify a sender first: a test comes from the default.');
    const { replyTo } = mailSettingsOf(c.var);
    const { kind } = template;
    // The template itself serves as the design, and its id as the subject the mails belong to.
    const letter = { from, replyTo, design: template, kind, subjectId: id, contactId };
    return { deliveries: sendTests(c.var, to, letter) };
  });

  serve('GET mail/templates/:id/revisions', reader, (c, { id }) => {
    const newest = { orderBy: 'revision', descending: true } as const;
    // An id without history gives an empty list rather than an error.
    return { items: revisionsOf(c.var).where({ templateId: id }, newest).map(listedRevision) };
  });

  serve('GET mail/templates/:id/revisions/:revision', reader, (c, { id, revision }) =>
    getRevision(c.var, id, revision),
  );

  serve('POST mail/templates/:id/revisions/:revision/restore', editor, (c, { id, revision }) =>
    opened(c.var, restoreRevision(c.var, id, revision)),
  );

  // Registered directly and not through `serve`, because the answer is a file and not JSON.
  company.get('/mail/templates/:id/export', reader, (c) => {
    const template = templatesOf(c.var).get(c.req.param('id'));
    const company = mailingCompanyOf(c.var);
    // The HTML is drawn anew for both modes, so the file is the finished mail and not the stored
    // source.
    const { html } = drawDesign({ design: template, company, origin: c.var.origin });
    return download(c, { name: `${template.name}.html`, type: 'text/html', content: html });
  });
}

function opened(company: CompanyContext, template: StoredTemplate): MailTemplate {
  return { ...shownTemplate(template), ...fixedSenders(company, template) };
}

/**
 * Picks the fields by hand because the stored entries hold the whole content, which the type here
 * does not show; passed on as they are, they would all be sent.
 */
function listedRevision(revision: TemplateRevision): TemplateRevision {
  const { id, revision: number, createdAt, savedBy, mode } = revision;
  return { id, revision: number, createdAt, savedBy, mode };
}
