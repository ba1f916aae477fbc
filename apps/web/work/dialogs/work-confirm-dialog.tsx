import { ConfirmDialog, type ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';

interface WorkConfirmDialogProps
  extends Pick<ConfirmDialogProps, 'title' | 'onConfirm' | 'onClose' | 'busy' | 'error'> {
  body: string;
  confirm: string;
}

export function WorkConfirmDialog({ body, ...dialog }: WorkConfirmDialogProps) {
  return (
    <ConfirmDialog danger {...dialog}>
      <p>{body}</p>
    </ConfirmDialog>
  );
}
