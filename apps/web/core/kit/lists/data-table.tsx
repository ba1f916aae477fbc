import { type KeyboardEvent, type MouseEvent, type ReactNode, useId } from 'react';
import type { LoadedPart } from '#core/async/use-cursor-pages.ts';
import { stayInPlace } from './stay-in-place.ts';
import { TableBody } from './table-body.tsx';
import './data-table.css';

const SELECTION_WIDTH_PX = 40;

export interface TableColumn<Row> {
  key: string;
  label: ReactNode;
  width?: number | string;
  /** "app-td-num" for figures, "app-td-muted" for side matter, "app-td-title" for the first. */
  className?: string;
  render(row: Row): ReactNode;
}

/** Rows of a log may have no id: nothing is opened or ticked there. */
interface Listed {
  id?: string | undefined;
}

interface RowOptions<Row> {
  columns: readonly TableColumn<Row>[];
  label: string;
  onRowClick?(row: Row): void;
  /** The row whose record is open beside the list. */
  currentId?: string;
  selected?: ReadonlySet<string>;
  onSelect?(id: string, checked: boolean): void;
  rowActions?(row: Row): ReactNode;
}

interface DataTableProps<Row> extends RowOptions<Row> {
  rows: LoadedPart<Row>;
  /** Where `rows` are filtered from a longer list, its length: typing then draws few rows. */
  outOf?: number;
  footer?: ReactNode;
  empty?: ReactNode;
}

export function DataTable<Row extends Listed>({
  rows,
  outOf = rows.length,
  footer,
  empty,
  ...options
}: DataTableProps<Row>) {
  if (rows.length === 0 && empty) return empty;
  // The keyboard scrolls a wide table by its controls, or else by its frame.
  const hasControls = options.onRowClick || options.onSelect;
  return (
    <>
      <div
        className="app-table-wrap"
        {...(!hasControls && { tabIndex: 0, role: 'group', 'aria-label': options.label })}
      >
        <table className="app-table" aria-label={options.label}>
          <thead>
            <tr>
              {options.onSelect && <td style={{ width: SELECTION_WIDTH_PX }} />}
              {options.columns.map(({ key, label, className, width }) => (
                <th key={key} scope="col" className={className} style={{ width }}>
                  {label}
                </th>
              ))}
              {options.rowActions && <td className="app-td-actions" />}
            </tr>
          </thead>
          <TableBody
            rows={rows}
            total={outOf}
            columns={options.columns.map(({ key }) => key).join()}
            drawRow={(row, place) => <TableRow key={row.id ?? place} row={row} {...options} />}
          />
        </table>
      </div>
      {footer && <div className="app-table-foot">{footer}</div>}
    </>
  );
}

function TableRow<Row extends Listed>({
  row,
  columns,
  label,
  onRowClick,
  currentId,
  selected,
  onSelect,
  rowActions,
}: RowOptions<Row> & { row: Row }) {
  const { id = '' } = row;
  const rowId = useId();
  const cellIds = columns.map((_, place) => `${rowId}${place}`);
  const opening = onRowClick && {
    'aria-labelledby': cellIds.join(' '), // or a row that takes the focus is read out without a name
    'data-clickable': true,
    tabIndex: 0,
    onClick: () => onRowClick(row),
    onKeyDown(event: KeyboardEvent) {
      if (event.key !== 'Enter' || event.target !== event.currentTarget) return;
      event.preventDefault(); // or the same key presses the first button of what opens
      onRowClick(row);
    },
  };
  return (
    <tr aria-current={id === currentId || undefined} {...opening}>
      {onSelect && (
        <ControlsCell className="app-td-select">
          <input
            type="checkbox"
            id={rowId}
            aria-label={label}
            aria-labelledby={`${rowId} ${cellIds[0]}`}
            checked={selected?.has(id) ?? false}
            onChange={({ target }) => stayInPlace(target, () => onSelect(id, target.checked))}
          />
        </ControlsCell>
      )}
      {columns.map((column, place) => (
        <DataCell key={column.key} id={cellIds[place]} column={column} row={row} />
      ))}
      {rowActions && (
        <ControlsCell className="app-td-actions">
          {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout */}
          <div className="app-row-actions" role="group" aria-labelledby={cellIds[0]}>
            {rowActions(row)}
          </div>
        </ControlsCell>
      )}
    </tr>
  );
}

interface DataCellProps<Row> {
  id: string | undefined;
  column: TableColumn<Row>;
  row: Row;
}

function DataCell<Row>({ id, column, row }: DataCellProps<Row>) {
  const content = column.render(row);
  const isEmpty = content === '—' || content === '' || content === null || content === undefined;
  return (
    <td
      id={id}
      className={column.className}
      data-label={typeof column.label === 'string' ? column.label : undefined}
      data-empty={isEmpty || undefined}
    >
      {content}
    </td>
  );
}

/** Clicks in it never open the row. */
function ControlsCell({ className, children }: { className: string; children: ReactNode }) {
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: only shields the row, which checks keys itself
    <td className={className} onClick={(event: MouseEvent) => event.stopPropagation()}>
      {children}
    </td>
  );
}
