/*
 * Lists the company's own domains with their status and the actions on each. The page owns the
 * domains, the open row and the question before a removal, while the table keeps just what the
 * checks said about each CNAME. That result goes from a row's actions up to the table and down
 * again into the hostname cell of the same row.
 */
import { Globe, Star, Trash2 } from 'lucide-react';
import { useState } from 'react';
import { DomainDnsRecords } from '#admin/addresses/domain-dns-records.tsx';
import { domainLook, mayBePrimary } from '#admin/addresses/domain-looks.ts';
import { NameCell } from '#admin/console/console-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { CompanyDomain } from '#contracts/company/addresses.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { companyAddressApi } from '#core/session/company-address-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { formatMediumDate } from '#rules/texts/formats.ts';
import './domain-table.css';

/**
 * run and busy belong to the page's one action, so while it is busy the verify button is disabled
 * in every row.
 */
interface DomainTableProps extends Pick<ActionRunner, 'run' | 'busy'> {
  domains: CompanyDomain[];
  /** The one domain whose records are shown. */
  openId: string | null;
  /**
   * Null closes the records, and another id moves them to that row.
   */
  onOpen(id: string | null): void;
  /**
   * Asks for the removal. The page shows a confirmation before it sends anything.
   */
  onRemove(domain: CompanyDomain): void;
}

export function DomainTable({ domains, ...props }: DomainTableProps) {
  const { s, language } = useSettingsText();
  // Kept by domain id, since the button and the warning sit in different cells. A domain that has
  // not been checked since the table appeared has no entry and gets no warning. The results are
  // gone when the table unmounts.
  const [cnames, setCnames] = useState<Record<string, string>>({});
  const columns: TableColumn<CompanyDomain>[] = [
    {
      key: 'hostname',
      label: s('hostname'),
      className: 'app-td-title',
      render: (domain) => (
        <Hostname domain={domain} cname={cnames[domain.id]} isOpen={domain.id === props.openId} />
      ),
    },
    {
      key: 'status',
      label: s('status'),
      render: ({ status }) => (
        <Chip dot tone={domainLook(status).tone}>
          {s(domainLook(status).label)}
        </Chip>
      ),
    },
    {
      key: 'checked',
      label: s('lastChecked'),
      className: 'app-td-muted',
      // A domain without a check has no date and is worded as never checked.
      render: ({ lastCheckedAt: at }) => (at ? formatMediumDate(at, language) : s('never')),
    },
  ];
  return (
    <Card flush className="ad-domains">
      <DataTable
        label={s('customDomains')}
        rows={domains}
        columns={columns}
        rowActions={(domain) => (
          <DomainActions
            {...props}
            domain={domain}
            onChecked={(cname) => setCnames((known) => ({ ...known, [domain.id]: cname }))}
          />
        )}
        empty={<EmptyState icon={<Globe />} title={s('adNoDomains')} lead={s('adNoDomainsLead')} />}
      />
    </Card>
  );
}

/**
 * An active domain shows neither the warning nor the records, even if it is still the open one or
 * an earlier check answered 'missing'. Nothing has to be reset when the status changes.
 */
function Hostname(props: { domain: CompanyDomain; cname: string | undefined; isOpen: boolean }) {
  const { s } = useSettingsText();
  const { hostname, status, isPrimary } = props.domain;
  const isActive = status === 'active';
  return (
    <div className="st-stack">
      <NameCell
        name={hostname}
        marks={isPrimary && <Chip tone="primary">{s('primaryBadge')}</Chip>}
      >
        {s(domainLook(status).hint)}
        {props.cname === 'missing' && !isActive && ` ${s('cnameMissing')}`}
      </NameCell>
      {props.isOpen && !isActive && <DomainDnsRecords domain={props.domain} />}
    </div>
  );
}

interface DomainActionsProps extends Omit<DomainTableProps, 'domains'> {
  domain: CompanyDomain;
  onChecked(cname: string): void;
}

/**
 * The rest object holds the three callbacks onOpen, onRemove and onChecked, with the domain's row
 * known here and not to the page.
 */
function DomainActions({ domain, run, busy, openId, ...on }: DomainActionsProps) {
  const { s } = useSettingsText();
  const api = companyAddressApi(useWorkspace().organizationId).domains;
  const { id, status } = domain;
  const isOpen = id === openId;
  // If the check fails, onChecked is not reached and the result of the previous check stays.
  const verify = async () => on.onChecked((await api.verify(id)).cname);

  const items: MenuItem[] = [
    {
      key: 'remove',
      label: s('removeDomain'),
      icon: <Trash2 />,
      tone: 'danger',
      onSelect: () => on.onRemove(domain),
    },
  ];
  // Placed in front, so that the removal stays the last item of the menu.
  if (mayBePrimary(domain)) {
    const onSelect = () => run(() => api.primary(id));
    items.unshift({ key: 'primary', label: s('setPrimary'), icon: <Star />, onSelect });
  }

  // An active domain has the menu alone, as there is nothing left to verify. The records button
  // works as a switch: with openId equal to this id it sends null, otherwise it sends its own id,
  // which also closes the records of any other row.
  return (
    <>
      {status !== 'active' && (
        <>
          <SecondaryButton
            size="sm"
            aria-expanded={isOpen}
            onClick={() => on.onOpen(isOpen ? null : id)}
          >
            {s('adDnsRecords')}
          </SecondaryButton>
          <PrimaryButton size="sm" disabled={busy} onClick={() => run(verify)}>
            {s('verifyDomain')}
          </PrimaryButton>
        </>
      )}
      <OverflowMenu label={s('moreActions')} items={items} />
    </>
  );
}
