/*
 * Defines how a template is stored and what of it may be shown. `shownTemplate` drops the fields
 * that only the service needs.
 */
import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface StoredTemplate extends MailTemplate {
  archived: boolean;
  /** Whose save was the last. */
  editorId?: string | undefined;
}

/**
 * The index serves the list, which asks for unarchived templates by last update.
 */
export const templatesOf = companyCollection<StoredTemplate>('mail/templates', {
  indexes: [['archived', 'updatedAt']],
});

export function shownTemplate({
  archived: _,
  editorId: __,
  ...template
}: StoredTemplate): MailTemplate {
  return template;
}
