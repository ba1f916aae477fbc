import { type ReactNode, useState } from 'react';
import { useAdminText } from '#core/administration/admin-texts.ts';
import { CopyButton } from '#core/kit/copying/copy-button.tsx';
import { Button, type ButtonProps, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { type Count, useVisitorsFormat } from './visitors-format.ts';
import './visitors-parts.css';

const COPIED_MS = 1600;

export function CountValue({ value }: { value: Count }) {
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
  variant?: ButtonProps['variant'];
  disabled?: boolean;
  /** Shows its own failure: the dialog closes however it went. */
  onConfirm(): unknown;
  children?: ReactNode;
}

export function ConfirmButton(props: ConfirmButtonProps) {
  const { label, question, variant = 'secondary', disabled, onConfirm, children } = props;
  const { t } = useText();
  const { v } = useVisitorsText();
  const [isOpen, setOpen] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const close = () => setOpen(false);

  async function confirm() {
    setBusy(true);
    try {
      await onConfirm();
    } finally {
      setBusy(false);
      close();
    }
  }

  const footer = (
    <>
      <SecondaryButton disabled={isBusy} onClick={close}>
        {t('cancel')}
      </SecondaryButton>
      <Button
        variant={variant === 'secondary' ? 'primary' : variant}
        disabled={isBusy}
        onClick={confirm}
      >
        {v('confirm')}
      </Button>
    </>
  );
  return (
    <>
      <Button size="sm" variant={variant} disabled={disabled} onClick={() => setOpen(true)}>
        {label}
      </Button>
      {isOpen && (
        <Dialog
          size="sm"
          title={label}
          lead={question}
          closeLabel={t('close')}
          onClose={close}
          footer={footer}
        >
          {children}
        </Dialog>
      )}
    </>
  );
}

export function CopyValueButton({ value, label }: { value: string; label: string }) {
  const words = { copy: useAdminText().ta('copy'), copied: useText().t('copied') };
  return <CopyButton value={value} what={label} words={words} feedbackMs={COPIED_MS} />;
}
