/*
 * Starts a contract for a deal by opening the envelope dialog with a title, the signers and links
 * to the deal and its customer. The signers come from the customer's contacts, which are loaded
 * first. Once the envelope exists, this dialog closes and the workspace goes on to the page that
 * prepares it.
 */
import { useCustomerApi } from '#business/customers/customer-hooks.ts';
import { signersOf } from '#business/customers/customer-rules.ts';
import { contractTitle } from '#business/customers/customer-texts.ts';
import type { Deal } from '#contracts/customers/customers.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { recordPath } from '#rules/records/record-paths.ts';
import type { NewEnvelopeDialogProps } from '#sign/new-envelope-dialog.tsx';

/**
 * The dialog's code is fetched through import() and only the type of its props is imported
 * directly.
 */
const NewEnvelopeDialog = lazyPage<'NewEnvelopeDialog', NewEnvelopeDialogProps>(
  () => import('#sign/new-envelope-dialog.tsx'),
  'NewEnvelopeDialog',
);

/** Opens once the contacts are there; without signers when they could not be loaded. */
export function ContractDialog({ deal, onClose }: { deal: Deal; onClose(): void }) {
  const { go } = useWorkspace();
  const api = useCustomerApi();
  const view = useResource(() => api.customer(deal.customer_id), [api, deal.customer_id]);
  // Only the first load holds the dialog back. To return null during a refresh would unmount it
  // and lose its state.
  if (view.state === 'loading' && !view.isRefreshing) return null;

  const context = {
    title: contractTitle(deal.name),
    links: [
      { type: 'deals', id: deal.id },
      { type: 'customers', id: deal.customer_id },
    ],
    signers: signersOf(view.data?.contacts ?? [], deal.contact_person_id),
  };

  function prepare(envelopeId: string) {
    onClose();
    go(`${recordPath('sign_envelopes', envelopeId)}/prepare`);
  }

  return (
    <PageBoundary>
      <NewEnvelopeDialog context={context} onClose={onClose} onCreated={prepare} />
    </PageBoundary>
  );
}
