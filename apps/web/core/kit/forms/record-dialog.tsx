/*
 * Joins a confirm dialog to a form object that the caller owns, and holds no state itself.
 * Confirming awaits the form's save; a falsy result leaves the dialog open, with `FormProblem`
 * given the form to draw from. Closing without saving discards the edits first.
 */
import { announce } from '#core/browser/announce.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { ConfirmDialog, type ConfirmDialogProps } from './confirm-dialog.tsx';
import { FormProblem } from './form-problem.tsx';
import type { Aside } from './use-edits.ts';

interface RecordDialogProps extends Omit<ConfirmDialogProps, 'busy' | 'error' | 'onConfirm'> {
  /** What `useVersionedForm` gives. */
  form: {
    busy: boolean;
    isDirty: boolean;
    hasConflict: boolean;
    error: DisplayableError | null;
    save(): Promise<unknown>;
    reload(): void;
    discard(): void;
    aside?: Aside;
  };
  /** An area's own words for the conflict. */
  conflict?: string;
  onSaved?(): void;
}

/** Edits one record: it stays open until everything typed is saved, and says why it wasn't. */
export function RecordDialog(props: RecordDialogProps) {
  const { form, conflict, onSaved, children, ...dialog } = props;
  const { t } = useText();
  async function save() {
    if (!(await form.save())) return;
    // The caller's own `onClose`, not the wrapper below, so a finished save does not also run
    // `discard`.
    dialog.onClose();
    announce(t('saved'));
    onSaved?.();
  }
  // `confirm` stands before the spread, so a caller's label replaces it; the props after the
  // spread cannot be overridden.
  return (
    <ConfirmDialog
      confirm={t('save')}
      {...dialog}
      busy={form.busy}
      isBegun={form.isDirty}
      onConfirm={save}
      onClose={() => {
        form.discard();
        dialog.onClose();
      }}
    >
      {children}
      <FormProblem {...{ form, conflict }} />
    </ConfirmDialog>
  );
}
