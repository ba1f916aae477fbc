/*
 * Collects the name and scopes of a new API key and has it created through the action of the
 * surrounding panel. Both inputs are held as kept state under their own keys. After a success the
 * name is cleared, the scopes stay, and the secret goes straight to `onCreated` without being
 * stored here.
 */
import {
  MAIL_API_KEY_SCOPES,
  type MailApiKeyScope,
} from '#contracts/mail/sending/transactional.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { CheckGroup } from '#core/kit/forms/field-groups.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useTransactionalApi } from '#mail/transactional/transactional-api.ts';
import { useTransactionalText } from '#mail/transactional/transactional-texts.ts';

/**
 * The text keys of the scope notes, with the dots of the scope turned into underscores:
 * 'mail.transactional.send' is explained by scope_mail_transactional_send. The form casts its
 * built key to this type, so the compiler does not notice a scope that is missing here; a new
 * scope needs an entry and a text.
 */
type ScopeText =
  `scope_mail_${'transactional_send' | 'contacts_write' | 'events_read' | 'integrations_write'}`;

/**
 * Applies as long as no scopes are kept. An emptied selection is a value of its own and does not
 * bring this default back.
 */
const USUAL_SCOPES: MailApiKeyScope[] = ['mail.transactional.send'];

interface ApiKeyFormProps {
  /** The panel's own, which also shows the errors. */
  action: Pick<ActionRunner, 'run' | 'busy'>;
  /**
   * Receives the secret from the answer to a successful creation; the form keeps no copy.
   */
  onCreated(secret: string): void;
}

export function ApiKeyForm({ action: { run, busy }, onCreated }: ApiKeyFormProps) {
  const { t } = useTransactionalText();
  const api = useTransactionalApi();
  const [name, setName] = useKeptText('mail-api-key/name');
  // The next key begins with the same ones.
  const [scopes = USUAL_SCOPES, setScopes] = useKeptState<MailApiKeyScope[]>('mail-api-key/scopes');

  function create() {
    // The button is disabled in this case too; here the rule holds however the form is sent.
    if (scopes.length === 0) return;
    void run(() => api.createKey({ name: name.trim(), scopes }), {
      onDone({ secret }) {
        // `name` is the text as it was when the key was requested, `typed` the text as it is now.
        // If 'Shop' was sent and the field still says 'Shop', it is cleared; if it says 'Shop 2'
        // by now, that is the next key's name and stays.
        setName((typed) => (typed === name ? undefined : typed));
        onCreated(secret);
      },
    });
  }

  return (
    <Card title={t('newApiKey')}>
      <Form busy={busy} className="app-form" onSend={create}>
        <Field label={t('name')}>
          <TextInput required maxLength={120} value={name} onChange={setName} />
        </Field>
        <CheckGroup
          label={t('scopes')}
          options={MAIL_API_KEY_SCOPES.map((scope) => ({
            value: scope,
            label: scope,
            note: t(`scope_${scope.replaceAll('.', '_')}` as ScopeText),
          }))}
          value={scopes}
          onChange={setScopes}
        />
        <div>
          <PrimaryButton type="submit" disabled={busy || scopes.length === 0}>
            {t(busy ? 'saving' : 'createKey')}
          </PrimaryButton>
        </div>
      </Form>
    </Card>
  );
}
