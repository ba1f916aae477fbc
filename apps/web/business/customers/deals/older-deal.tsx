/*
 * Opens the panel for a deal known only by its id. The deal's record is read first, its
 * customer_id then leads to the customer's record, and the two names the panel needs are added
 * from there and from the members.
 */
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useActiveMembers } from '#core/kit/forms/use-active-members.ts';
import { useCompanyRecord } from '#core/resources/company-records.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { DealPanel, type DealPanelProps } from './deal-panel.tsx';

/** The board holds what was closed this month, but a search also finds what was closed before. */
export function OlderDeal({ id, ...panel }: Omit<DealPanelProps, 'deal'> & { id: string }) {
  const { organizationId } = useWorkspace();
  const mayReadCustomers = useMay()('crm.read');
  const members = useActiveMembers();
  const { record: deal, error } = useCompanyRecord(organizationId, 'deals', id);
  // Null until the deal is there, and for good if the user may not read customers; the panel then
  // gets no customer name.
  const customerId = (mayReadCustomers && deal?.customer_id) || null;
  const { record: customer } = useCompanyRecord(organizationId, 'customers', customerId);
  if (!deal) return <InlineError error={error} reveals />;
  // Anyone not found, such as an owner who is no longer an active member, becomes null.
  const names = {
    customer_name: customer?.name ?? null,
    owner_name: members.find(({ userId }) => userId === deal.owner_user_id)?.name ?? null,
  };
  return <DealPanel {...panel} deal={{ ...deal, ...names }} />;
}
