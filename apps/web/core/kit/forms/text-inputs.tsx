import { type ComponentProps, useState } from 'react';
import { EMAIL_FORM, MAX_EMAIL_LENGTH } from '#contracts/email-address.ts';
import { classNames } from '#core/kit/styles/class-names.ts';
import { withoutMarks } from '#rules/reading/typed-digits.ts';
import { useIsSending } from './form.tsx';
import '#core/kit/overlay/fields.css';

type TextProps<Tag extends 'input' | 'textarea'> = Omit<ComponentProps<Tag>, 'onChange'> & {
  value: string;
  onChange(text: string): void;
};

const EMAIL_RULES = {
  // Browsers take `name@company` for an address, the service does not.
  pattern: EMAIL_FORM.source,
  title: 'name@company.com',
  maxLength: MAX_EMAIL_LENGTH,
};

interface TextInputProps extends TextProps<'input'> {
  /**
   * Why the text will not do; empty while it does. It is shown once the field is left, and keeps
   * the form from being sent. Such a field takes no `ref`.
   */
  problem?: string | undefined;
}

export function TextInput({ onChange, className, problem = '', ...input }: TextInputProps) {
  const [isTyping, setTyping] = useState(false);
  const isMarked = problem !== '' && !isTyping;
  const isEmail = input.type === 'email';
  return (
    <>
      <input
        className={classNames('app-input', className)}
        readOnly={useIsSending()}
        ref={(field) => field?.setCustomValidity(problem)}
        {...(isEmail && EMAIL_RULES)}
        // By its mode, a field's Arabic digits are turned into Latin ones.
        inputMode={input.type === 'tel' ? 'tel' : undefined}
        {...input}
        aria-invalid={isMarked || input['aria-invalid']}
        onChange={({ target: { value } }) => {
          setTyping(true);
          // An address that was copied from Arabic text looks right, and no mail would arrive.
          onChange(isEmail ? withoutMarks(value) : value);
        }}
        onBlur={(event) => {
          setTyping(false);
          input.onBlur?.(event);
        }}
        onInvalid={(event) => {
          setTyping(false);
          input.onInvalid?.(event);
        }}
      />
      {isMarked && (
        <small className="app-field-problem" role="alert">
          {problem}
        </small>
      )}
    </>
  );
}

/** For a text to be copied, such as a link: whoever gets into it has all of it selected. */
export function ReadOnlyInput({ className, ...input }: ComponentProps<'input'>) {
  return (
    <input
      className={classNames('app-input', className)}
      dir="ltr"
      readOnly
      onFocus={(event) => event.target.select()}
      {...input}
    />
  );
}

export function TextArea({ onChange, className, ...area }: TextProps<'textarea'>) {
  return (
    <textarea
      className={classNames('app-textarea', className)}
      rows={3}
      // What is written decides the direction; an empty field follows the page.
      dir={area.value ? 'auto' : undefined}
      readOnly={useIsSending()}
      onChange={(event) => onChange(event.target.value)}
      {...area}
    />
  );
}
