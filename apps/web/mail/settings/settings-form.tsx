/*
 * Draws the frame around settings sections: the caller's fields in a form, and beneath them the
 * problem message, a save button or a read-only note, and the saved notice. Busy, saved and error
 * states come from the form object passed in; nothing is held here.
 */
import type { FormEvent, ReactNode } from 'react';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { SaveButton } from '#core/kit/forms/save-button.tsx';
import type { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { useSettingsText } from './settings-texts.ts';

interface SettingsFormViewProps {
  /**
   * This view never calls `change`; the caller has to wire the fields it passes as children to it.
   */
  form: Omit<ReturnType<typeof useVersionedForm>, 'change'>;
  editable: boolean;
  children: ReactNode;
}

/** The sections, and the button that saves them all. */
export function SettingsFormView({ form, editable, children }: SettingsFormViewProps) {
  function submit(event: FormEvent) {
    event.preventDefault();
    // Enter in a field submits as well, so the rule is checked here and not left to the button: a
    // reader without the right can't save, and a second submit during a running save does nothing.
    if (editable && !form.busy) void form.save();
  }

  return (
    <form className="app-form" onSubmit={submit}>
      <fieldset className="mail-settings-fields" disabled={!editable}>
        {children}
      </fieldset>
      <SettingsFormFooter form={form} editable={editable} />
    </form>
  );
}

function SettingsFormFooter({ form, editable }: Omit<SettingsFormViewProps, 'children'>) {
  const { t } = useSettingsText();
  const { busy, isSaved } = form;
  return (
    <>
      <FormProblem form={form} />
      <div className="mail-settings-foot">
        {editable ? (
          <SaveButton busy={busy} />
        ) : (
          <p className="app-note">{t('settingsReadOnly')}</p>
        )}
        {isSaved && <span role="status">{t('saved')}</span>}
      </div>
    </>
  );
}
