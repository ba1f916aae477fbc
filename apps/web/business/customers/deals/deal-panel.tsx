/*
 * Shows one deal in a drawer: what can be started from it, its facts, and the form if it is open
 * and may be changed. The typed values are kept under a key and not in the form alone, so the
 * drawer can tell whether there are any and drop them when it is closed. A contract or a project
 * starts in a dialog of its own, while an invoice is left to the caller.
 */
import { FileSignature, FolderPlus, Receipt } from 'lucide-react';
import { useState } from 'react';
import { Amount, useCurrencies } from '#business/customers/amounts.tsx';
import { useCustomersText, useStageLabel } from '#business/customers/customer-texts.ts';
import { StartProject } from '#business/customers/parts.tsx';
import type { Deal, PipelineStage } from '#contracts/customers/customers.ts';
import type { Edits } from '#core/kit/forms/edits.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { LoadingLine } from '#core/resources/resource-view.tsx';
import { useStays } from '#core/resources/use-stays.ts';
import { useMay } from '#core/session/workspace.tsx';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { ContractDialog } from './contract-dialog.tsx';
import { DealForm, keptAsOf } from './deal-form.tsx';

export interface DealPanelProps {
  deal: Deal;
  stages: readonly PipelineStage[];
  onClose(): void;
  onChanged(): void;
  onOpenCustomer(id: string): void;
  /**
   * Left out where no invoice may be written, and the button goes with it.
   */
  onCreateInvoice?(deal: Deal): void;
}

export function DealPanel(props: DealPanelProps) {
  const { deal, stages, onClose, onChanged, onOpenCustomer } = props;
  const { c } = useCustomersText();
  const labelOf = useStageLabel();
  const { isSettled } = useCurrencies();
  // The form is given the same key, so this sees what is typed there.
  const [typed, setTyped] = useKeptState<Edits<object>>(keptAsOf(deal));
  const isEditable = useStays(useMay()('sales.update') && deal.status === 'open');
  const stage = stages.find(({ id }) => id === deal.stage_id);
  // Stands in for the stage's name when the deal's stage isn't among those given.
  const standing = { open: c('pipeline'), won: c('dealWon'), lost: c('dealLost') }[deal.status];

  /** Unlike a look at the customer, which leaves what was typed. */
  function close() {
    setTyped(undefined);
    onClose();
  }
  // Calls onClose and not close(), which would drop the typed values.
  function openCustomer() {
    onClose();
    onOpenCustomer(deal.customer_id);
  }

  // The drawer counts as begun once a field has a change. The form waits until the currencies are
  // settled, because its first values are written with their exponents: 9500 is 95.00 with two
  // decimals but 9.500 with three. A lost deal has no follow-ups, while an open one has them
  // before it is won.
  return (
    <Drawer
      isForm
      isBegun={Object.keys(typed?.changes ?? {}).length > 0}
      title={<bdi>{deal.name}</bdi>}
      eyebrow={stage ? labelOf(stage.name) : standing}
      closeLabel={c('close')}
      onClose={close}
    >
      {deal.status !== 'lost' && <FollowUps {...props} />}
      <DealFacts deal={deal} onOpenCustomer={openCustomer} />
      {isEditable && (isSettled ? <DealForm {...{ deal, onChanged, onClose }} /> : <LoadingLine />)}
    </Drawer>
  );
}

function FollowUps({ deal, onCreateInvoice }: DealPanelProps) {
  const { c } = useCustomersText();
  const may = useMay();
  // One value for both, so a contract and a project can't be started at the same time.
  const [starting, setStarting] = useState<'contract' | 'project' | null>(null);
  const close = () => setStarting(null);
  return (
    <>
      <div className="cu-line">
        {onCreateInvoice && (
          <SecondaryButton size="sm" icon={<Receipt />} onClick={() => onCreateInvoice(deal)}>
            {c('createInvoice')}
          </SecondaryButton>
        )}
        {may('sign.create') && (
          <SecondaryButton
            size="sm"
            icon={<FileSignature />}
            onClick={() => setStarting('contract')}
          >
            {c('sendContract')}
          </SecondaryButton>
        )}
        {may('projects.create') && (
          <SecondaryButton size="sm" icon={<FolderPlus />} onClick={() => setStarting('project')}>
            {c('createProjectFromDeal')}
          </SecondaryButton>
        )}
      </div>
      {starting === 'contract' && <ContractDialog deal={deal} onClose={close} />}
      {starting === 'project' && (
        <StartProject
          customerId={deal.customer_id}
          dealId={deal.id}
          name={deal.name}
          onClose={close}
        />
      )}
    </>
  );
}

function DealFacts({ deal, onOpenCustomer }: { deal: Deal; onOpenCustomer(): void }) {
  const { c, language } = useCustomersText();
  const { customer_name, closed_at, lost_reason } = deal;
  // Without a name there is no link, and the row is dropped below.
  const customer = customer_name && (
    <button type="button" className="cu-link" onClick={onOpenCustomer}>
      <bdi>{customer_name}</bdi>
    </button>
  );
  // The amount and the owner are elements, which count as a value whatever they show, so these
  // rows stay even for an amount of 0 or a deal without an owner.
  const items = [
    { label: c('customer'), value: customer },
    { label: c('value'), value: <Amount of={deal} /> },
    { label: c('owner'), value: <bdi>{deal.owner_name ?? c('noOwner')}</bdi> },
    {
      label: c('status'),
      value: closed_at && c('closedOn', { date: formatMediumDate(closed_at, language) }),
    },
    { label: c('reason'), value: lost_reason && <bdi>{lost_reason}</bdi> },
  ];
  // Drops the rows that have nothing to say, such as the status of a deal without a closing date
  // or the reason where none was given.
  return <KeyValueList items={items.filter(({ value }) => value)} />;
}
