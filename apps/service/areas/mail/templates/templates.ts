import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface StoredTemplate extends MailTemplate {
  archived: boolean;
}

export const templatesOf = companyCollection<StoredTemplate>('mail/templates', {
  indexes: [['archived', 'updatedAt']],
});

export function shownTemplate({ archived: _, ...template }: StoredTemplate): MailTemplate {
  return template;
}
