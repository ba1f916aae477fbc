import type { RelyingRecord } from '#contracts/error-envelope.ts';
import { automationsOf } from '#service/areas/mail/automations/automation-records.ts';
import { campaignsOf } from '#service/areas/mail/campaigns/campaigns.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { contentOf } from './revisions.ts';
import { type StoredTemplate, templatesOf } from './templates.ts';

/** What goes out by itself: a scheduled campaign, or an automation that is switched on. */
type Sender = `${'campaign' | 'automation'} ${string}`;

interface FixedDesign {
  id: string;
  sender: Sender;
  templateId: string;
  /** As it was when somebody looked at it and let it go. */
  design: Partial<StoredTemplate>;
}

const fixedDesignsOf = companyCollection<FixedDesign>('mail/fixed-designs', {
  indexes: [['sender'], ['templateId']],
});

/** From here on an edit reaches readers only when somebody says so. What is fixed already stays. */
export function fixDesigns(
  company: CompanyContext,
  sender: Sender,
  templateIds: readonly (string | null)[],
): void {
  const fixed = fixedDesignsOf(company);
  for (const { id, templateId } of fixed.where({ sender }))
    if (!templateIds.includes(templateId)) fixed.remove(id);
  for (const templateId of templateIds) {
    const template = templatesOf(company).find(templateId ?? '');
    const id = `${sender} ${templateId}`;
    if (template && !fixed.find(id))
      fixed.save({ id, sender, templateId: template.id, design: sentBy(sender, template) });
  }
}

export function releaseDesigns(company: CompanyContext, sender: Sender): void {
  fixDesigns(company, sender, []);
}

/** What this sender sends by that template. Nothing for one that was archived. */
export function designFor(
  company: CompanyContext,
  sender: Sender,
  templateId: string | null,
): StoredTemplate | undefined {
  const template = templatesOf(company).find(templateId ?? '');
  if (!template || template.archived) return undefined;
  return { ...template, ...fixedDesignsOf(company).find(`${sender} ${templateId}`)?.design };
}

/** Who sends the template as it was when they were let go, and who of them an earlier one already. */
export function fixedSenders(company: CompanyContext, template: StoredTemplate) {
  const named = (fixed: readonly FixedDesign[]): RelyingRecord[] =>
    fixed.flatMap(({ sender }) => {
      const [kind, id = ''] = sender.split(' ');
      const found =
        kind === 'campaign' ? campaignsOf(company).find(id) : automationsOf(company).find(id);
      return found ? { name: found.name, link: `mail/${kind}s/${id}` } : [];
    });
  const fixed = fixedDesignsOf(company).where({ templateId: template.id });
  return {
    sentAsIs: named(fixed),
    sentAsBefore: named(fixed.filter((one) => isOutdated(one, template))),
  };
}

/** What this one sends as it was before its latest edits. */
export function editedSince(company: CompanyContext, sender: Sender): RelyingRecord[] {
  return fixedDesignsOf(company)
    .where({ sender })
    .filter((fixed) => isOutdated(fixed, templatesOf(company).get(fixed.templateId)))
    .map(({ templateId: id }) => ({
      name: templatesOf(company).get(id).name,
      link: `mail/templates/${id}/edit`,
    }));
}

export function sendLatest(company: CompanyContext, template: StoredTemplate): void {
  for (const fixed of fixedDesignsOf(company).where({ templateId: template.id }))
    fixedDesignsOf(company).save({ ...fixed, design: sentBy(fixed.sender, template) });
}

function isOutdated({ sender, design }: FixedDesign, template: StoredTemplate): boolean {
  return JSON.stringify(design) !== JSON.stringify(sentBy(sender, template));
}

/** A campaign has a subject of its own. */
function sentBy(sender: Sender, template: StoredTemplate): Partial<StoredTemplate> {
  const { subject, preheader, ...design } = contentOf(template);
  return sender.startsWith('campaign') ? design : { ...design, subject, preheader };
}
