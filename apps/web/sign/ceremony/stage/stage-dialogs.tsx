/*
 * Asks for a field's value, for a successor or for the reason to decline, each in a confirm
 * dialog. Input is tidied or trimmed only on confirmation and then handed to onConfirm; sending it
 * and closing the dialog are left to the parent. The value dialog keeps its own draft, begun from
 * `initial`. The other two are controlled, so their drafts belong to the parent and can outlast
 * the dialog.
 */
import { useState } from 'react';
import { EMAIL_FORM } from '#contracts/email-address.ts';
import type { FilledField } from '#contracts/sign/sign.ts';
import { MAX_NAME_LENGTH } from '#contracts/sign/sign-limits.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { maxLengthOf, tidyValue } from '#rules/sign/field-rules.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

/**
 * The dialogs take out the props they use themselves and pass the rest, `busy` and `onClose` among
 * them, straight to ConfirmDialog.
 */
interface DialogProps<Value> {
  busy: boolean;
  onConfirm(value: Value): void;
  onClose(): void;
}

/**
 * The parent must store what onChange gives and pass it back as `value`, or typing has no effect.
 */
interface DraftProps<Value> extends DialogProps<Value> {
  value: Value;
  onChange(value: Value): void;
}

/**
 * Also decides the direction: the types listed here are written from left to right, the others
 * follow their text.
 */
const KEYPADS = new Map<string, 'decimal' | 'email'>([
  ['number', 'decimal'],
  ['email', 'email'],
]);

export function FieldValueDialog(
  props: DialogProps<string> & { field: FilledField; initial: string },
) {
  const { field, initial, onConfirm, ...dialog } = props;
  const { s } = useSignText();
  // `initial` is read at mount only; a later change of the prop does not reach the draft.
  const [value, setValue] = useState(initial);
  const title = field.label || s(`ft_${field.type}`);
  const keypad = KEYPADS.get(field.type);
  // A required field cannot be confirmed while blank, but an optional one can be emptied. A number
  // is typed into a plain text input with a decimal keypad, so the draft remains a string until
  // tidyValue gets it.
  return (
    <ConfirmDialog
      {...dialog}
      title={title}
      cancel={s('back')}
      confirm={s('c_confirm')}
      disabled={field.required && !value.trim()}
      onConfirm={() => onConfirm(tidyValue(field, value))}
    >
      <Field label={title}>
        {field.type === 'dropdown' ? (
          <Select
            value={value}
            onChange={setValue}
            placeholder={s('c_choose')}
            options={field.options.map((option) => ({ value: option, label: option }))}
          />
        ) : (
          <TextInput
            value={value}
            onChange={setValue}
            type={field.type === 'email' ? 'email' : 'text'}
            inputMode={keypad}
            dir={keypad ? 'ltr' : 'auto'}
            maxLength={maxLengthOf(field)}
            data-autofocus
          />
        )}
      </Field>
    </ConfirmDialog>
  );
}

export function DelegateDialog(props: DraftProps<{ name: string; email: string; reason: string }>) {
  const { value, onChange, onConfirm, ...dialog } = props;
  const { s } = useSignText();
  // The trimmed copies serve the check and the result, while the inputs keep the raw text.
  // Trimming that as well would remove a space at the end before the next word could be typed.
  const [name, email, reason] = [value.name.trim(), value.email.trim(), value.reason.trim()];
  // Ties one input to one key. onChange hands over the whole object with that key replaced, so the
  // other two entries are kept.
  const bind = (key: keyof typeof value) => ({
    value: value[key],
    onChange: (text: string) => onChange({ ...value, [key]: text }),
  });
  // The reason must have 3 characters after trimming: ' ok ' counts as 2 and leaves the button
  // disabled.
  return (
    <ConfirmDialog
      {...dialog}
      size="md"
      title={s('c_delegateTitle')}
      lead={s('c_delegateLead')}
      cancel={s('back')}
      confirm={s('c_delegateConfirm')}
      disabled={!name || !EMAIL_FORM.test(email) || reason.length < 3}
      onConfirm={() => onConfirm({ name, email, reason })}
    >
      <Field label={s('c_delegateName')}>
        <TextInput {...bind('name')} maxLength={MAX_NAME_LENGTH} data-autofocus />
      </Field>
      <Field label={s('c_delegateEmail')}>
        <TextInput {...bind('email')} type="email" dir="ltr" />
      </Field>
      <Field label={s('c_delegateReason')}>
        <TextArea {...bind('reason')} maxLength={500} />
      </Field>
    </ConfirmDialog>
  );
}

export function DeclineDialog(props: DraftProps<string> & { isReasonRequired: boolean }) {
  const { value, onChange, onConfirm, isReasonRequired, ...dialog } = props;
  const { s } = useSignText();
  // If no reason is required, a blank one can be confirmed and is passed on as an empty string.
  return (
    <ConfirmDialog
      {...dialog}
      danger
      title={s('c_declineTitle')}
      lead={s('c_declineLead')}
      cancel={s('back')}
      confirm={s('c_decline')}
      disabled={isReasonRequired && !value.trim()}
      onConfirm={() => onConfirm(value.trim())}
    >
      <Field label={s(isReasonRequired ? 'c_declineReasonRequired' : 'c_declineReason')}>
        <TextArea value={value} onChange={onChange} maxLength={1000} data-autofocus />
      </Field>
    </ConfirmDialog>
  );
}
