import { randomUUID } from 'node:crypto';
import type { TestDelivery } from '#contracts/mail/campaigns/campaigns.ts';
import { contactsOf } from '#service/areas/mail/audience/contacts/contacts.ts';
import { mergeValuesOf } from '#service/areas/mail/audience/contacts/merge-values.ts';
import { sendingStandingOf } from '#service/areas/mail/sending-standing.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { forbidden } from '#service/frame/refusals.ts';
import { deliver, type MailContent } from './deliver.ts';

interface TestMail extends Omit<MailContent, 'tracking'> {
  kind: 'marketing' | 'transactional';
  /** Of the template or campaign that is tried. */
  subjectId: string;
  /** Whose values the tags show, whoever gets the mail. */
  contactId?: string | undefined;
}

/** To addresses that a member typed in, to look at a design. They count in no figures. */
export function sendTests(
  company: CompanyContext,
  addresses: readonly string[],
  { kind, subjectId, contactId, ...content }: TestMail,
): TestDelivery[] {
  if (sendingStandingOf(company).suspension) throw forbidden('This company’s mail is suspended.');
  const values = contactId && mergeValuesOf(contactsOf(company).get(contactId));
  const test = { source: `test ${subjectId}`, kind, isTest: true } as const;
  const letter = {
    ...content,
    values: { ...values, ...content.values },
    keepsTags: !values,
    tracking: { opens: false, clicks: false },
  };
  return [...new Set(addresses)].map((to) => {
    const { status, errorCode } = deliver(
      company,
      { ...test, id: randomUUID(), email: to },
      letter,
    );
    return { to, status, ...(errorCode && { reason: errorCode }) };
  });
}
