/*
 * Shows the fields that a mail falls back on: sender, reply address, company address, language and
 * footer. It holds no state; values come from the parent's draft, and each edit goes back as a
 * change of one key.
 */
import type { Sender } from '#contracts/mail/sending/sending.ts';
import type { MailSettings } from '#contracts/mail/settings/settings.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { LANGUAGE_OPTIONS } from '#core/texts/language-options.ts';
import { useSettingsText } from '#mail/settings/settings-texts.ts';

interface SendingDefaultsProps {
  /**
   * The type leaves out onboarding, as no field here reads it.
   */
  values: Omit<MailSettings, 'onboarding'>;
  /**
   * Handed on as undefined while unknown, so that the select does not get an empty list and look
   * as if there were no senders.
   */
  senders: readonly Sender[] | undefined;
  onChange(changes: Partial<MailSettings>): void;
}

export function SendingDefaults({ values, senders, onChange }: SendingDefaultsProps) {
  const { t } = useSettingsText();
  // A sender with any status but 'verified' stays in the list, with the pending text after its
  // address, but cannot be chosen. A null reply address is shown as an empty field; emptying the
  // field reports an empty string, which settingsToSave turns back into null.
  return (
    <div className="app-form">
      <RecordSelect
        label={t('defaultSender')}
        hint={t('defaultSenderHint')}
        placeholder={t('none')}
        options={senders?.map(({ id, name, email, status }) => ({
          id,
          name,
          note: status === 'verified' ? email : `${email} (${t('statusPending')})`,
          disabled: status !== 'verified',
        }))}
        value={values.defaultSenderId}
        onChange={(defaultSenderId) => onChange({ defaultSenderId })}
      />
      <Field label={t('replyTo')}>
        <TextInput
          type="email"
          dir="ltr"
          value={values.replyTo ?? ''}
          onChange={(replyTo) => onChange({ replyTo })}
        />
      </Field>
      <Field label={t('companyAddress')} hint={t('companyAddressHint')}>
        <TextArea
          rows={3}
          maxLength={500}
          value={values.companyAddress}
          onChange={(companyAddress) => onChange({ companyAddress })}
        />
      </Field>
      <Field label={t('defaultLanguage')}>
        <Select
          value={values.defaultLanguage}
          onChange={(defaultLanguage) => onChange({ defaultLanguage })}
          options={LANGUAGE_OPTIONS}
        />
      </Field>
      <Field label={t('footerText')}>
        <TextArea
          rows={2}
          maxLength={1000}
          value={values.footerText}
          onChange={(footerText) => onChange({ footerText })}
        />
      </Field>
    </div>
  );
}
