/*
 * Gives the admin pages one way to edit and save a versioned record. useRecordForm adds a
 * short-lived "just saved" sign to useVersionedForm, and RecordForm draws the fields, the problem
 * line and the save row from what the hook returns.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { describeAiError } from '#assistant/admin/ai-employee-texts.ts';
import { NOTICE_MS } from '#assistant/admin/ai-hooks.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { AiNotice } from './parts.tsx';

type FormOptions<Values extends object> = Parameters<typeof useVersionedForm<Values>>[0];

/** A record that administrators edit. */
export function useRecordForm<Values extends object>(record: FormOptions<Values>) {
  // Counts saves instead of holding a flag: a second save changes 1 to 2, which runs the effect
  // again and gives its notice the full time.
  const [saves, setSaves] = useState(0);
  const form = useVersionedForm({
    ...record,
    describe: describeAiError,
    // A failed save rejects before the count goes up, and the rejection still reaches
    // useVersionedForm.
    save: (...sent) => record.save(...sent).then(() => setSaves((count) => count + 1)),
  });
  useEffect(() => {
    if (saves === 0) return;
    const timer = setTimeout(() => setSaves(0), NOTICE_MS);
    return () => clearTimeout(timer);
  }, [saves]);

  return { ...form, isJustSaved: saves > 0 && !form.busy && !form.error && !form.hasConflict };
}

interface RecordFormProps {
  /**
   * Values and change are left out because their types depend on the record, and the frame needs
   * neither.
   */
  form: Omit<ReturnType<typeof useRecordForm>, 'values' | 'change'>;
  canSave: boolean;
  words: { save: string; saving: string; saved: string; conflict: string };
  /** In place of saving at once, to ask before. */
  onSave?(): unknown;
  /** Why nothing can be changed. */
  readOnly?: string;
  /** Stands before the save button. */
  aside?: ReactNode;
  children: ReactNode;
}

export function RecordForm(props: RecordFormProps) {
  // The default for onSave reads form, so form has to come earlier in this pattern.
  const { form, canSave, words, readOnly, aside, children, onSave = form.save } = props;
  const isBlocked = !canSave || form.busy || Boolean(readOnly);

  // The handler tests isBlocked itself, so a send that does not come from the button is stopped as
  // well.
  return (
    <Form className="app-form" noValidate onSend={() => isBlocked || onSave()}>
      <fieldset className="aie-fields" disabled={Boolean(readOnly)}>
        {children}
      </fieldset>
      <FormProblem form={form} conflict={words.conflict} />
      {readOnly ? (
        <p className="app-note">{readOnly}</p>
      ) : (
        <div className="aie-actions">
          <AiNotice message={form.isJustSaved && words.saved} />
          {aside}
          <PrimaryButton type="submit" disabled={isBlocked}>
            {form.busy ? words.saving : words.save}
          </PrimaryButton>
        </div>
      )}
    </Form>
  );
}
