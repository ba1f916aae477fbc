import { useFinanceRunner } from '#business/finance/finance-hooks.ts';
import type { InvoiceDetail } from '#contracts/finance/finance.ts';

export interface ActionDialogProps {
  /** As it was when the dialog opened, so that a second try repeats the very same request. */
  detail: InvoiceDetail;
  onClose(): void;
  /** Closes the dialog too. */
  onChanged(): void;
}

/** One request of a dialog. */
export function useInvoiceAction({ onClose, onChanged }: ActionDialogProps) {
  const { run, busy, error } = useFinanceRunner();

  function act<Result>(
    request: () => Promise<Result>,
    onDone: (result: Result) => void = onChanged,
  ) {
    run(request, { onDone });
  }

  // After a lost answer or a colleague's change, what stands behind the dialog is out of date.
  return { act, dialog: { busy, error, onClose: busy || error ? onChanged : onClose } };
}
