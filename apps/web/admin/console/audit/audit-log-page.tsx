/*
 * Shows the company's audit log as a table that grows page by page and can be narrowed to one kind
 * of event. The chosen filter is held as state and sent with each request, so the narrowing is
 * done by the service and not on the rows already loaded. The cursor pager supplies the rows and
 * the cursor that decides whether more can be loaded. The columns pass the raw action, reason and
 * resource through the audit labels and keep the raw action and resource in tooltips.
 */
import { ScrollText } from 'lucide-react';
import { useState } from 'react';
import { Code, NameCell } from '#admin/console/console-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { AuditEntry } from '#contracts/company/admin.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { AUDIT_ACTIONS, AUDIT_FILTERS, reasonInWords, shortResource } from './audit-labels.ts';

/**
 * Sent as the limit of each request, the first and those made by loading more.
 */
const PAGE_SIZE = 25;

export function AuditLogPage() {
  const { s, language } = useSettingsText();
  const { organizationId } = useWorkspace();
  const [action, setAction] = useState('');
  // The loader closes over the organization and the action, so both stand in the dependency list.
  // A cursor belongs to the query that issued it; a value added to the request must be added to
  // this list too.
  const pager = useCursorPages(
    (cursor) => productApi.admin(organizationId).audit({ cursor, limit: PAGE_SIZE, action }),
    [organizationId, action],
  );
  // This is a hook that reads the texts, so it has to run on each render and can't move into the
  // render function of ResourceView.
  const columns = useColumns();
  // Each entry is a pair of an action's beginning and its label. The beginning becomes the
  // option's value and, once picked, the action of the request: choosing Members sends "member.".
  const filters = Object.entries(AUDIT_FILTERS.of(language));
  return (
    <AdminPageFrame path="company/audit" lead={s('auditLead')}>
      <Card flush>
        <Toolbar className="ad-card-bar">
          <Select
            size="sm"
            label={s('filterAction')}
            placeholder={s('adAllEvents')}
            options={filters.map(([value, label]) => ({ value, label }))}
            value={action}
            onChange={setAction}
          />
        </Toolbar>
        <ResourceView resource={pager.resource} keep>
          {() => (
            <DataTable
              label={s('pAudit')}
              rows={pager.items}
              columns={columns}
              footer={pager.nextCursor && <LoadMore pager={pager} label={s('loadMore')} />}
              empty={<EmptyState icon={<ScrollText />} title={s('noAudit')} />}
            />
          )}
        </ResourceView>
      </Card>
    </AdminPageFrame>
  );
}

function useColumns(): TableColumn<AuditEntry>[] {
  const { s, language } = useSettingsText();
  // An action without a label is shown as its raw code, so a new kind of event still appears
  // before it gets a text.
  const labelOf = (action: string) =>
    AUDIT_ACTIONS.has(action) ? AUDIT_ACTIONS.text(language, action) : <Code>{action}</Code>;
  return [
    {
      key: 'event',
      label: s('adEvent'),
      className: 'app-td-title',
      width: '40%',
      // An entry without a reason must not reach reasonInWords, which would turn it into an empty
      // name.
      render: ({ action, reason }) => (
        <div title={action}>
          <NameCell name={labelOf(action)}>
            {reason && reasonInWords(action, reason, language)}
          </NameCell>
        </div>
      ),
    },
    {
      key: 'actor',
      label: s('actor'),
      // The bdi element keeps a name's writing direction from disturbing the cell. An entry
      // without an actor's name shows a dash.
      render: ({ actorName }) => (actorName ? <bdi>{actorName}</bdi> : '—'),
    },
    {
      key: 'item',
      label: s('adItem'),
      className: 'app-td-muted',
      // The short form can be the same for many rows, so the tooltip carries the full resource.
      render: ({ resource }) => <Code title={resource}>{shortResource(resource, language)}</Code>,
    },
    {
      key: 'when',
      label: s('when'),
      className: 'app-td-muted',
      render: ({ createdAt }) => formatWorkDateTime(createdAt, language),
    },
  ];
}
