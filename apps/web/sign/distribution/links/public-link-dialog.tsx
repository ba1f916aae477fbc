import { useState } from 'react';
import { todayIso } from '#contracts/calendar-days.ts';
import type { PublicSigningLink } from '#contracts/sign/sign-enterprise.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { LANGUAGE_OPTIONS } from '#core/texts/language-options.ts';
import { useDistributionApi } from '#sign/distribution/distribution-api.ts';
import { endDayOf, endOf, maximumOf, typedMaximum } from '#sign/distribution/distribution-rules.ts';
import {
  TemplateFields,
  useTemplateChoice,
  WithTemplates,
} from '#sign/distribution/template-choice.tsx';
import { EnterpriseFormDialog } from '#sign/kit/enterprise-form-dialog.tsx';
import { useSignEnterpriseAction } from '#sign/kit/use-sign-enterprise-action.ts';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

const LONGEST_NAME = 160;

interface PublicLinkDialogProps {
  /** Null for a new one. */
  link: PublicSigningLink | null;
  onSaved(): void;
  onClose(): void;
}

export function PublicLinkDialog({ link, onSaved, onClose }: PublicLinkDialogProps) {
  const { t } = useSignEnterpriseText();
  const api = useDistributionApi();
  const { run, busy, error } = useSignEnterpriseAction({ afterSuccess: onSaved });
  const [name, setName] = useState(link?.name ?? '');
  const [intro, setIntro] = useState(link?.intro ?? '');
  const [maximum, setMaximum] = useState(String(link?.maxSubmissions ?? ''));
  const [endDay, setEndDay] = useState(endDayOf(link?.expiresAt ?? null));
  const [locale, setLocale] = useState(link?.locale ?? 'en');
  const choice = useTemplateChoice((template) =>
    setName(name.trim() ? name : template.name.slice(0, LONGEST_NAME)),
  );
  const { templateId, roleId: publicRoleId, fixedRecipients } = choice;

  function save() {
    const terms = {
      name: name.trim(),
      intro: intro.trim(),
      maxSubmissions: maximumOf(maximum),
      expiresAt: endOf(endDay, link?.expiresAt ?? null),
      locale,
    };
    if (link) {
      const input = { ...terms, version: link.version, status: link.status };
      void run(() => api.updateLink(link.id, input));
    } else if (fixedRecipients) {
      const input = { ...terms, templateId, publicRoleId, fixedRecipients };
      void run(() => api.createLink(input));
    }
  }

  return (
    <EnterpriseFormDialog
      title={t(link ? 'edit' : 'newLink')}
      lead={t('linksLead')}
      disabled={!name.trim() || (!link && !fixedRecipients)}
      onConfirm={save}
      {...{ busy, error, onClose }}
    >
      {!link && (
        <WithTemplates choice={choice}>
          <TemplateFields choice={choice} />
        </WithTemplates>
      )}
      <Field label={t('linkName')}>
        <TextInput maxLength={LONGEST_NAME} value={name} onChange={setName} />
      </Field>
      <Field label={t('intro')}>
        <TextArea rows={2} maxLength={1000} value={intro} onChange={setIntro} />
      </Field>
      <Field label={t('maxSubmissions')} hint={maximum === '' && t('noLimit')}>
        <TextInput
          dir="ltr"
          inputMode="numeric"
          value={maximum}
          onChange={(text) => setMaximum(typedMaximum(text))}
        />
      </Field>
      <FieldGroup label={t('expiresAt')}>
        <DateSelect label={t('expiresAt')} min={todayIso()} value={endDay} onChange={setEndDay} />
      </FieldGroup>
      <Field label={t('linkLanguage')}>
        <Select value={locale} onChange={setLocale} options={LANGUAGE_OPTIONS} />
      </Field>
    </EnterpriseFormDialog>
  );
}
