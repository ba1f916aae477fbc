/*
 * Shows the office's staff desks as a table and edits one of them in a dialog. The table gives
 * each desk a row id and hands DeskTable a callback that builds the dialog for a chosen row. The
 * dialog loads that row into a versioned form, and its switches, selects and text box send partial
 * changes to it. Saving sends the whole set of form values together with the version they were
 * based on.
 */
import { Users } from 'lucide-react';
import type { StaffDeskRow } from '#contracts/visitors/office-admin.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { withChosen } from '#entry/visitors/kit/place-options.ts';
import { useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { usePlaces } from '#entry/visitors/kit/world-snapshot.ts';
import { useOfficeAdminText } from '#entry/visitors/office-admin-texts.ts';
import { DeskDialog, DeskTable, type DeskTabProps, mark } from './desk-parts.tsx';
import { Switches } from './switches.tsx';

/**
 * Pairs of row field and text key, spread into one column each in this order. Support and text
 * chat have a switch in the dialog but no column here.
 */
const MARKED = [
  ['visibleToVisitors', 'visible'],
  ['seesVisitors', 'sees'],
  ['voice', 'voice'],
  ['autoAccept', 'autoAccept'],
] as const;

/**
 * The left side must name boolean form values, since Switches reads and writes them by these keys;
 * the right side is the text key of the label.
 */
const REACH_SWITCHES = {
  visibleToVisitors: 'visible',
  seesVisitors: 'sees',
  takesSupport: 'support',
  voice: 'voice',
  text: 'text',
  autoAccept: 'autoAccept',
} as const;

const SHOWN_SWITCHES = {
  showTitle: 'showTitle',
  showAvailability: 'showAvailability',
  aiHandoff: 'aiHandoff',
} as const;

/**
 * Strings, because the select works with text; the dialog turns the choice back into a number
 * before it enters the form.
 */
const VISITORS_AT_ONCE = ['1', '2', '3', '4', '5'].map((value) => ({ value, label: value }));

/**
 * The id repeats userId and is added when the rows are built; the dialog takes it off again before
 * the form is filled.
 */
type Row = StaffDeskRow & { id: string };

export function StaffDeskTable({ data, reload }: DeskTabProps) {
  const { t } = useOfficeAdminText();
  return (
    <DeskTable
      label={t('tabStaff')}
      icon={<Users />}
      rows={data.staff.map((row) => ({ ...row, id: row.userId }))}
      columns={useStaffColumns()}
      dialog={(row, onClose) => <StaffDeskDialog {...{ row, data, reload, onClose }} />}
    />
  );
}

function useStaffColumns(): TableColumn<Row>[] {
  const { t } = useOfficeAdminText();
  return [
    {
      key: 'member',
      label: t('member'),
      className: 'app-td-title',
      // An empty display name falls back to the name just as null does.
      render: ({ displayName, name, title }) => (
        <span className="vs-office-member">
          <bdi>{displayName || name}</bdi>
          {title && (
            <small className="app-note">
              {' '}
              · <bdi>{title}</bdi>
            </small>
          )}
        </span>
      ),
    },
    ...MARKED.map(([key, label]) => ({
      key,
      label: t(label),
      render: (row: Row) => mark(row[key]),
    })),
    {
      key: 'desk',
      label: t('desk'),
      render: ({ deskEntityId }) =>
        deskEntityId ? <bdi dir="ltr">{deskEntityId}</bdi> : t('noDesk'),
    },
    {
      key: 'availability',
      label: t('availability'),
      render: ({ inWorld }) => (
        <Chip dot tone={inWorld ? 'success' : 'muted'}>
          {t(inWorld ? 'inWorld' : 'away')}
        </Chip>
      ),
    },
  ];
}

function StaffDeskDialog({
  row,
  data,
  reload,
  onClose,
}: DeskTabProps & { row: Row; onClose(): void }) {
  const { t } = useOfficeAdminText();
  const visitors = useVisitorsApi();
  // What remains in desk becomes the form's values and is sent on save, so fields that are only
  // shown are taken out here. The version leaves too, because the form tracks it separately.
  const { id: _id, title: _title, inWorld: _inWorld, name, version, ...desk } = row;
  // A desk without a world starts with the one from the settings. A version of 0 is handed over as
  // undefined, and save falls back to 0 when it is given none.
  const form = useVersionedForm({
    values: { ...desk, worldId: desk.worldId ?? data.settings.worldId },
    version: version || undefined,
    keptAs: `staff-desk/${row.id}`,
    loaded: data,
    reload,
    // The display name is trimmed, and a blank one is sent as null: ' Sam ' becomes 'Sam', while
    // three spaces become null.
    save: (values, seen = 0) =>
      visitors.saveStaff({
        ...values,
        displayName: values.displayName?.trim() || null,
        version: seen,
      }),
  });
  const { values, change } = form;
  // The seats on offer follow the world held in the form, not the one in the row.
  const { places } = usePlaces(values.worldId);
  const atOnce = String(values.maxConcurrent);
  return (
    <DeskDialog title={t('editStaff', { name })} form={form} onClose={onClose}>
      <Switches labels={REACH_SWITCHES} values={values} change={change} />
      <div className="vs-field-row">
        <RecordSelect
          label={t('desk')}
          placeholder={t('noDesk')}
          options={places?.seats}
          value={values.deskEntityId}
          onChange={(deskEntityId) => change({ deskEntityId })}
        />
        <Field label={t('displayName')}>
          <TextInput
            maxLength={80}
            value={values.displayName ?? ''}
            onChange={(displayName) => change({ displayName })}
          />
        </Field>
        <Field label={t('maxCalls')}>
          <Select
            options={withChosen(VISITORS_AT_ONCE, [atOnce])}
            value={atOnce}
            onChange={(count) => change({ maxConcurrent: Number(count) })}
          />
        </Field>
        <RecordSelect
          label={t('queue')}
          placeholder={t('noQueue')}
          options={data.options.queues}
          value={values.supportQueueId}
          onChange={(supportQueueId) => change({ supportQueueId })}
        />
      </div>
      <Switches labels={SHOWN_SWITCHES} values={values} change={change} />
    </DeskDialog>
  );
}
