/*
 * Shows one customer in a side panel. It loads the customer record and a separate 360 view, and a
 * render callback lays out the sections once it is handed the record. The version numbers and
 * callbacks come from the caller and are passed down to the sections that need them, while
 * permissions decide which sections are mounted and which can be edited. News and edits made in
 * the profile section reload both loads together, so the hero, the summary and the timeline keep
 * in step.
 */
import { Handshake, Receipt } from 'lucide-react';
import { AskAiluneButton } from '#assistant/ask-ailune-button.tsx';
import { ArchivedChip, KindChip } from '#business/customers/customer-chips.tsx';
import { useCustomer360, useCustomerApi } from '#business/customers/customer-hooks.ts';
import { dialLink } from '#business/customers/customer-rules.ts';
import { useCustomersText } from '#business/customers/customer-texts.ts';
import { CustomerProfileSection } from '#business/customers/profile/profile-section.tsx';
import type { InvoicePrefill } from '#business/finance/invoice-editor.tsx';
import { ExternalFilesSection } from '#business/integrations/external-files-section.tsx';
import type { Customer } from '#contracts/customers/customers.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { PanelHead } from '#core/kit/panels/panel-parts.tsx';
import { SidePanel } from '#core/kit/panels/side-panel.tsx';
import { useNews } from '#core/live/use-news.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useHasModule, useMay } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { CustomerBookingsCard } from './bookings-card.tsx';
import { Customer360View, CustomerTimeline } from './customer-360-view.tsx';
import { DealsAndProjects } from './deals-and-projects.tsx';
import { UnpaidInvoicesCard } from './unpaid-invoices-card.tsx';
import './customer-panel.css';

interface CustomerPanelProps {
  id: string;
  /**
   * Goes two ways: into the reload key of the 360 view here, and down to the deals card for its
   * own list.
   */
  dealsVersion: number;
  invoicesVersion: number;
  onClose(): void;
  onChanged(): void;
  onOpenInvoice(id: string): void;
  /**
   * Left out, neither the hero nor the deal rows show an invoice button; the same holds for
   * `onNewDeal` and its buttons.
   */
  onCreateInvoice?(prefill: InvoicePrefill): void;
  onNewDeal?(): void;
}

export function CustomerPanel(props: CustomerPanelProps) {
  const { id, dealsVersion, invoicesVersion, onClose, onChanged, onCreateInvoice, onNewDeal } =
    props;
  const { t } = useText();
  const may = useMay();
  const api = useCustomerApi();
  // Both the module and the right are needed. If either is missing the files section is not
  // mounted at all, rather than mounted empty.
  const showsFiles = useHasModule('module.integrations') && may('files.read');
  const record = useResource(() => api.record(id), [api, id]);
  const view = useCustomer360(id);
  // Joins both numbers into one key, so a change in either gives a new string. Invoices 3 and
  // deals 7 make "3,7"; the comma keeps 1 and 23 apart from 12 and 3. The record itself is not
  // reloaded here, only the view.
  useReloadOn([invoicesVersion, dealsVersion].join(), view);
  // Does not call `onChanged`, which is kept for changes made inside this panel.
  useNews(() => {
    record.reload();
    view.reload();
  });

  // Runs after an edit in the profile section. The hero draws from `record` and the summary and
  // timeline from `view`, so leaving out either reload would keep old data on screen; `onChanged`
  // then tells the caller.
  function showChange() {
    record.reload();
    view.reload();
    onChanged();
  }

  // The summary and the timeline take the same `view`, so one reload serves both. The unpaid
  // invoices go in as children of the deals and projects, which puts them between those two cards;
  // without `sales.read` the child is `false` and React draws nothing there.
  return (
    <SidePanel size="md" label={t('customer')} onClose={onClose}>
      <PanelHead crumb={t('customer')} closeLabel={t('close')} onClose={onClose} />
      <div className="cu-panel">
        <ResourceView resource={record} keep>
          {(customer) => (
            <>
              <Hero {...{ customer, onCreateInvoice, onNewDeal }} />
              <Customer360View view={view} />
              <CustomerBookingsCard customerId={id} />
              {showsFiles && <ExternalFilesSection compact target={{ type: 'customers', id }} />}
              <CustomerProfileSection id={id} canEdit={may('crm.update')} onChanged={showChange} />
              <DealsAndProjects customerId={id} {...{ dealsVersion, onCreateInvoice, onNewDeal }}>
                {may('sales.read') && (
                  <UnpaidInvoicesCard
                    customerId={id}
                    version={invoicesVersion}
                    onOpen={props.onOpenInvoice}
                  />
                )}
              </DealsAndProjects>
              <CustomerTimeline view={view} />
            </>
          )}
        </ResourceView>
      </div>
    </SidePanel>
  );
}

interface HeroProps extends Pick<CustomerPanelProps, 'onCreateInvoice' | 'onNewDeal'> {
  customer: Customer;
}

function Hero({ customer, onCreateInvoice, onNewDeal }: HeroProps) {
  const { c } = useCustomersText();
  const { id, name, kind, status, phone, email } = customer;
  // Every status but 'archived' counts as active. An archived customer loses the invoice and deal
  // buttons, while the ask button stays.
  const isActive = status !== 'archived';
  // Without a dial link the number is still shown, as plain text instead of an anchor. With
  // neither phone nor email the whole line is left out.
  const dialled = phone ? dialLink(phone) : undefined;
  return (
    <div className="cu-hero">
      <div className="cu-line">
        <KindChip kind={kind} />
        <ArchivedChip status={status} />
      </div>
      <h2>
        <bdi>{name}</bdi>
      </h2>
      {(phone || email) && (
        <div className="cu-line cu-reach">
          {dialled ? (
            <a className="cu-link" dir="ltr" href={dialled}>
              {phone}
            </a>
          ) : (
            phone && <bdi>{phone}</bdi>
          )}
          {email && (
            <a className="cu-link" dir="ltr" href={`mailto:${email}`}>
              {email}
            </a>
          )}
        </div>
      )}
      <div className="cu-line">
        {isActive && onCreateInvoice && (
          <SecondaryButton
            size="sm"
            icon={<Receipt />}
            onClick={() => onCreateInvoice({ customerId: id, sourceName: name })}
          >
            {c('createInvoice')}
          </SecondaryButton>
        )}
        {isActive && onNewDeal && (
          <SecondaryButton size="sm" icon={<Handshake />} onClick={onNewDeal}>
            {c('newDeal')}
          </SecondaryButton>
        )}
        <AskAiluneButton entity="customer" id={id} />
      </div>
    </div>
  );
}
