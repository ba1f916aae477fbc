/*
 * Small parts shared by visitors pages: values kept in reading order, a status message, a button
 * that asks before it acts, and a copy button. The confirm button holds the only state here:
 * whether its dialog is open, and whether the action is running.
 */
import { type ReactNode, useState } from 'react';
import { CopyButton } from '#core/kit/copying/copy-button.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { Button, type ButtonProps } from '#core/kit/overlay/buttons.tsx';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { type Count, useVisitorsFormat } from './visitors-format.ts';
import './visitors-parts.css';

const COPIED_MS = 1600;

export function CountValue({ value }: { value: Count }) {
  // Isolated and set left to right, so that a minus sign or separator keeps its place within
  // right-to-left text.
  return <bdi dir="ltr">{useVisitorsFormat().count(value)}</bdi>;
}

export function MinutesValue({ value }: { value: number }) {
  const { v } = useVisitorsText();
  return <bdi className="vs-nowrap">{v('minutes', { n: useVisitorsFormat().count(value) })}</bdi>;
}

/** For a table's cell, which must see the bare dash to count as empty. */
export function nameOrDash(name: string | null | undefined): ReactNode {
  return name ? <bdi>{name}</bdi> : '—';
}

export function FlashMessage({ message }: { message?: string | null | false }) {
  // Takes `false` as well, so callers can write `condition && text`.
  if (!message) return null;
  return (
    <p className="vs-flash" role="status">
      {message}
    </p>
  );
}

interface ConfirmButtonProps {
  label: string;
  question: string;
  /** In place of "Cancel", where cancelling is what is asked about. */
  keep?: string;
  /**
   * With `danger` the dialog is styled as dangerous too, not only the button.
   */
  variant?: ButtonProps['variant'];
  disabled?: boolean;
  /** Shows its own failure: the dialog closes however it went. */
  onConfirm(): unknown;
  /**
   * Shown inside the dialog, for example further fields to fill in before confirming.
   */
  children?: ReactNode;
}

export function ConfirmButton(props: ConfirmButtonProps) {
  const { label, question, keep, variant = 'secondary', disabled, onConfirm, children } = props;
  const [isOpen, setOpen] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const close = () => setOpen(false);

  // Awaiting works for a plain return value as well as a promise. The `finally` ends the busy
  // state and closes the dialog after a failure too, but does not swallow the error: it still
  // rejects the promise given to the dialog.
  async function confirm() {
    setBusy(true);
    try {
      await onConfirm();
    } finally {
      setBusy(false);
      close();
    }
  }

  return (
    <>
      <Button size="sm" variant={variant} disabled={disabled} onClick={() => setOpen(true)}>
        {label}
      </Button>
      {isOpen && (
        <ConfirmDialog
          title={label}
          lead={question}
          cancel={keep}
          danger={variant === 'danger'}
          busy={isBusy}
          onConfirm={confirm}
          onClose={close}
        >
          {children}
        </ConfirmDialog>
      )}
    </>
  );
}

/**
 * The label tells the copy button what is being copied; here it is the email or the title beside
 * the value.
 */
export function CopyValueButton({ value, label }: { value: string; label: string }) {
  const { v } = useVisitorsText();
  const words = { copy: v('copy'), copied: v('copied') };
  return <CopyButton value={value} what={label} words={words} feedbackMs={COPIED_MS} />;
}
