/*
 * Draws a whole settings page from the state that a `RecordList` holds: the buttons here only ask
 * the list to open a layer, and the layer decides whether a form or the archive question is drawn
 * over the table. The outcomes of the list go to the form, which closes itself or reports a
 * conflict through them. Notices and errors of the list's action appear on the page, unless an
 * open layer or a covering dialog has that place.
 */
import { Plus } from 'lucide-react';
import type { ReactNode } from 'react';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import type { VersionedRecord } from '#core/kit/forms/new-record.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { SettingsErrorLine, SettingsNotice } from '#support/settings/kit/lines.tsx';
import { SupportConfirmDialog } from '#support/settings/kit/support-confirm-dialog.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import type { RecordFormProps } from './use-record-form.ts';
import type { RecordList } from './use-record-list.ts';

/**
 * Counted in characters as `slice` does: of a text of 1000 the first 400 are drawn, and one of 90
 * is drawn whole.
 */
const EXCERPT_LENGTH = 400;

/**
 * A record is called by its `name` or its `title`, and the buttons of its row need one of them for
 * their labels.
 */
type Listed = VersionedRecord & { isDefault?: boolean } & ({ name: string } | { title: string });

interface RecordPageProps<Row extends Listed> {
  /** In `ADMIN_SECTIONS`, such as "support/inboxes". */
  path: string;
  /**
   * Names both the page and, for assistive technology, its table.
   */
  title: string;
  lead: string;
  newLabel: string;
  list: RecordList<Row>;
  columns: readonly TableColumn<Row>[];
  empty: ReactNode;
  archiveTitle: string;
  /**
   * Called on each render while the question is open, with the list's newest version of the record
   * if it has one.
   */
  archiveLead(record: Row): string;
  /**
   * Called as a plain function, and only while a form is open. It has to return an element and
   * leave hooks to that element's component, or the page's own hooks would change in number
   * between renders.
   */
  form(props: RecordFormProps<Row>): ReactNode;
  /** Before "Edit" and "Archive". */
  rowActions?(record: Row): ReactNode;
  above?: ReactNode;
  /** By a dialog of the page's own, which shows the action's error itself. */
  isCovered?: boolean;
  /** Below the table. */
  children?: ReactNode;
}

/** A table of records, a drawer to make or change one, and a question before one is archived. */
export function RecordPage<Row extends Listed>(props: RecordPageProps<Row>) {
  const { path, title, lead, list, columns, empty } = props;
  // At most one layer is open: its `kind` picks the form or the question, and null leaves the bare
  // table.
  const { action, layer } = list;
  const { sa } = useSupportAdminText();
  // Null stands for no record yet, so the form that opens makes a new one.
  const newButton = (
    <PrimaryButton icon={<Plus />} onClick={() => list.edit(null)}>
      {props.newLabel}
    </PrimaryButton>
  );
  const rowActions = (record: Row) => (
    <>
      {props.rowActions?.(record)}
      <RowButtons record={record} list={list} />
    </>
  );
  return (
    <AdminPageFrame {...{ path, title, lead }} actions={newButton}>
      <SettingsNotice message={action.notice} />
      {!layer && !props.isCovered && <SettingsErrorLine error={action.error} />}
      {props.above}
      <ResourceView resource={list.resource} keep>
        {(rows) => (
          <Card flush>
            <DataTable label={title} {...{ rows, columns, empty, rowActions }} />
          </Card>
        )}
      </ResourceView>
      {props.children}
      {layer?.kind === 'form' &&
        props.form({
          record: layer.record,
          listed: list.resource.data ?? [],
          ...list.outcomes,
        })}
      {layer?.kind === 'archive' && (
        <SupportConfirmDialog
          title={props.archiveTitle}
          lead={props.archiveLead(layer.record)}
          confirmLabel={sa('archive')}
          busy={action.busyKey === 'archive'}
          error={action.error}
          onConfirm={() => list.archive(layer.record)}
          onClose={list.outcomes.onClose}
        />
      )}
    </AdminPageFrame>
  );
}

/**
 * The labels include the record's name, since "Edit" alone would sound the same in each row.
 * Archiving is disabled for a default record, and its title gives the reason.
 */
function RowButtons<Row extends Listed>({ record, list }: { record: Row; list: RecordList<Row> }) {
  const { sa } = useSupportAdminText();
  // Widened from the type parameter to the plain union, so that the `in` check below can tell its
  // two shapes apart.
  const listed: Listed = record;
  const name = 'name' in listed ? listed.name : listed.title;
  // One action serves the whole list, so while it runs the buttons of all rows are disabled, not
  // just those of the record concerned.
  const isBusy = list.action.busy;
  return (
    <>
      <Button
        size="sm"
        aria-label={sa('itemAction', { action: sa('edit'), name })}
        disabled={isBusy}
        onClick={() => list.edit(record)}
      >
        {sa('edit')}
      </Button>
      <Button
        size="sm"
        className="sups-danger"
        aria-label={sa('itemAction', { action: sa('archive'), name })}
        title={record.isDefault ? sa('defaultCannotArchive') : undefined}
        disabled={isBusy || record.isDefault}
        onClick={() => list.askToArchive(record)}
      >
        {sa('archive')}
      </Button>
    </>
  );
}

/** The first lines of a long text. */
function Excerpt({ text }: { text: string }) {
  return <span className="sups-excerpt">{text.slice(0, EXCERPT_LENGTH)}</span>;
}

interface NameCellProps {
  name: string;
  isDefault?: boolean;
  /** Of a text, the first lines. */
  note?: ReactNode;
  /** Further badges. */
  children?: ReactNode;
}

/**
 * The name and the note are isolated with `bdi`, so that text in a right-to-left script does not
 * reorder the badges and punctuation around it. Only a note that is a string is shortened; an
 * element is drawn as it is.
 */
export function NameCell({ name, isDefault, note, children }: NameCellProps) {
  const { sa } = useSupportAdminText();
  return (
    <div className="sups-name-cell">
      <div className="sups-inline">
        <b>
          <bdi>{name}</bdi>
        </b>
        {isDefault && <Chip tone="primary">{sa('default')}</Chip>}
        {children}
      </div>
      {note && (
        <small className="app-note">
          <bdi>{typeof note === 'string' ? <Excerpt text={note} /> : note}</bdi>
        </small>
      )}
    </div>
  );
}
