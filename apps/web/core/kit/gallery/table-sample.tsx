/*
 * Shows the data table with three fixed invoices in a gallery card, where rows can be chosen
 * through the table's own selection or from the menu of a row. Both ways go through one function,
 * which rebuilds the list of chosen ids in local state. The table gets that list back as a set,
 * and the footer counts it. States and owners are put into words by the gallery texts, while ids
 * and amounts appear as they stand.
 */
import { useState } from 'react';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useGalleryText } from './gallery-texts.ts';

const INVOICES = [
  { id: 'VK-2041', state: 'paid', tone: 'success', owner: 'omar', amount: '12,480.00' },
  { id: 'VK-2042', state: 'overdue', tone: 'danger', owner: 'mara', amount: '3,150.50' },
  { id: 'VK-2043', state: 'draft', tone: 'muted', owner: 'yusuf', amount: '—' },
] as const;

export function TableSample() {
  const t = useGalleryText();
  const [selected, setSelected] = useState(['VK-2042']);
  // Takes the id out before it adds it, so a row chosen twice is in the list once and the footer
  // counts it once. From the menu, checked is always true: choosing there never takes a row out.
  const select = (id: string, checked: boolean) =>
    setSelected([...selected.filter((other) => other !== id), ...(checked ? [id] : [])]);
  return (
    <Card flush className="kit-gallery-wide">
      <DataTable
        label={t('invoice')}
        rows={INVOICES}
        columns={[
          { key: 'number', label: t('invoice'), render: ({ id }) => id },
          {
            key: 'state',
            label: t('state'),
            render: ({ tone, state }) => (
              <Chip tone={tone} dot>
                {t(state)}
              </Chip>
            ),
          },
          {
            key: 'owner',
            label: t('owner'),
            render: ({ owner }) => <Person size="sm" name={t(owner)} seed={owner} />,
          },
          {
            key: 'amount',
            label: t('amount'),
            className: 'app-td-num',
            render: ({ amount }) => amount,
          },
        ]}
        selected={new Set(selected)}
        onSelect={select}
        rowActions={({ id }) => (
          <OverflowMenu
            label={t('more')}
            items={[{ key: 'select', label: t('selected'), onSelect: () => select(id, true) }]}
          />
        )}
        footer={t('selectedCount', { count: selected.length })}
      />
    </Card>
  );
}
