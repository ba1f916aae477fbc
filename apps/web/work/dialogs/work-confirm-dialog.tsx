/*
 * Runs one write behind a confirmation: the confirm button passes `change` to `useAction`, whose
 * busy state reaches the dialog and whose failure reaches `WriteError` inside it.
 */
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog, type ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { WriteError } from '#work/actions/write-error.tsx';

interface WorkConfirmDialogProps extends Pick<ConfirmDialogProps, 'title' | 'confirm' | 'onClose'> {
  body: string;
  change(): Promise<unknown>;
  onChanged(): void;
  onReload(): void;
}

/** Asks before something leaves the lists, and stays open when that fails. */
export function WorkConfirmDialog(props: WorkConfirmDialogProps) {
  const { body, change, onChanged, onReload, ...dialog } = props;
  // Nothing here closes the dialog after a success, so `onChanged` has to.
  const action = useAction({ afterSuccess: onChanged });
  return (
    <ConfirmDialog danger busy={action.busy} onConfirm={() => action.run(change)} {...dialog}>
      <p>{body}</p>
      <WriteError action={action} onReload={onReload} />
    </ConfirmDialog>
  );
}
