/*
 * Gathers the complete content of a mail for one variant of a campaign. Subject, sender and
 * template come from the variant, the rest from the campaign, and the company's settings fill in
 * what the campaign leaves open.
 */
import type { StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import type { CampaignVariant } from '#service/areas/mail/campaigns/preparing/checks.ts';
import type { MailContent } from '#service/areas/mail/delivery/deliver.ts';
import { usableSender } from '#service/areas/mail/senders.ts';
import { mailSettingsOf } from '#service/areas/mail/settings/mail-settings.ts';
import { designFor } from '#service/areas/mail/templates/fixed-designs.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** Everything that one variant says, with nothing left that a later edit could change. */
export function contentOf(
  company: CompanyContext,
  { id, preheader, replyTo, tracking }: StoredCampaign,
  { subject, senderId, templateId }: CampaignVariant,
): MailContent | undefined {
  const sender = senderId ? usableSender(company, senderId) : undefined;
  // A launch releases the designs under this key, so it has to build its contents before that.
  const template = designFor(company, `campaign ${id}`, templateId);
  // The callers decide what this means: a test and a launch refuse it with different conflicts.
  if (!sender || !template) return undefined;
  const { mode, document, html, direction } = template;
  const settings = mailSettingsOf(company);
  // Tracking is taken as a whole: a campaign with its own never mixes it with the settings.
  return {
    from: { name: sender.name, email: sender.email },
    replyTo: replyTo ?? settings.replyTo,
    design: { mode, document, html, direction, subject, preheader },
    tracking: tracking ?? { opens: settings.openTracking, clicks: settings.clickTracking },
  };
}
