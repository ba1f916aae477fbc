import { ConfirmDialog, type ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';

/** A question or small form, whose ways out both say "Back". */
export function SignDialog(props: ConfirmDialogProps) {
  const { s } = useSignText();
  return <ConfirmDialog cancel={s('back')} closeLabel={s('back')} {...props} />;
}
