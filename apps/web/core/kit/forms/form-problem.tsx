import { useRef } from 'react';
import { reveal } from '#core/browser/reveal.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { type ButtonProps, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useFormText } from './form-texts.ts';
import { InlineError } from './inline-error.tsx';
import type { Aside } from './use-edits.ts';

const FIRST_FIELD = ':is(input, select, textarea):enabled';

interface FormProblemProps {
  form: { hasConflict: boolean; error: DisplayableError | null; reload(): void; aside?: Aside };
  /** An area's own words for the conflict. */
  conflict?: string;
}

/** Why a `useVersionedForm` was not saved, and after a conflict the way on. */
export function FormProblem({ form, conflict }: FormProblemProps) {
  const t = useFormText();
  if (!form.hasConflict)
    return (
      <>
        <AsideNote aside={form.aside} />
        <InlineError reveals error={form.error} />
      </>
    );
  return (
    <div ref={reveal} className="app-conflict" role="alert">
      <p>{conflict ?? t('conflict')}</p>
      <ReloadButton size="sm" onClick={form.reload}>
        {t('reload')}
      </ReloadButton>
    </div>
  );
}

/** Says that the fields show a colleague's values, and how one's own come back. */
export function AsideNote({ aside }: { aside: Aside | undefined }) {
  const t = useFormText();
  const note = useRef<HTMLDivElement>(null);
  if (!aside) return null;

  /** The note goes with the press, and the keyboard goes on in the form. */
  function settle(choose: () => void) {
    const form = note.current?.closest('form, fieldset');
    choose();
    form?.querySelector<HTMLElement>(FIRST_FIELD)?.focus({ preventScroll: true });
  }

  return (
    <div ref={note} className="app-conflict" role="status">
      <p>{t('showsTheirs')}</p>
      <SecondaryButton size="sm" onClick={() => settle(aside.putBack)}>
        {t('putBack')}
      </SecondaryButton>
      <SecondaryButton size="sm" onClick={() => settle(aside.drop)}>
        {t('keepTheirs')}
      </SecondaryButton>
    </div>
  );
}

/** It goes with its press, and the keyboard goes on in the form, where it was before the conflict. */
export function ReloadButton(props: ButtonProps) {
  const button = useRef<HTMLButtonElement>(null);
  useFocusReturn(button);
  return <SecondaryButton ref={button} {...props} />;
}
