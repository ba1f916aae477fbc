import { TEMPLATE_CALLS } from '#contracts/mail/template-calls.ts';
import type { MailTemplate } from '#contracts/mail/templates.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { type StoredTemplate, templatesOf } from './templates.ts';

export function serveMailTemplates({ company }: AreaHost): void {
  const serve = serving(company, TEMPLATE_CALLS);
  const reader = requires('marketing.read');

  serve('GET mail/templates', reader, (c) => {
    const newest = { orderBy: 'updatedAt', descending: true } as const;
    const page = templatesOf(c.var).page({ archived: false }, newest, c.req.query());
    return { ...page, items: page.items.map(shownTemplate) };
  });

  serve('GET mail/templates/:id', reader, (c, { id }) => shownTemplate(templatesOf(c.var).get(id)));
}

function shownTemplate({ archived: _, ...template }: StoredTemplate): MailTemplate {
  return template;
}
