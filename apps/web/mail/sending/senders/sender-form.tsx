/*
 * Draws the form for a new sender without keeping any of its values. Typed text goes up through
 * onChange and comes back as value, so the parent owns the draft and decides when it is sent or
 * dropped. Domains serve only to suggest endings for the address.
 */
import { useId } from 'react';
import type { SendingDomain } from '#contracts/mail/sending/sending.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useSendingText } from '#mail/sending/sending-texts.ts';
import '#mail/sending/sending.css';

/**
 * Both the starting draft and the source of the value type, so a field added here reaches the
 * props too.
 */
export const NO_SENDER = { name: '', email: '' };

interface SenderFormProps {
  value: typeof NO_SENDER;
  /**
   * Gets the whole value, not just the changed field: each input spreads the current value and
   * replaces its own part.
   */
  onChange(value: typeof NO_SENDER): void;
  /** The verified ones are suggested as endings of the address. */
  domains: readonly SendingDomain[];
  busy: boolean;
  onSubmit(): void;
  onCancel(): void;
}

export function SenderForm({
  value,
  onChange,
  domains,
  busy,
  onSubmit,
  onCancel,
}: SenderFormProps) {
  const { t } = useSendingText();
  // Ties the address input to its datalist. A generated id stays unique even if two forms are on
  // the page.
  const listId = useId();
  const verified = domains.filter(({ status }) => status === 'verified');
  return (
    <Card title={t('addSender')}>
      <Form busy={busy} className="app-form" onSend={onSubmit}>
        <div className="mail-field-pair">
          <Field label={t('name')}>
            <TextInput
              required
              autoFocus
              maxLength={120}
              value={value.name}
              onChange={(name) => onChange({ ...value, name })}
            />
          </Field>
          <Field label={t('email')}>
            <TextInput
              type="email"
              dir="ltr"
              required
              list={listId}
              value={value.email}
              onChange={(email) => onChange({ ...value, email })}
            />
          </Field>
        </div>
        <datalist id={listId}>
          {verified.map(({ id, domain }) => (
            <option key={id} value={`@${domain}`} />
          ))}
        </datalist>
        <footer className="mail-line">
          <PrimaryButton type="submit" disabled={busy}>
            {t('addSender')}
          </PrimaryButton>
          <SecondaryButton onClick={onCancel}>{t('cancel')}</SecondaryButton>
        </footer>
      </Form>
    </Card>
  );
}
