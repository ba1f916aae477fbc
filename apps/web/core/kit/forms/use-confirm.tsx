import { useState } from 'react';
import { ConfirmDialog, type ConfirmDialogProps } from './confirm-dialog.tsx';

type Question = Pick<ConfirmDialogProps, 'title' | 'lead' | 'confirm' | 'cancel' | 'danger'>;

/**
 * In place of the browser's `confirm`: draw `dialog`, and `ask(question, onYes)` from a handler. What
 * stands already as if it were decided is taken back by `onNo`.
 */
export function useConfirm() {
  const [open, setOpen] = useState<{ question: Question; onYes(): void; onNo?(): void } | null>(
    null,
  );
  const close = () => setOpen(null);
  return {
    ask: (question: Question, onYes: () => void, onNo?: () => void) =>
      setOpen({ question, onYes, onNo }),
    dialog: open && (
      <ConfirmDialog
        {...open.question}
        onClose={() => {
          close();
          open.onNo?.();
        }}
        onConfirm={() => {
          close();
          open.onYes();
        }}
      />
    ),
  };
}
