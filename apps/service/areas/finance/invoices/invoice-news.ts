import { isInvoiceSendable } from '#rules/finance/open-and-overdue-invoices.ts';
import { invoices, type StoredInvoice } from '#service/areas/finance/finance-records.ts';
import { tellHeirs } from '#service/areas/hr/heirs.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { type Member, membersWith } from '#service/directory/members.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';

const linkTo = ({ id }: StoredInvoice) => `finance?tab=invoices&invoice=${id}`;

/** Whoever may not issue a draft leaves it to those who may, and these have to know of it. */
export function tellApprovers(author: MemberContext, draft: StoredInvoice): void {
  if (may(author, 'sales.approve')) return;
  notify(author, issuersIn(author), {
    kind: 'approval_requested',
    title: { says: 'draftInvoice', about: draft.number },
    link: linkTo(draft),
  });
}

/** Whoever wrote it; and once they have left, or see no invoices any more, those who issue them. */
export function tellOfOverdue(company: CompanyContext, invoice: StoredInvoice): void {
  const readers = membersWith(company, 'sales.read').map(({ accountId }) => accountId);
  const author = readers.find((id) => id === invoice.created_by);
  const news = { kind: 'invoice_overdue', title: invoice.number, link: linkTo(invoice) };
  notify(company, author ? [author] : issuersIn(company), news);
}

/** Their drafts and what is owed on their invoices is looked after by those who issue them. */
export function passOnInvoices(company: CompanyContext, leaver: Member): void {
  const left = openInvoicesOf(company, leaver).map((invoice) => ({
    name: invoice.number,
    link: linkTo(invoice),
  }));
  tellHeirs(company, leaver, issuersIn(company), left, 'finance?tab=invoices', {
    heldWith: ['sales.read'],
  });
}

export function openInvoicesOf(company: CompanyContext, { accountId }: Member): StoredInvoice[] {
  return invoices
    .all(company)
    .filter((invoice) => invoice.created_by === accountId && isInvoiceSendable(invoice));
}

function issuersIn(company: CompanyContext): string[] {
  return membersWith(company, 'sales.approve').map(({ accountId }) => accountId);
}
