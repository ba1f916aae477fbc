import { useState } from 'react';
import {
  MAIL_WEBHOOK_EVENTS,
  type MailWebhook,
  type MailWebhookEvent,
} from '#contracts/mail/sending/transactional.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useMailAction } from '#mail/kit/use-mail-action.ts';
import { useTransactionalApi } from '#mail/transactional/transactional-api.ts';
import {
  describeTransactionalError,
  useTransactionalText,
} from '#mail/transactional/transactional-texts.ts';

const NEW_WEBHOOK = {
  url: '',
  description: '',
  events: ['delivered', 'bounced'] as MailWebhookEvent[],
  enabled: true,
};

interface WebhookFormProps {
  /** Null makes a new one. */
  webhook: MailWebhook | null;
  onSaved(answer: { secret?: string }): void;
  /** Loads the webhook again, so that the next press goes over a colleague's change. */
  onConflict(): void;
  onClose(): void;
}

export function WebhookForm({ webhook, onSaved, onConflict, onClose }: WebhookFormProps) {
  const { t } = useTransactionalText();
  const api = useTransactionalApi();
  const { run, busy, error } = useMailAction({ onConflict, describe: describeTransactionalError });
  const { url, description, events, enabled } = webhook ?? NEW_WEBHOOK;
  const [terms, setTerms] = useState({ url, description, events, enabled });
  const change = (more: Partial<typeof terms>) => setTerms({ ...terms, ...more });

  function save() {
    const input = { ...terms, url: terms.url.trim(), description: terms.description.trim() };
    return webhook
      ? api.updateWebhook(webhook.id, { ...input, version: webhook.version })
      : api.createWebhook(input);
  }

  const tick = (event: MailWebhookEvent, isTicked: boolean) =>
    change({
      events: MAIL_WEBHOOK_EVENTS.filter((one) =>
        one === event ? isTicked : terms.events.includes(one),
      ),
    });
  return (
    <ConfirmDialog
      size="md"
      title={t(webhook ? 'editWebhook' : 'newWebhook')}
      confirm={busy ? t('saving') : t(webhook ? 'save' : 'create')}
      disabled={terms.events.length === 0}
      onConfirm={() => run(save, { onDone: onSaved })}
      {...{ busy, error, onClose }}
    >
      <Field label={t('url')} hint={t('webhookUrlHint')}>
        <TextInput
          type="url"
          dir="ltr"
          required
          data-autofocus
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
      <FieldGroup label={t('events')}>
        {MAIL_WEBHOOK_EVENTS.map((event) => (
          <CheckField
            key={event}
            label={event}
            checked={terms.events.includes(event)}
            onChange={(isTicked) => tick(event, isTicked)}
          />
        ))}
      </FieldGroup>
      <CheckField
        label={t('enabled')}
        checked={terms.enabled}
        onChange={(isTicked) => change({ enabled: isTicked })}
      />
    </ConfirmDialog>
  );
}
