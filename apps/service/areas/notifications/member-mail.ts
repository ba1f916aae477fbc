import { sendOut } from '#service/areas/outbox/outbox.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { findMember } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** `path` is relative to the company's home. Whoever has left the company gets nothing. */
export function mailMember(
  company: CompanyContext,
  accountId: string,
  { path = '', ...words }: { subject: string; text: string; path?: string | undefined },
): void {
  if (!findMember(company, accountId)) return;
  const { slug } = companiesIn(company).get(company.organizationId);
  const to = accountsIn(company).get(accountId).email;
  sendOut(company, {
    channel: 'mail',
    to,
    ...words,
    link: `${company.origin}/app/${slug}/${path}`,
  });
}
