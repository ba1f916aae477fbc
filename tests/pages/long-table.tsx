/*
 * Draws one selectable table of made-up invoices, whose rows are built once at loading while the
 * selection lives in the component, so that a tick draws it anew over the same row objects.
 */
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import '#core/kit/styles/base.css';

/**
 * Without `rows` this is Number(null), which is 0 and gives an empty table; `?rows=3` gives VK-0
 * to VK-2.
 */
const length = Number(new URLSearchParams(location.search).get('rows'));
const ROWS = Array.from({ length }, (_, index) => ({ id: `VK-${index}`, name: `Owner ${index}` }));

/** Written as pages are: columns and handlers are made anew with every drawing. */
function Invoices() {
  // Holds at most one id, as checking a row replaces the earlier choice.
  const [selected, setSelected] = useState<string[]>([]);
  return (
    <DataTable
      label="Invoices"
      rows={ROWS}
      columns={[
        { key: 'number', label: 'Invoice', render: ({ id }) => id },
        { key: 'state', label: 'State', render: () => <Chip tone="success">Paid</Chip> },
        { key: 'owner', label: 'Owner', render: ({ name }) => <Person size="sm" name={name} /> },
      ]}
      selected={new Set(selected)}
      onSelect={(id, checked) => setSelected(checked ? [id] : [])}
      rowActions={() => <OverflowMenu label="More" items={[{ key: 'open', label: 'Open' }]} />}
      footer={`${selected.length} selected`}
    />
  );
}

createRoot(document.body.appendChild(document.createElement('main'))).render(<Invoices />);
