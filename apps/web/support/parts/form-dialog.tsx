/*
 * Builds the shared frame for dialogs that confirm a change through a form. A dialog gets its
 * runner from useDialogAction, passes it to FormDialog as the action, and starts it from
 * confirm.act. The runner's busy state then blocks a second confirmation, its error appears under
 * the fields, and success reports the change and closes the dialog.
 */
import { type ReactNode, useId } from 'react';
import { MAX_REASON_LENGTH } from '#contracts/support/support-limits.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useSupportAction } from '#support/live/support-actions.ts';
import { SupportDialog } from '#support/parts/support-dialog.tsx';
import { SupportError } from '#support/parts/support-states.tsx';
import { useSupportText } from '#support/support-texts.ts';
import './parts.css';

export interface ConversationDialogProps {
  compact?: boolean;
  onClose(): void;
  /** After its change succeeded. */
  onDone(): void;
}

/**
 * Leaves out onDone because the frame never reports success itself; that comes from the runner
 * behind the action.
 */
interface FormDialogProps extends Omit<ConversationDialogProps, 'onDone'> {
  title: string;
  lead?: string;
  isBegun?: boolean;
  /** Without it the dialog is only closed, or left by what its content offers. */
  confirm?: { label: string; enabled: boolean; danger?: boolean; act(): void };
  action: { busy: boolean; error: DisplayableError | null };
  children: ReactNode;
}

/** Enter in a field confirms. */
export function FormDialog({ confirm, action, children, ...dialog }: FormDialogProps) {
  const { s } = useSupportText();
  // Ties the submit button to the form by id, since the button sits in the footer, outside the
  // form element.
  const formId = useId();
  // Used twice: to disable the button and again in onSend, so a form sent any other way still
  // cannot act while busy or not enabled. Without confirm it is undefined and sending does
  // nothing.
  const isReady = confirm?.enabled && !action.busy;

  const footer = (
    <>
      <SecondaryButton onClick={() => dialog.onClose()}>{s('ibCancel')}</SecondaryButton>
      {confirm && (
        <Button
          type="submit"
          form={formId}
          variant={confirm.danger ? 'danger' : 'primary'}
          disabled={!isReady}
        >
          {confirm.label}
        </Button>
      )}
    </>
  );
  return (
    <SupportDialog {...dialog} footer={footer}>
      <Form
        id={formId}
        className="app-form"
        busy={action.busy}
        noValidate
        onSend={() => isReady && confirm.act()}
      >
        {children}
        <SupportError error={action.error} />
      </Form>
    </SupportDialog>
  );
}

/** The runner of a dialog that closes once its change is made. */
export function useDialogAction({ onDone, onClose }: ConversationDialogProps) {
  // A stale result calls onDone but leaves the dialog open; only success also closes it.
  return useSupportAction({
    onStale: onDone,
    afterSuccess() {
      onDone();
      onClose();
    },
  });
}

export function ReasonField(field: { value: string; onChange(text: string): void }) {
  const { s } = useSupportText();
  return (
    <Field label={s('ibReasonOptional')}>
      <TextInput {...field} maxLength={MAX_REASON_LENGTH} />
    </Field>
  );
}
