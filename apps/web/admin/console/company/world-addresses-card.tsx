/*
 * Lists the worlds of a company with their addresses, lets each address be changed in a dialog and
 * offers the choice of the default world. Both changes go through useWorldAddresses and share its
 * busy flag and error. The error is shown in the dialog while one is open and below the table
 * otherwise. The table keeps showing the loaded record while the dialog works on a copy.
 */
import { useState } from 'react';
import { useWorldAddresses } from '#admin/addresses/use-world-addresses.ts';
import { Code, NameCell } from '#admin/console/console-parts.tsx';
import { NoWorlds } from '#admin/console/offices/office-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { CompanyAddress } from '#contracts/company/addresses.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { worldPath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { SlugField } from './slug-field.tsx';

type World = CompanyAddress['worlds'][number];

export function WorldAddressesCard(props: { address: CompanyAddress; onChanged(): void }) {
  const { appHost, slug, defaultWorldId, worlds } = props.address;
  const { s } = useSettingsText();
  const columns = useColumns(props.address);
  // The copy that the dialog edits, or null while it is closed. Typing replaces the copy with one
  // that has the new slug, so the rows do not change before a save.
  const [edited, setEdited] = useState<World | null>(null);
  const { setSlug, setDefault, busy, error, clear } = useWorldAddresses(props.onChanged);

  // Clears first, so that an error from choosing the default world does not appear in the dialog.
  function edit(world: World) {
    clear();
    setEdited(world);
  }

  // Only published worlds can be chosen as the default, though the table lists the others too.
  const published = worlds.filter(({ status }) => status === 'published');
  // With one published world or none there is nothing to choose, and the result is false, which
  // React does not draw. While no default is set the value is '' and an empty placeholder stands
  // for it. Once there is a default, the placeholder is left out.
  const defaultChoice = published.length > 1 && (
    <span>
      <Select
        actsAtOnce
        size="sm"
        label={s('defaultWorld')}
        placeholder={defaultWorldId ? undefined : ''}
        options={published.map(({ id, name }) => ({ value: id, label: name }))}
        value={defaultWorldId ?? ''}
        disabled={busy}
        onChange={setDefault}
      />
    </span>
  );

  // Saving hands setSlug a callback that closes the dialog, so a click on save does not close it
  // by itself and the typed slug stays beside an error.
  return (
    <>
      <Card flush title={s('worldAddresses')} action={defaultChoice}>
        <DataTable
          label={s('worldAddresses')}
          rows={worlds}
          columns={columns}
          rowActions={(world) => (
            <SecondaryButton size="sm" disabled={busy} onClick={() => edit(world)}>
              {s('changeAddress')}
            </SecondaryButton>
          )}
          empty={<NoWorlds />}
        />
      </Card>
      {edited ? (
        <ConfirmDialog
          title={s('changeAddress')}
          lead={edited.name}
          confirm={s('save')}
          {...{ busy, error }}
          onConfirm={() => setSlug(edited.id, edited.slug, () => setEdited(null))}
          onClose={() => setEdited(null)}
        >
          <SlugField
            label={s('worldAddresses')}
            prefix={`${appHost}/${slug}`}
            value={edited.slug ?? ''}
            onChange={(typed) => setEdited({ ...edited, slug: typed })}
          />
        </ConfirmDialog>
      ) : (
        <ErrorLine error={error} />
      )}
    </>
  );
}

/**
 * Built from the saved record: while the company has no default world, no id equals defaultWorldId
 * and no row gets the badge.
 */
function useColumns({ appHost, slug, defaultWorldId }: CompanyAddress): TableColumn<World>[] {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  // The record may hold null for the default world, whereas worldPath is given undefined in that
  // case.
  const company = { organizationId, slug, defaultWorldId: defaultWorldId ?? undefined };
  const badge = <Chip tone="primary">{s('defaultWorld')}</Chip>;
  return [
    {
      key: 'name',
      label: s('name'),
      className: 'app-td-title',
      render: ({ id, name }) => <NameCell name={name} marks={id === defaultWorldId && badge} />,
    },
    {
      key: 'address',
      label: s('adAddress'),
      // Host and path are joined without a slash between them, so the path has to bring its own.
      render: (world) => <Code>{appHost + worldPath(company, world)}</Code>,
    },
  ];
}
