/*
 * A dialog that makes a public link or edits one, depending on whether `link` is null. What is
 * typed lives in the versioned form, while the template, the role and the fixed recipients live in
 * `useTemplateChoice`; `save` brings the two together. The template part belongs to a new link: an
 * edit neither shows it nor sends it. The end is edited as a day on this device and becomes a
 * point in time on saving.
 */
import { todayIso } from '#contracts/calendar-days.ts';
import type { PublicSigningLink } from '#contracts/sign/sign-enterprise.ts';
import { MAX_NAME_LENGTH } from '#contracts/sign/sign-limits.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { findAdded } from '#core/kit/forms/new-record.ts';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { LANGUAGE_OPTIONS } from '#core/texts/language-options.ts';
import { useDistributionApi } from '#sign/distribution/distribution-api.ts';
import { endDayOf, endOf, MOST_SUBMISSIONS } from '#sign/distribution/distribution-rules.ts';
import {
  TemplateFields,
  useTemplateChoice,
  WithTemplates,
} from '#sign/distribution/template-choice.tsx';
import { signEnterpriseErrorMessage, useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

interface PublicLinkDialogProps {
  /** Null for a new one. */
  link: PublicSigningLink | null;
  /**
   * The links known so far; `findAdded` gets them together with a freshly loaded list.
   */
  listed: readonly PublicSigningLink[];
  /** Loads the link again. */
  reload(): void;
  onClose(): void;
}

/**
 * Its return type is also the type of what `save` receives. A null `maxSubmissions` means no
 * limit.
 */
const valuesOf = (link: PublicSigningLink | null) => ({
  name: link?.name ?? '',
  intro: link?.intro ?? '',
  maxSubmissions: link?.maxSubmissions ?? null,
  endDay: endDayOf(link?.expiresAt ?? null),
  locale: link?.locale ?? 'en',
});

export function PublicLinkDialog({ link, listed, reload, onClose }: PublicLinkDialogProps) {
  const { t } = useSignEnterpriseText();
  const api = useDistributionApi();
  // A new link has no version yet and starts at 0. The key holds the id, so what is kept for one
  // link is not mixed up with another or with a new one.
  const form = useVersionedForm({
    values: valuesOf(link),
    version: link?.version ?? 0,
    keptAs: `public-link/${link?.id ?? 'new'}`,
    save,
    findMade: findAdded(listed, async () => (await api.links()).items),
    reload,
    describe: signEnterpriseErrorMessage,
  });
  const { values, change, busy } = form;
  const { name, maxSubmissions } = values;
  // Picking a template suggests its name, cut to the longest name allowed. A name that is already
  // there stays, also when the template is changed later.
  const choice = useTemplateChoice((template) => {
    if (!name.trim()) change({ name: template.name.slice(0, MAX_NAME_LENGTH) });
  });
  const { templateId, roleId: publicRoleId, fixedRecipients } = choice;

  // An `id` that is passed in makes this an update even where `link` is null; without one, the
  // link that is being edited decides.
  async function save(
    typed: ReturnType<typeof valuesOf>,
    version: number,
    id = link?.id,
  ): Promise<unknown> {
    const { name, intro, maxSubmissions, endDay, locale } = typed;
    // The terms that making and updating have in common. `endOf` also gets the loaded end, so an
    // untouched day sends back the exact time: 2031-03-04T10:00:00.000Z stays that and does not
    // move to the last second of its day.
    const terms = {
      name: name.trim(),
      intro: intro.trim(),
      maxSubmissions,
      expiresAt: endOf(endDay, link?.expiresAt ?? null),
      locale,
    };
    // The status goes along unchanged because this form has no field for it; pausing and resuming
    // are done from the list.
    if (id) return api.updateLink(id, { ...terms, version, status: link?.status ?? 'active' });
    // Null while a role still lacks its person. The confirm button is disabled then, and the check
    // also narrows the type for the call.
    if (fixedRecipients)
      return api.createLink({ ...terms, templateId, publicRoleId, fixedRecipients });
  }

  // Saving needs a name that is more than spaces, and for a new link also the complete fixed
  // recipients.
  return (
    <RecordDialog
      noValidate
      size="lg"
      title={t(link ? 'edit' : 'newLink')}
      lead={t('linksLead')}
      confirm={t(busy ? 'saving' : 'save')}
      closeLabel={t('back')}
      disabled={!name.trim() || (!link && !fixedRecipients)}
      {...{ form, onClose }}
    >
      {!link && (
        <WithTemplates choice={choice}>
          <TemplateFields choice={choice} />
        </WithTemplates>
      )}
      <Field label={t('linkName')}>
        <TextInput
          maxLength={MAX_NAME_LENGTH}
          value={name}
          onChange={(typed) => change({ name: typed })}
        />
      </Field>
      <Field label={t('intro')}>
        <TextArea
          rows={2}
          maxLength={1000}
          value={values.intro}
          onChange={(intro) => change({ intro })}
        />
      </Field>
      <Field label={t('maxSubmissions')} hint={maxSubmissions === null && t('noLimit')}>
        <NumberInput min={1} max={MOST_SUBMISSIONS} {...form.field('maxSubmissions')} />
      </Field>
      <FieldGroup label={t('expiresAt')}>
        <DateSelect
          label={t('expiresAt')}
          min={todayIso()}
          value={values.endDay}
          onChange={(endDay) => change({ endDay })}
        />
      </FieldGroup>
      <Field label={t('linkLanguage')}>
        <Select
          value={values.locale}
          onChange={(locale) => change({ locale })}
          options={LANGUAGE_OPTIONS}
        />
      </Field>
    </RecordDialog>
  );
}
