/*
 * Edits an existing webhook or creates one, in a dialog over a versioned form. The form hook holds
 * the values and is given `save`, which trims the texts and chooses between update and create. A
 * secret in the answer goes to the parent through `onSecret` before the saved record is returned.
 */
import { MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import {
  MAIL_WEBHOOK_EVENTS,
  type MailWebhook,
  type MailWebhookEvent,
} from '#contracts/mail/sending/transactional.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { CheckGroup } from '#core/kit/forms/field-groups.tsx';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field } from '#core/kit/page/fields.tsx';
import { useTransactionalApi } from '#mail/transactional/transactional-api.ts';
import {
  describeTransactionalError,
  useTransactionalText,
} from '#mail/transactional/transactional-texts.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';

/**
 * Starting values for a new webhook: enabled, with two events ticked. Without the cast `events`
 * would be inferred as `string[]` and lose the event type.
 */
const NEW_WEBHOOK = {
  url: '',
  description: '',
  events: ['delivered', 'bounced'] as MailWebhookEvent[],
  enabled: true,
};

interface WebhookFormProps {
  /** Null makes a new one. */
  webhook: MailWebhook | null;
  /** Also when the form was closed meanwhile: nobody can see it a second time. */
  onSecret(secret: string): void;
  /** Loads the webhook again. */
  reload(): void;
  onClose(): void;
}

export function WebhookForm({ webhook, onSecret, reload, onClose }: WebhookFormProps) {
  const { t } = useTransactionalText();
  const api = useTransactionalApi();
  // A new webhook starts at version 0 and is kept under `mail-webhook/new`; one with the id `w1`
  // is kept under `mail-webhook/w1`, so different webhooks get different keys.
  const form = useVersionedForm({
    values: fieldsOf(webhook ?? NEW_WEBHOOK, 'url', 'description', 'events', 'enabled'),
    version: webhook?.version ?? 0,
    keptAs: `mail-webhook/${webhook?.id ?? 'new'}`,
    // An id passed as the third argument wins; without it the webhook's own id applies, which is
    // undefined for a new one. With an id the call is an update and carries the version, otherwise
    // it creates and sends none.
    async save(values, version, id = webhook?.id) {
      const input = { ...values, url: values.url.trim(), description: values.description.trim() };
      const saved = await (id
        ? api.updateWebhook(id, { ...input, version })
        : api.createWebhook(input));
      if (saved.secret) onSecret(saved.secret);
      return saved;
    },
    // Hands back the record it receives, with no further lookup.
    findMade: async (made) => made,
    reload,
    describe: describeTransactionalError,
  });
  const { values: terms, change, busy } = form;

  return (
    <RecordDialog
      size="md"
      title={t(webhook ? 'editWebhook' : 'newWebhook')}
      confirm={busy ? t('saving') : t(webhook ? 'save' : 'create')}
      disabled={terms.events.length === 0}
      {...{ form, onClose }}
    >
      <Field label={t('url')} hint={t('webhookUrlHint')}>
        <TextInput
          type="url"
          dir="ltr"
          required
          data-autofocus
          maxLength={MAX_WEB_ADDRESS_LENGTH}
          pattern="https://.*"
          title={t('webhookUrlHint')}
          placeholder="https://shop.company.example/hooks/mail"
          value={terms.url}
          onChange={(typed) => change({ url: typed })}
        />
      </Field>
      <Field label={t('description')}>
        <TextInput
          maxLength={300}
          value={terms.description}
          onChange={(typed) => change({ description: typed })}
        />
      </Field>
      <CheckGroup
        label={t('events')}
        options={MAIL_WEBHOOK_EVENTS.map((event) => ({ value: event, label: event }))}
        {...form.field('events')}
      />
      <CheckField
        label={t('enabled')}
        checked={terms.enabled}
        onChange={(isTicked) => change({ enabled: isTicked })}
      />
    </RecordDialog>
  );
}
