/*
 * Draws a customer's deals and projects as two cards, with the caller's content between them, and
 * opens the dialog that starts a project. Both lists are held in one component because each deal
 * row needs the loaded projects to decide whether to offer a new one. Rights are checked here and
 * turned into present or absent callbacks, so the rows know nothing of permissions. The
 * new-project action and the deal rows write to one piece of state, and that state opens the
 * dialog.
 */
import { Plus } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { Amount } from '#business/customers/amounts.tsx';
import { DealChip } from '#business/customers/customer-chips.tsx';
import { invoiceOfDeal } from '#business/customers/customer-rules.ts';
import { useCustomersText } from '#business/customers/customer-texts.ts';
import { ListCard, StartProject } from '#business/customers/parts.tsx';
import type { InvoicePrefill } from '#business/finance/invoice-editor.tsx';
import type { DealRecord } from '#contracts/customers/customers.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { CardLink } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useAllRecords } from '#core/resources/all-records.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { recordPath } from '#rules/records/record-paths.ts';
import { workApi } from '#work/model/work-api.ts';

/**
 * Sent as the limit of a single request; `useProjects` asks for no further page.
 */
const MOST_PROJECTS = 200;

/**
 * `ProjectRow` takes its allowed statuses from these keys, so a new status needs an entry here
 * before it can be drawn. `as const` keeps the labels as literal text keys instead of plain
 * strings.
 */
const PROJECT_LOOKS = {
  active: { tone: 'info', label: 'projectActive' },
  completed: { tone: 'success', label: 'projectCompleted' },
  archived: { tone: 'muted', label: 'projectArchived' },
} as const;

interface DealsAndProjectsProps {
  customerId: string;
  dealsVersion: number;
  onCreateInvoice?(prefill: InvoicePrefill): void;
  onNewDeal?(): void;
  /** What stands between the two cards. */
  children: ReactNode;
}

/** Together, because a deal offers to start a project only while it has none. */
export function DealsAndProjects(props: DealsAndProjectsProps) {
  const { customerId, dealsVersion, onCreateInvoice, onNewDeal, children } = props;
  const { c } = useCustomersText();
  const may = useMay();
  // The hook has to run on each render, so a missing right is passed as `enabled: false` instead
  // of skipping the call.
  const deals = useAllRecords('deals', { enabled: may('sales.read'), linkedTo: customerId });
  useReloadOn(dealsVersion, deals);
  // The right goes in as a flag for the same reason; the card below checks it again, so without
  // the right no empty project card appears.
  const projects = useProjects(customerId, may('projects.read'));
  // Null means closed. An empty object is truthy and opens a blank dialog; one with `dealId` and
  // `name` opens it for that deal.
  const [starting, setStarting] = useState<{ dealId?: string; name?: string } | null>(null);
  const mayStart = may('projects.create');
  // Applied to both lists after loading, so a record with another customer or with a null
  // `customer_id` never becomes a row, whatever the request returned.
  const isTheirs = (record: { customer_id: string | null }) => record.customer_id === customerId;
  // Looks through the loaded projects of every status, so an archived project also counts as the
  // deal's project.
  const hasProject = (dealId: string) => projects.data?.some(({ deal_id }) => deal_id === dealId);

  // Turns rules into callbacks: a missing callback means a missing button. A lost deal with no
  // project, seen by someone who may create projects, gets the project button but no invoice
  // button.
  const dealRows = (all: readonly DealRecord[]) =>
    all
      .filter(isTheirs)
      .map((deal) => (
        <DealRow
          key={deal.id}
          deal={deal}
          onCreateInvoice={deal.status === 'lost' ? undefined : onCreateInvoice}
          onStartProject={
            mayStart && !hasProject(deal.id)
              ? () => setStarting({ dealId: deal.id, name: deal.name })
              : undefined
          }
        />
      ));
  // The deals and projects have separate resource views, so each card waits for its own load. The
  // dialog stands outside both, so it does not depend on either card being drawn, and its fields
  // are spread from `starting`.
  return (
    <>
      <ResourceView resource={deals} keep>
        {(all) =>
          all && (
            <ListCard
              title={c('deals')}
              action={
                onNewDeal && (
                  <CardLink onClick={onNewDeal}>
                    <Plus /> {c('newDeal')}
                  </CardLink>
                )
              }
              empty={c('noDealsYet')}
              rows={dealRows(all)}
            />
          )
        }
      </ResourceView>
      {children}
      {may('projects.read') && (
        <ResourceView resource={projects} keep>
          {(all) => (
            <ListCard
              title={c('projects')}
              action={
                mayStart && (
                  <CardLink onClick={() => setStarting({})}>
                    <Plus /> {c('newProject')}
                  </CardLink>
                )
              }
              empty={c('noLinkedProjects')}
              rows={all
                .filter(isTheirs)
                .map((project) => <ProjectRow key={project.id} {...project} />)}
            />
          )}
        </ResourceView>
      )}
      {starting && (
        <StartProject customerId={customerId} {...starting} onClose={() => setStarting(null)} />
      )}
    </>
  );
}

/**
 * Answers an empty list without a request when not enabled. `enabled` is among the dependencies
 * because the result depends on it as much as on the organization and the customer.
 */
function useProjects(customerId: string, enabled: boolean) {
  const { organizationId } = useWorkspace();
  return useResource(async () => {
    if (!enabled) return [];
    // Asks for all statuses because completed and archived projects are listed too, and because
    // `hasProject` must see them.
    const query = { status: 'all', limit: MOST_PROJECTS, customerId } as const;
    return (await workApi(organizationId).projects(query)).items;
  }, [organizationId, customerId, enabled]);
}

interface DealRowProps {
  deal: DealRecord;
  onCreateInvoice?(prefill: InvoicePrefill): void;
  onStartProject?(): void;
}

/**
 * The invoice prefill is built from the deal on click, not on render. The button group carries the
 * deal's name as its label, since the button texts are the same in every row.
 */
function DealRow({ deal, onCreateInvoice, onStartProject }: DealRowProps) {
  const { c } = useCustomersText();
  return (
    <li className="cu-deal-row">
      <ListEntry title={deal.name} />
      <Amount of={deal} />
      <DealChip status={deal.status} />
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout */}
      <span className="cu-line" role="group" aria-label={deal.name}>
        {onCreateInvoice && (
          <SecondaryButton size="sm" onClick={() => onCreateInvoice(invoiceOfDeal(deal))}>
            {c('createInvoice')}
          </SecondaryButton>
        )}
        {onStartProject && (
          <SecondaryButton size="sm" onClick={onStartProject}>
            {c('createProjectFromDeal')}
          </SecondaryButton>
        )}
      </span>
    </li>
  );
}

/**
 * Gets the project's fields spread as props. Opening the row navigates to the project's own page
 * instead of calling back to the panel.
 */
function ProjectRow(project: { id: string; name: string; status: keyof typeof PROJECT_LOOKS }) {
  const { c } = useCustomersText();
  const { go } = useWorkspace();
  const { tone, label } = PROJECT_LOOKS[project.status];
  return (
    <li>
      <ListEntry title={project.name} onOpen={() => go(recordPath('projects', project.id))} />
      <Chip tone={tone}>{c(label)}</Chip>
    </li>
  );
}
