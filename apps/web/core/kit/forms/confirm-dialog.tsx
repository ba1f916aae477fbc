import { type ReactNode, useId, useState } from 'react';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import type { LayerSize } from '#core/kit/overlay/sheet.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { Form } from './form.tsx';
import { useFormText } from './form-texts.ts';
import { InlineError } from './inline-error.tsx';
import { TextArea } from './text-inputs.tsx';

export interface ConfirmDialogProps {
  title: ReactNode;
  lead?: ReactNode;
  /** The buttons' words: "Confirm" and "Cancel" unless given. */
  confirm?: string;
  cancel?: string;
  confirmIcon?: ReactNode;
  size?: LayerSize;
  /** Names the cross; "Close" unless given. */
  closeLabel?: string;
  /** A further button, at the other end of the foot. */
  aside?: ReactNode;
  /** For a form that checks its fields itself, in its own words. */
  noValidate?: boolean;
  /** Of `useKeptFields`. */
  isBegun?: boolean;
  danger?: boolean;
  busy?: boolean;
  disabled?: boolean;
  error?: DisplayableError | null;
  onConfirm(): void;
  onClose(): void;
  children?: ReactNode;
}

/** A question, or a small form: Enter in a field confirms. The caller closes it once it worked. */
export function ConfirmDialog(props: ConfirmDialogProps) {
  const t = useFormText();
  const formId = useId();
  const { title, lead, danger, error, isBegun, onClose, children } = props;
  const isBlocked = props.busy || props.disabled;

  const footer = (
    <>
      {props.aside && <span className="app-dialog-aside">{props.aside}</span>}
      <SecondaryButton onClick={() => onClose()}>{props.cancel ?? t('cancel')}</SecondaryButton>
      <Button
        type="submit"
        form={formId}
        variant={danger ? 'danger' : 'primary'}
        icon={props.confirmIcon}
        disabled={isBlocked}
      >
        {props.confirm ?? t('confirm')}
      </Button>
    </>
  );
  return (
    <Dialog
      size={props.size ?? 'sm'}
      {...{ title, lead, footer, isBegun, onClose }}
      closeLabel={props.closeLabel ?? t('close')}
    >
      <Form
        id={formId}
        className="app-form"
        busy={props.busy}
        noValidate={props.noValidate}
        onSend={() => isBlocked || props.onConfirm()}
      >
        {children}
        <InlineError reveals error={error} />
      </Form>
    </Dialog>
  );
}

export interface ReasonDialogProps extends Omit<ConfirmDialogProps, 'onConfirm'> {
  /** The field's label: "Reason" unless given. */
  label?: string;
  /** Below the field: the least length, unless given. */
  hint?: string;
  /** 0 makes the reason optional. */
  minLength?: number;
  maxLength?: number;
  /** Gets the reason trimmed. */
  onConfirm(reason: string): void;
}

export function ReasonDialog({
  label,
  hint,
  minLength = 3,
  maxLength = 500,
  disabled,
  onConfirm,
  children,
  ...dialog
}: ReasonDialogProps) {
  const t = useFormText();
  const [typed, setTyped] = useState('');
  const reason = typed.trim();
  return (
    <ConfirmDialog
      {...dialog}
      disabled={disabled || reason.length < minLength}
      onConfirm={() => onConfirm(reason)}
    >
      {children}
      <Field
        label={label ?? t('reason')}
        hint={hint ?? (minLength > 1 && t('atLeast', { count: minLength }))}
      >
        <TextArea value={typed} onChange={setTyped} maxLength={maxLength} data-autofocus />
      </Field>
    </ConfirmDialog>
  );
}
