import { useFinanceRunner } from '#business/finance/finance-hooks.ts';
import type { InvoiceDetail } from '#contracts/finance/finance.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';

export interface ActionDialogProps {
  /** As it was when the dialog opened, so that a second try repeats the very same request. */
  detail: InvoiceDetail;
  onClose(): void;
  /** Closes the dialog too. */
  onChanged(): void;
}

/** One request of a dialog: trying it again after a lost answer does nothing twice. */
export function useInvoiceAction({ onClose, onChanged }: ActionDialogProps) {
  const keys = useRetryKeys();
  const { run, busy, error } = useFinanceRunner();

  function act<Body, Result>(
    body: Body,
    request: (body: Body, options: { key: string }) => Promise<Result>,
    onDone: (result: Result) => void = onChanged,
  ) {
    run(() => request(body, { key: keys.keyFor(body) }), { onDone });
  }

  // After a lost answer or a colleague's change, what stands behind the dialog is out of date.
  return { act, dialog: { busy, error, onClose: busy || error ? onChanged : onClose } };
}
