import { useState } from 'react';
import { ConfirmDialog, type ConfirmDialogProps } from './confirm-dialog.tsx';

type Question = Pick<ConfirmDialogProps, 'title' | 'lead' | 'confirm' | 'cancel' | 'danger'>;

/** In place of the browser's `confirm`: draw `dialog`, and `ask(question, onYes)` from a handler. */
export function useConfirm() {
  const [open, setOpen] = useState<{ question: Question; onYes(): void } | null>(null);
  const close = () => setOpen(null);
  return {
    ask: (question: Question, onYes: () => void) => setOpen({ question, onYes }),
    dialog: open && (
      <ConfirmDialog
        {...open.question}
        onClose={close}
        onConfirm={() => {
          close();
          open.onYes();
        }}
      />
    ),
  };
}
