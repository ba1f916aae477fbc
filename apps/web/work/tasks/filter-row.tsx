/*
 * Draws the row of filters above the tasks, with the sort and grouping selects at its end. Its
 * controls hold no state of their own: they show what address.filters says and write a choice back
 * through address.change as a string, where an empty string takes the filter off. That change also
 * empties the offset, so a new choice starts from the first page. Which controls appear depends on
 * the view, the permissions and whether there is anything to choose from.
 */
import { ArrowDownUp, Rows3, X } from 'lucide-react';
import type { AssigneeScope, Named } from '#contracts/work/work.ts';
import { RecordChoice } from '#core/kit/forms/record-choice.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { FoldedFilters } from '#core/kit/page/folded-filters.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { optionsOf } from '#work/model/named-options.ts';
import { PROJECTS } from '#work/model/project-choice.ts';
import { useWorkOptions, useWorkPermissions } from '#work/model/work-hooks.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { GROUPINGS, SORTS } from './task-filters.ts';
import type { TasksAddress } from './use-tasks-address.ts';

/**
 * Has a dictionary key for each value of SORTS; a new sort needs an entry here before Order can
 * label it.
 */
const SORT_LABELS = {
  due: 'sortDue',
  priority: 'priority',
  updated: 'sortUpdated',
  name: 'sortName',
  status: 'status',
} as const;

interface FilterRowProps {
  address: TasksAddress;
  assignees: AssigneeScope | null;
  hasArchive: boolean;
  /**
   * False on a project's own page, where the project is fixed and offering another would have no
   * effect.
   */
  choosesProject: boolean;
  milestones?: readonly Named[];
}

export function FilterRow(props: FilterRowProps) {
  const { address, assignees, hasArchive, choosesProject, milestones = [] } = props;
  const { w } = useWorkText();
  const { statuses, priorities } = useWorkOptions();
  const { has } = useWorkPermissions();
  const { filters, change } = address;
  const isList = address.view === 'list';
  // People can be filtered by only when the scope is 'everyone'. With null or another scope this
  // is empty, and choice then draws no select.
  const people = assignees?.scope === 'everyone' ? assignees.items : [];

  // Builds the select for one key, or nothing when there are no options. The undefined in data-set
  // leaves the attribute out altogether, so styles can test for its presence.
  const choice = (
    key: 'status' | 'priority' | 'assignee' | 'milestone',
    options: readonly { value: string; label: string }[],
  ) =>
    options.length > 0 && (
      <span className="wk-filter" data-set={Boolean(filters[key]) || undefined}>
        <Select
          size="sm"
          label={w(key)}
          placeholder={w(key)}
          options={options}
          value={filters[key] ?? ''}
          onChange={(value) => change({ [key]: value })}
        />
      </span>
    );

  // Writes '1' for on and an empty string for off, because readFilters takes '1' alone as true.
  // Pressing an active "overdue" thus sends { overdue: '' }.
  const toggle = (key: 'overdue' | 'unassigned' | 'archived', label: string) => (
    <Button
      size="sm"
      aria-pressed={filters[key]}
      onClick={() => change({ [key]: filters[key] ? '' : '1' })}
    >
      {label}
    </Button>
  );

  // Status and archived are offered in the list alone, since queryOf drops both for the board.
  return (
    <FoldedFilters label={w('wkFilters')} count={filters.filterCount}>
      <Toolbar className="wk-filters wk-quiet-selects" end={isList && <Order address={address} />}>
        {isList && choice('status', statuses)}
        {choice('priority', priorities)}
        {choice(
          'assignee',
          people.map(({ userId, name }) => ({ value: userId, label: name })),
        )}
        {choosesProject && has('projects.read') && (
          <span className="wk-filter" data-set={Boolean(filters.project) || undefined}>
            <RecordChoice
              size="sm"
              source={PROJECTS}
              label={w('project')}
              placeholder={w('project')}
              value={filters.project ?? ''}
              onChange={(project) => change({ project })}
            />
          </span>
        )}
        {choice('milestone', optionsOf(milestones))}
        {toggle('overdue', w('overdueOnly'))}
        {toggle('unassigned', w('unassigned'))}
        {isList && hasArchive && toggle('archived', w('wkArchived'))}
        {filters.isFiltered && (
          <Button size="sm" variant="tertiary" icon={<X />} onClick={address.clearFilters}>
            {w('clearFilters')}
          </Button>
        )}
      </Toolbar>
    </FoldedFilters>
  );
}

/**
 * Both selects write into the address. Grouping 'none' is written as an empty string, which
 * readFilters turns back into 'none', so an ungrouped list needs no value there.
 */
function Order({ address: { filters, change } }: { address: TasksAddress }) {
  const { t } = useText();
  return (
    <>
      <span className="wk-filter" title={t('sort')}>
        <ArrowDownUp />
        <Select
          size="sm"
          label={t('sort')}
          options={SORTS.map((value) => ({ value, label: t(SORT_LABELS[value]) }))}
          value={filters.sort}
          onChange={(sort) => change({ sort })}
        />
      </span>
      <span className="wk-filter" title={t('groupBy')}>
        <Rows3 />
        <Select
          size="sm"
          label={t('groupBy')}
          options={GROUPINGS.map((value) => ({
            value,
            label: t(value === 'none' ? 'noGrouping' : value),
          }))}
          value={filters.group}
          onChange={(group) => change({ group: group === 'none' ? '' : group })}
        />
      </span>
    </>
  );
}
