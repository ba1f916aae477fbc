/*
 * Asks before a dangerous step, with the support area's own texts. The confirm button says that
 * work is under way while `busy` is set, and the fixed props follow the spread, so callers cannot
 * replace them.
 */
import { ConfirmDialog, type ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

interface SupportConfirmDialogProps
  extends Pick<ConfirmDialogProps, 'title' | 'lead' | 'busy' | 'error' | 'onConfirm' | 'onClose'> {
  confirmLabel: string;
}

export function SupportConfirmDialog({ confirmLabel, ...dialog }: SupportConfirmDialogProps) {
  const { sa } = useSupportAdminText();
  return (
    <ConfirmDialog
      {...dialog}
      danger
      confirm={dialog.busy ? sa('working') : confirmLabel}
      cancel={sa('cancel')}
      closeLabel={sa('cancel')}
    />
  );
}
