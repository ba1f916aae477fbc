import type { Customer } from '#contracts/customers/customers.ts';
import type { Invoice, PublicInvoiceView } from '#contracts/finance/finance.ts';
import { customers } from '#service/areas/customers/customers.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

type Addressee = PublicInvoiceView['customer'];

const addresseesOf = companyCollection<{ id: string; addressee: Addressee; issuer?: string }>(
  'invoice-addressees',
);

/** An issued invoice stays as it was issued, whatever becomes of the customer's record or our name. */
export function fixParties(company: CompanyContext, invoice: Invoice): void {
  addresseesOf(company).save({
    id: invoice.id,
    addressee: addresseeOf(company, invoice),
    issuer: issuerOf(company, invoice),
  });
}

export function issuerOf(company: CompanyContext, { id }: Invoice): string {
  const fixed = addresseesOf(company).find(id)?.issuer;
  return fixed ?? companiesIn(company).get(company.organizationId).name;
}

export function addresseeOf(company: CompanyContext, invoice: Invoice): Addressee {
  const fixed = addresseesOf(company).find(invoice.id);
  if (fixed) return fixed.addressee;
  const customer = customers.find(company, invoice.customer_id);
  return {
    name: customer?.legal_name ?? customer?.name ?? '—',
    address: customer && postalAddressOf(customer),
    taxNumber: customer?.tax_number ?? undefined,
  };
}

/** The city is a field of its own, and is often typed into the address too. */
function postalAddressOf({ address, city }: Customer): string | undefined {
  const lines = city && address?.includes(city) ? [address] : [address, city];
  return lines.filter(Boolean).join('\n') || undefined;
}
