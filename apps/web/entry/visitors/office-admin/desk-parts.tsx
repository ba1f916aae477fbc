/*
 * Shared pieces for tabs that list records and edit one of them at a time. DeskTable keeps the id
 * of the row being edited, and its edit button brings up whatever dialog the caller renders for
 * that row. DeskDialog is a frame such a dialog can put around its fields, with its button text
 * taken from the busy state of a versioned form. Closing clears the id, which takes the dialog out
 * of the tree.
 */
import { type ReactNode, useState } from 'react';
import type { OfficeAdminData } from '#contracts/visitors/office-admin.ts';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import type { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useCanManageVisitors } from '#entry/visitors/kit/visitors-hooks.ts';
import { useOfficeAdminText } from '#entry/visitors/office-admin-texts.ts';

export interface DeskTabProps {
  data: OfficeAdminData;
  reload(): void;
}

export function mark(isOn: boolean): string {
  return isOn ? '✓' : '—';
}

interface DeskTableProps<Row> {
  label: string;
  icon: ReactNode;
  rows: readonly Row[];
  columns: readonly TableColumn<Row>[];
  /**
   * Called only while a row is being edited. The dialog stays until it calls close or its row is
   * gone.
   */
  dialog(row: Row, close: () => void): ReactNode;
}

/** The dialog gets its row as last loaded, so that a conflict can be settled in it. */
export function DeskTable<Row extends { id: string }>({
  icon,
  dialog,
  ...table
}: DeskTableProps<Row>) {
  const { t } = useOfficeAdminText();
  const canManage = useCanManageVisitors();
  const [editedId, setEditedId] = useState<string | null>(null);
  // Only the id is state, so the row is looked up on each render: after a reload the dialog gets
  // the new row, and it disappears if that id is no longer listed.
  const edited = table.rows.find(({ id }) => id === editedId);
  const edit = ({ id }: Row) => (
    <SecondaryButton size="sm" onClick={() => setEditedId(id)}>
      {t('edit')}
    </SecondaryButton>
  );
  return (
    <>
      <Card flush>
        <DataTable
          {...table}
          rowActions={canManage ? edit : undefined}
          empty={<EmptyState icon={icon} title={table.label} />}
        />
      </Card>
      {edited && dialog(edited, () => setEditedId(null))}
    </>
  );
}

interface DeskDialogProps {
  title: string;
  /**
   * Passed without change, because the fields given as children do the editing.
   */
  form: Omit<ReturnType<typeof useVersionedForm>, 'change'>;
  onClose(): void;
  children: ReactNode;
}

export function DeskDialog({ title, form, onClose, children }: DeskDialogProps) {
  const { t } = useOfficeAdminText();
  return (
    <RecordDialog
      size="md"
      title={title}
      confirm={t(form.busy ? 'saving' : 'save')}
      form={form}
      onClose={onClose}
    >
      {children}
    </RecordDialog>
  );
}
