/*
 * Supplies drawers that hold a form, and text fields for them. `FormDrawer` is the frame with
 * cancel and submit; `RecordDrawer` puts a versioned form into it and turns the form's save and
 * discard into the frame's submit and close. The fields add limits and writing direction but keep
 * no state: value and changes belong to the caller.
 */
import { type ComponentProps, type ReactNode, useId } from 'react';
import { mailAddressRule } from '#contracts/mailbox/mailbox-fields.ts';
import { MAILBOX_LENGTHS } from '#contracts/mailbox/mailbox-limits.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import type { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { MailboxErrorLine } from '#mailbox/kit/mailbox-states.tsx';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import './accounts.css';

interface FormDrawerProps {
  title: string;
  lead?: string;
  submitLabel: string;
  action: { busy: boolean; error: DisplayableError | null };
  /**
   * Reaches `Drawer` with the rest of the props; `RecordDrawer` sets it from the form's `isDirty`.
   */
  isBegun?: boolean;
  onSubmit(): void;
  onClose(): void;
  children: ReactNode;
}

export function FormDrawer({
  submitLabel,
  action,
  onSubmit,
  children,
  ...drawer
}: FormDrawerProps) {
  const { e } = useMailboxText();
  // The submit button sits in the footer, outside the form, and needs this id in its `form`
  // attribute to submit it.
  const formId = useId();

  const footer = (
    <>
      <SecondaryButton onClick={() => drawer.onClose()}>{e('cancel')}</SecondaryButton>
      <PrimaryButton type="submit" form={formId} disabled={action.busy}>
        {submitLabel}
      </PrimaryButton>
    </>
  );
  return (
    <Drawer isForm {...drawer} footer={footer} closeLabel={e('close')}>
      <Form
        id={formId}
        className="app-form mb-form"
        busy={action.busy}
        noValidate
        onSend={onSubmit}
      >
        {children}
        <MailboxErrorLine error={action.error} />
      </Form>
    </Drawer>
  );
}

interface RecordDrawerProps extends Pick<FormDrawerProps, 'title' | 'onClose' | 'children'> {
  form: ComponentProps<typeof RecordDialog>['form'];
  onSaved(): void;
}

/** `RecordDialog`, for more than fits into a dialog. */
export function RecordDrawer({ title, form, onClose, onSaved, children }: RecordDrawerProps) {
  const { e } = useMailboxText();
  async function save() {
    // `onSaved` is called only if the save gives a truthy answer; otherwise the drawer stays as it
    // is.
    if (await form.save()) onSaved();
  }
  function cancel() {
    // Cancel and the drawer's own close both come through here, so the form is told to discard in
    // either case, before the parent takes the drawer away.
    form.discard();
    onClose();
  }
  // The frame gets a null error because `FormProblem` shows the form's problems instead.
  return (
    <FormDrawer
      title={title}
      submitLabel={e(form.busy ? 'saving' : 'save')}
      action={{ busy: form.busy, error: null }}
      isBegun={form.isDirty}
      onSubmit={save}
      onClose={cancel}
    >
      {children}
      <FormProblem form={form} />
    </FormDrawer>
  );
}

interface TextFieldProps {
  label: string;
  value: string;
  onChange(text: string): void;
  disabled?: boolean;
}

export function AddressField({
  label,
  showErrors,
  ...input
}: TextFieldProps & { showErrors: boolean }) {
  const { e } = useMailboxText();
  // Nothing is marked until the caller sets `showErrors`. If the rule then fails, an empty field
  // reads as required, and a filled one such as `info@` as invalid, with the typed text repeated
  // in the hint.
  const isInvalid = showErrors && !mailAddressRule.safeParse(input.value).success;
  const problem = input.value ? e('invalidAddress', { value: input.value }) : e('required');
  return (
    <Field label={label} hint={isInvalid && problem}>
      <TextInput
        type="email"
        dir="ltr"
        maxLength={MAILBOX_LENGTHS.address}
        aria-invalid={isInvalid}
        data-autofocus
        {...input}
      />
    </Field>
  );
}

/**
 * `dir` is left unset while the field is empty, so it follows the page; with text in it, `auto`
 * lets the first strongly directional character decide.
 */
export function DisplayNameField({ label, ...input }: TextFieldProps) {
  return (
    <Field label={label}>
      <TextInput
        dir={input.value ? 'auto' : undefined}
        maxLength={MAILBOX_LENGTHS.displayName}
        {...input}
      />
    </Field>
  );
}
