import { mailText } from '#rules/texts/bidi.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import type { StoredInvoice } from '#service/areas/finance/finance-records.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { activeMembers, findMember, permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';

const TITLES = defineTexts({ draft: ['Draft invoice {number}', 'مسودة الفاتورة {number}'] });

const linkTo = ({ id }: StoredInvoice) => `finance?tab=invoices&invoice=${id}`;

/** Whoever may not issue a draft leaves it to those who may, and these have to know of it. */
export function tellApprovers(author: MemberContext, draft: StoredInvoice): void {
  if (may(author, 'sales.approve')) return;
  const approvers = activeMembers(author).filter((member) =>
    permissionsOf(author, member).includes('sales.approve'),
  );
  notify(
    author,
    approvers.map(({ accountId }) => accountId),
    {
      kind: 'approval_requested',
      title: mailText(TITLES, author.company.locale, 'draft', { number: draft.number }),
      link: linkTo(draft),
    },
  );
}

export function tellOfOverdue(company: CompanyContext, invoice: StoredInvoice): void {
  const author = invoice.created_by && findMember(company, invoice.created_by);
  if (!author || !permissionsOf(company, author).includes('sales.read')) return;
  const news = { kind: 'invoice_overdue', title: invoice.number, link: linkTo(invoice) };
  notify(company, [author.accountId], news);
}
