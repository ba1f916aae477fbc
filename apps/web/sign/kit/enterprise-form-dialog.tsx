/*
 * Gives ConfirmDialog its large size and the words for saving; the caller's props come last, so
 * they replace a default of the same name.
 */
import { ConfirmDialog, type ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

/** A large form that is saved or cancelled. */
export function EnterpriseFormDialog(props: ConfirmDialogProps) {
  const { t } = useSignEnterpriseText();
  return (
    <ConfirmDialog
      size="lg"
      noValidate
      closeLabel={t('back')}
      cancel={t('cancel')}
      confirm={t(props.busy ? 'saving' : 'save')}
      {...props}
    />
  );
}
