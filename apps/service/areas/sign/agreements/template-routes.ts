/*
 * Serves the calls that make, change, delete and use agreement templates. Content is not sent by
 * the client but taken from an existing envelope through contentFrom, both for a new template and
 * when an old one gets new content. Template records and the bytes of their documents are kept
 * apart, so whoever replaces or deletes a template must also call removeDocuments. Using a
 * template leaves it as it is and answers with the new draft envelope.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { AGREEMENT_CALLS } from '#contracts/sign/agreement-calls.ts';
import { mayCreate, openEnvelope } from '#service/areas/sign/envelope/access.ts';
import { demandContent } from '#service/areas/sign/envelope/content.ts';
import { envelopeAnswer } from '#service/areas/sign/envelope/views.ts';
import {
  draftFromTemplate,
  type TemplateContent,
  templateContentOf,
  templatesOf,
  templateView,
} from '#service/areas/sign/templates.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';

export function serveTemplates(company: Hono<ServiceEnv>): void {
  const serve = serving(company, AGREEMENT_CALLS);

  // The content is spread first, so the id, name and other values set here win over any of the
  // same name in it.
  serve('POST sign/templates', requires('sign.create'), (c, { input }) => {
    const template = templatesOf(c.var).save({
      ...contentFrom(c.var, input.envelopeId),
      id: randomUUID(),
      name: input.name,
      description: input.description,
      version: 1,
      createdBy: c.var.account.id,
      updatedAt: timestamp(c.var.clock),
    });
    return { template: templateView(template) };
  });

  serve('PATCH sign/templates/:id', requires('sign.update'), (c, { id, input }) => {
    // version and fromEnvelopeId are split off so that neither is written as one of the template's
    // words.
    const { version, fromEnvelopeId, ...words } = input;
    const before = templatesOf(c.var).get(id);
    const revised = revise(before, version, { ...words, updatedAt: timestamp(c.var.clock) });
    // Without an envelope the content is undefined, and spreading it below changes nothing: the
    // template keeps its documents.
    const content = fromEnvelopeId ? contentFrom(c.var, fromEnvelopeId) : undefined;
    // The old bytes go only after the new content has been obtained. If contentFrom refuses, the
    // template still has its documents.
    if (content) removeDocuments(c.var, before);
    return { template: templateView(templatesOf(c.var).save({ ...revised, ...content })) };
  });

  serve('DELETE sign/templates/:id', requires('sign.delete'), (c, { id }) => {
    const template = templatesOf(c.var).find(id);
    // The record names the sources of its documents, so it must be read before it is removed.
    if (template) removeDocuments(c.var, template);
    templatesOf(c.var).remove(id);
    return { deleted: true };
  });

  serve('POST sign/templates/:id/use', requires('sign.create'), (c, { id, input }) => {
    // A second condition on top of the sign.create permission that the route requires.
    if (!mayCreate(c.var)) throw forbidden();
    const draft = draftFromTemplate(c.var, templatesOf(c.var).get(id), {
      senderId: c.var.account.id,
      people: input.recipients,
      title: input.title,
    });
    return envelopeAnswer(c.var, draft);
  });
}

/**
 * Opens the envelope twice: a plain opening for demandContent, then one for the action
 * 'save_template'. A refusal over the content thus comes before one over the action.
 */
function contentFrom(caller: MemberContext, envelopeId: string): TemplateContent {
  demandContent(openEnvelope(caller, envelopeId));
  const envelope = openEnvelope(caller, envelopeId, 'save_template');
  // Nobody could use a template without a role.
  if (envelope.recipients.length === 0)
    throw conflict('SIGN_NO_RECIPIENTS', 'Add at least one recipient.');
  return templateContentOf(caller, envelope);
}

/**
 * Removes the bytes only; the record that names them is left to the caller.
 */
function removeDocuments({ bytes }: MemberContext, { documents }: TemplateContent): void {
  for (const { source } of documents) bytes.remove(source);
}
