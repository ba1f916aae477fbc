/*
 * Presets the shared confirm dialog for removals in the administration: it is marked as dangerous,
 * and the words for keeping and closing are fixed. The caller names the confirming button and
 * passes the rest through.
 */
import { ConfirmDialog, type ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { useAdminText } from './admin-texts.ts';

interface AdminConfirmDialogProps
  extends Pick<
    ConfirmDialogProps,
    'title' | 'onConfirm' | 'onClose' | 'busy' | 'disabled' | 'children'
  > {
  confirmLabel: string;
}

/** Before something is taken away. The children say what follows from it. */
export function AdminConfirmDialog({ confirmLabel, ...dialog }: AdminConfirmDialogProps) {
  const { ta } = useAdminText();
  return (
    <ConfirmDialog
      {...dialog}
      danger
      confirm={confirmLabel}
      cancel={ta('adKeep')}
      closeLabel={ta('cancel')}
    />
  );
}
