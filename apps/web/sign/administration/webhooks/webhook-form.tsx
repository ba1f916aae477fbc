/*
 * Adds a webhook or edits one, depending on whether webhook is null. The versioned form holds the
 * four editable fields, and save trims the texts and then creates or updates. Only the creating
 * path yields a secret, which goes to the parent through onSecret and is not kept here.
 */
import type { SignWebhook } from '#contracts/sign/administration.ts';
import { SIGN_WEBHOOK_EVENTS, type SignWebhookEvent } from '#contracts/sign/sign-enterprise.ts';
import { CheckGroup } from '#core/kit/forms/field-groups.tsx';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { fieldsOf } from '#rules/records/fields-of.ts';
import { useAdministrationApi } from '#sign/administration/administration-api.ts';
import { signEnterpriseErrorMessage, useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

const ADDRESS_FORM = /^https:\/\/[^\s/]+\.\S+$/;

/**
 * What a new form starts with. The cast keeps the events from being typed as plain strings.
 */
const NEW_WEBHOOK = {
  url: 'https://',
  description: '',
  events: ['sign.completed', 'sign.declined', 'sign.voided', 'sign.expired'] as SignWebhookEvent[],
  enabled: true,
};

interface WebhookFormProps {
  webhook: SignWebhook | null;
  /** Loads the webhook again. */
  reload(): void;
  /** Of a new one, also when the form was closed meanwhile: nobody can see it a second time. */
  onSecret(secret: string): void;
  onClose(): void;
}

export function SignWebhookForm({ webhook, reload, onSecret, onClose }: WebhookFormProps) {
  const { t } = useSignEnterpriseText();
  const api = useAdministrationApi();
  // A webhook that does not exist yet has version 0, and its form is kept under 'new' rather than
  // under an id.
  const form = useVersionedForm({
    values: fieldsOf(webhook ?? NEW_WEBHOOK, 'url', 'description', 'events', 'enabled'),
    version: webhook?.version ?? 0,
    keptAs: `sign-webhook/${webhook?.id ?? 'new'}`,
    // An id passed as third argument wins over that of the webhook, and any id makes this an
    // update. Only without one is a webhook created, and then no version is sent.
    async save(values, version, id = webhook?.id) {
      const input = { ...values, url: values.url.trim(), description: values.description.trim() };
      if (id) return api.updateWebhook(id, { ...input, version });
      const made = await api.createWebhook(input);
      // Comes before the return, so the parent has the secret before the form learns that the save
      // is done.
      onSecret(made.secret);
      return made;
    },
    // The created webhook is taken from the answer itself, with no further request.
    findMade: async (made) => made || undefined,
    reload,
    describe: signEnterpriseErrorMessage,
  });
  const { change, busy } = form;
  const { url, description, events, enabled } = form.values;

  // Confirming needs a matching address and at least one event. The address is trimmed for this
  // test as it is in save, so a space around it does not block the button.
  return (
    <RecordDialog
      noValidate
      size="lg"
      title={t(webhook ? 'edit' : 'whAdd')}
      lead={t('whLead')}
      confirm={t(busy ? 'saving' : 'save')}
      closeLabel={t('back')}
      disabled={!ADDRESS_FORM.test(url.trim()) || events.length === 0}
      {...{ form, onClose }}
    >
      <Field label={t('whUrl')}>
        <TextInput
          type="url"
          dir="ltr"
          maxLength={2048}
          value={url}
          onChange={(typed) => change({ url: typed })}
        />
      </Field>
      <Field label={t('whDescription')}>
        <TextInput
          maxLength={300}
          value={description}
          onChange={(typed) => change({ description: typed })}
        />
      </Field>
      <CheckGroup
        label={t('whEvents')}
        options={SIGN_WEBHOOK_EVENTS.map((event) => ({
          value: event,
          label: t(`ev_${event}`),
          note: event,
        }))}
        {...form.field('events')}
      />
      <Toggle
        label={t('whEnabled')}
        checked={enabled}
        onChange={(isOn) => change({ enabled: isOn })}
      />
    </RecordDialog>
  );
}
