import { financeErrorMessage } from '#business/finance/finance-texts.ts';
import type { InvoiceDetail } from '#contracts/finance/finance.ts';
import { useAction } from '#core/async/use-action.ts';

export interface ActionDialogProps {
  /** As it was when the dialog opened, so that a second try repeats the very same request. */
  detail: InvoiceDetail;
  onClose(): void;
  /** Closes the dialog too. */
  onChanged(): void;
}

/** One request of a dialog. */
export function useInvoiceAction({ onClose, onChanged }: ActionDialogProps) {
  const { run, busy, error } = useAction({ describe: financeErrorMessage });

  // After a lost answer or a colleague's change, what stands behind the dialog is out of date.
  return { run, dialog: { busy, error, onClose: busy || error ? onChanged : onClose } };
}
