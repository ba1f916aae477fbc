import { useState } from 'react';
import type { SignWebhook } from '#contracts/sign/administration.ts';
import { SIGN_WEBHOOK_EVENTS, type SignWebhookEvent } from '#contracts/sign/sign-enterprise.ts';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Checkbox, Field } from '#core/kit/page/fields.tsx';
import { useAdministrationApi } from '#sign/administration/administration-api.ts';
import { EnterpriseFormDialog } from '#sign/kit/enterprise-form-dialog.tsx';
import { useSignEnterpriseAction } from '#sign/kit/use-sign-enterprise-action.ts';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

const ADDRESS_FORM = /^https:\/\/[^\s/]+\.\S+$/;

const SIGN_WEBHOOK_DEFAULT_EVENTS: SignWebhookEvent[] = [
  'sign.completed',
  'sign.declined',
  'sign.voided',
  'sign.expired',
];

interface WebhookFormProps {
  webhook: SignWebhook | null;
  /** Gets the secret of a new one. */
  onDone(secret?: string): void;
  onClose(): void;
}

export function SignWebhookForm({ webhook, onDone, onClose }: WebhookFormProps) {
  const { t } = useSignEnterpriseText();
  const api = useAdministrationApi();
  const { run, busy, error } = useSignEnterpriseAction();
  const [url, setUrl] = useState(webhook?.url ?? 'https://');
  const [description, setDescription] = useState(webhook?.description ?? '');
  const [events, setEvents] = useState(webhook?.events ?? SIGN_WEBHOOK_DEFAULT_EVENTS);
  const [enabled, setEnabled] = useState(webhook?.enabled ?? true);

  const tick = (event: SignWebhookEvent, isTicked: boolean) =>
    setEvents(
      SIGN_WEBHOOK_EVENTS.filter((one) => (one === event ? isTicked : events.includes(one))),
    );

  async function save(): Promise<string | undefined> {
    const input = { url: url.trim(), description: description.trim(), events, enabled };
    if (!webhook) return (await api.createWebhook(input)).secret;
    await api.updateWebhook(webhook.id, { ...input, version: webhook.version });
  }

  return (
    <EnterpriseFormDialog
      title={t(webhook ? 'edit' : 'whAdd')}
      lead={t('whLead')}
      disabled={!ADDRESS_FORM.test(url.trim()) || events.length === 0}
      onConfirm={() => run(save, { onDone })}
      {...{ busy, error, onClose }}
    >
      <Field label={t('whUrl')}>
        <TextInput type="url" dir="ltr" maxLength={2048} value={url} onChange={setUrl} />
      </Field>
      <Field label={t('whDescription')}>
        <TextInput maxLength={300} value={description} onChange={setDescription} />
      </Field>
      <FieldGroup label={t('whEvents')}>
        {SIGN_WEBHOOK_EVENTS.map((event) => (
          // biome-ignore lint/a11y/noLabelWithoutControl: the box is a button
          <label key={event} className="app-check-field">
            <Checkbox
              label={t(`ev_${event}`)}
              checked={events.includes(event)}
              onChange={(isTicked) => tick(event, isTicked)}
            />
            {t(`ev_${event}`)}
            <code className="app-note">{event}</code>
          </label>
        ))}
      </FieldGroup>
      <Toggle label={t('whEnabled')} checked={enabled} onChange={setEnabled} />
    </EnterpriseFormDialog>
  );
}
