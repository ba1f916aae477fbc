/*
 * Lists all AI employees for administration, with a text search, a status filter and a way to
 * hire. The page loads employees and hiring options separately and hands both to the roster, which
 * filters in the browser and sends no request for a search. Columns come from a hook of their own,
 * because their cells need texts, paths and the hiring options. The options can be null at any
 * time, and each place that reads them treats null as not known, not as closed.
 */
import { Bot } from 'lucide-react';
import { useState } from 'react';
import { Link, useNavigate } from 'react-router';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import {
  useAiEmployees,
  useAiPaths,
  useAiPermissions,
  useHiringOptions,
} from '#assistant/admin/ai-hooks.ts';
import { EMPLOYEE_STATUS_FILTERS } from '#assistant/admin/ai-labels.ts';
import { AiPersonChip } from '#assistant/admin/kit/ai-avatar.tsx';
import { AiPresenceChip, AiStatusChip, AutonomyChip } from '#assistant/admin/kit/chips.tsx';
import { DeskPlace, HireLink, HiringClosed } from '#assistant/admin/kit/parts.tsx';
import type { AiEmployee, HiringOptions, Named } from '#contracts/assistant/ai-employees.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { containsFolded } from '#rules/texts/search-matching.ts';

export function AiEmployeesAdminPage() {
  const { tx } = useAiEmployeeText();
  const employees = useAiEmployees();
  // The admin right is passed to the hook, and the result is null as long as there are no options
  // to show.
  const options = useHiringOptions(useAiPermissions().admin).data;
  // Hiring has three states. Ready options give the hire link, options that are not ready give the
  // notice with a disabled button, and null gives neither, so the page does not announce closed
  // hiring before it knows.
  return (
    <AdminPageFrame
      path="ai/employees"
      title={tx('pEmployees')}
      lead={tx('employeesLead')}
      actions={options?.workforceReady && <HireLink />}
    >
      {options && !options.workforceReady && (
        <HiringClosed>
          <PrimaryButton disabled>{tx('hire')}</PrimaryButton>
        </HiringClosed>
      )}
      <ResourceView resource={employees} keep>
        {(rows) => <AiEmployeeRoster rows={rows} options={options} />}
      </ResourceView>
    </AdminPageFrame>
  );
}

function AiEmployeeRoster({
  rows,
  options,
}: {
  rows: AiEmployee[];
  options: HiringOptions | null;
}) {
  const { tx, label } = useAiEmployeeText();
  const navigate = useNavigate();
  const paths = useAiPaths();
  const columns = useRosterColumns(options);
  const [search, setSearch] = useState('');
  // The value "all" switches the status filter off. It must stay one of EMPLOYEE_STATUS_FILTERS
  // and must not become a real employment status, or that status could not be filtered for.
  const [status, setStatus] = useState('all');
  // Both conditions must hold. Name and title are joined with a space, so one search field covers
  // both, and the search is trimmed here while the field keeps what was typed: " sales " is looked
  // up as "sales".
  const shown = rows.filter(
    ({ name, title, employmentStatus }) =>
      (status === 'all' || status === employmentStatus) &&
      containsFolded(`${name} ${title}`, search.trim()),
  );
  // Compared with false on purpose: with null options the ordinary lead is used, whereas a plain
  // negation would claim that hiring is not open yet.
  const emptyLead = tx(options?.workforceReady === false ? 'workforceSoonLead' : 'rosterEmptyLead');
  // The empty text looks at the unfiltered rows. With 5 employees and a search that hits none, it
  // says that nothing matches; only a roster without employees gets the text about an empty
  // roster.
  return (
    <>
      <Toolbar>
        <SearchInput
          size="sm"
          label={tx('search')}
          placeholder={tx('search')}
          value={search}
          onChange={setSearch}
        />
        <Select
          size="sm"
          label={tx('status')}
          options={EMPLOYEE_STATUS_FILTERS.map((value) => ({
            value,
            label: value === 'all' ? tx('allStatuses') : label('status', value),
          }))}
          value={status}
          onChange={setStatus}
        />
      </Toolbar>
      <Card flush>
        <DataTable
          label={tx('pEmployees')}
          rows={shown}
          columns={columns}
          onRowClick={({ id }) => navigate(paths.employee(id))}
          empty={
            rows.length > 0 ? (
              <EmptyState title={tx('noMatches')} />
            ) : (
              <EmptyState icon={<Bot />} title={tx('rosterEmpty')} lead={emptyLead} />
            )
          }
        />
      </Card>
    </>
  );
}

/**
 * Calls hooks itself, so it must run on every render of the roster and not behind a condition.
 */
function useRosterColumns(options: HiringOptions | null): TableColumn<AiEmployee>[] {
  const { tx } = useAiEmployeeText();
  const paths = useAiPaths();
  // A missing department or manager shows as a dash. The bdi element keeps a name in one writing
  // direction from disturbing text in the other.
  const muted = (item: Named | null) => <bdi className="aie-muted">{item?.name ?? '—'}</bdi>;
  return [
    {
      key: 'employee',
      label: tx('colEmployee'),
      className: 'app-td-title',
      // The whole row also navigates on click. Without stopPropagation a click on the link would
      // bubble up and navigate a second time, and opening the link in a new tab would move the
      // current tab as well.
      render: ({ id, name, avatar, title, presence }) => (
        <Link to={paths.employee(id)} onClick={(event) => event.stopPropagation()}>
          <AiPersonChip name={name} avatar={avatar} meta={title} status={presence.status} />
        </Link>
      ),
    },
    { key: 'department', label: tx('colDepartment'), render: (row) => muted(row.department) },
    {
      key: 'status',
      label: tx('status'),
      // The row is spread because the presence chip takes presence and queues, and both are fields
      // of the employee.
      render: (row) => (
        <span className="aie-lines aie-cell">
          <AiStatusChip status={row.employmentStatus} />
          <AiPresenceChip {...row} />
        </span>
      ),
    },
    { key: 'manager', label: tx('fManager'), render: (row) => muted(row.manager) },
    {
      key: 'desk',
      label: tx('colLocation'),
      render: ({ world }) => (
        <span className="aie-muted">
          <DeskPlace world={world} options={options} />
        </span>
      ),
    },
    {
      key: 'autonomy',
      label: tx('fAutonomy'),
      render: ({ autonomy }) => <AutonomyChip autonomy={autonomy} />,
    },
  ];
}
