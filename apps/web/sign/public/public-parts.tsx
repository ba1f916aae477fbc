/*
 * Supplies the public pages with a card, headings, a toned result, a guarded form and a code
 * field. The form and the field keep no state of their own: the page holds the values, works out
 * `isReady`, for a code with `isWholeCode`, and passes both down.
 */
import { CircleCheck, CircleX } from 'lucide-react';
import type { ComponentProps, FormEvent, ReactNode } from 'react';
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { classNames } from '#core/kit/styles/class-names.ts';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';

export function PublicCard({ className, ...card }: ComponentProps<'section'>) {
  // `className` is taken out of `card`; left in, the spread that follows would overwrite the
  // joined classes.
  return <Card className={classNames('sign-public-card', className)} {...card} />;
}

export function IconHeading({ icon, children }: { icon: ReactNode; children: ReactNode }) {
  return (
    <h2 className="sign-icon-heading">
      {icon}
      {children}
    </h2>
  );
}

interface ResultProps {
  isGood?: boolean;
  icon?: ReactNode;
  heading: string;
  level?: 'h1' | 'h2';
  children?: ReactNode;
}

/**
 * Renamed with a capital because JSX takes a lower-case tag for an element of that very name.
 * Without `isGood` the tone is danger.
 */
export function Result({ isGood, icon, heading, level: Heading = 'h2', children }: ResultProps) {
  return (
    <div className="sign-result" data-tone={isGood ? 'success' : 'danger'}>
      <span className="sign-result-icon">{icon ?? (isGood ? <CircleCheck /> : <CircleX />)}</span>
      <Heading data-page-title="">{heading}</Heading>
      {children}
    </div>
  );
}

interface GuardedFormProps {
  isReady: boolean;
  onSubmit(): void;
  children: ReactNode;
}

/** The keyboard submits only when the button would. */
export function GuardedForm({ isReady, onSubmit, children }: GuardedFormProps) {
  function submit(event: FormEvent) {
    // Comes before the check, so that a form that is not ready does not make the browser load the
    // page anew either.
    event.preventDefault();
    if (isReady) onSubmit();
  }
  return (
    <form className="app-form" noValidate onSubmit={submit}>
      {children}
    </form>
  );
}

export function isWholeCode(code: string): boolean {
  return code.length === SIGN_LIMITS.otpLength;
}

/**
 * Digits of other scripts are turned into Latin ones first, since `\D` would drop them. With a
 * length of six, '12 34-567' becomes '123456'.
 */
export function CodeInput({ value, onChange }: { value: string; onChange(code: string): void }) {
  // Cut here, not by `maxLength`: a code pasted with a space would lose its last digit.
  const take = (typed: string) =>
    onChange(toLatinDigits(typed).replace(/\D/g, '').slice(0, SIGN_LIMITS.otpLength));
  return (
    <TextInput
      className="sign-code-input"
      value={value}
      onChange={take}
      inputMode="numeric"
      autoComplete="one-time-code"
      pattern="\d{6}"
      dir="ltr"
      autoFocus
    />
  );
}
