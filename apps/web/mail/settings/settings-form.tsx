import type { FormEvent, ReactNode } from 'react';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { useSettingsText } from './settings-texts.ts';

interface SettingsFormViewProps {
  form: { save(): void; busy: boolean; error: DisplayableError | null; notice: string | null };
  editable: boolean;
  children: ReactNode;
}

/** The sections, and the button that saves them all. */
export function SettingsFormView({ form, editable, children }: SettingsFormViewProps) {
  function submit(event: FormEvent) {
    event.preventDefault();
    if (editable && !form.busy) form.save();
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
  const { busy, error, notice } = form;
  return (
    <>
      <InlineError error={error} />
      <div className="mail-settings-foot">
        {editable ? (
          <PrimaryButton type="submit" disabled={busy}>
            {t(busy ? 'saving' : 'save')}
          </PrimaryButton>
        ) : (
          <p className="app-note">{t('settingsReadOnly')}</p>
        )}
        {notice && <span role="status">{notice}</span>}
      </div>
    </>
  );
}
