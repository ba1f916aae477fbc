/*
 * Lets an administrator list, add, edit, test and remove webhooks, rotate their secrets and look
 * at their deliveries. Every wish of a list entry goes through `act`, which either opens something
 * locally or calls the service through `run`. Three independent states decide what is on screen
 * besides the list: the open dialog, a secret to be shown, and the entry whose deliveries are
 * unfolded. A secret waits until no dialog is open.
 */
import { Plus, Webhook } from 'lucide-react';
import { useState } from 'react';
import type { SignWebhook } from '#contracts/sign/administration.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useAdministrationApi } from './administration/administration-api.ts';
import { SecretDialog, type ShownSecret } from './administration/webhooks/secret-dialog.tsx';
import { SignWebhookDeliveries } from './administration/webhooks/webhook-deliveries.tsx';
import { WebhookEntry, type WebhookWish } from './administration/webhooks/webhook-entry.tsx';
import { SignWebhookForm } from './administration/webhooks/webhook-form.tsx';
import { SignDialog } from './kit/sign-dialog.tsx';
import { useSignEnterpriseAction } from './kit/use-sign-enterprise-action.ts';
import { useSignEnterpriseText } from './texts/enterprise-texts.ts';
import './kit/sign-layout.css';

/**
 * An edit with a null webhook means a new one; removal always needs an existing one, whose address
 * the dialog shows.
 */
type OpenDialog =
  { kind: 'edit'; webhook: SignWebhook | null } | { kind: 'remove'; webhook: SignWebhook };

/**
 * Shown as it stands and left untranslated. The signature covers the time, a dot and the body
 * together: for `t=1700000000` and the body `{}`, the HMAC is taken over `1700000000.{}`. A
 * receiver therefore needs the body exactly as it was sent.
 */
const HEADER_LINES = `Velkari-Signature: t=<unix time>,v1=<hex HMAC-SHA256(secret, t + "." + body)>
Velkari-Event: sign.completed
Velkari-Delivery: <delivery id>
User-Agent: Velkari-Sign-Webhooks/1.0`;

export function SignWebhooksPanel() {
  const { t } = useSignEnterpriseText();
  const api = useAdministrationApi();
  const webhooks = useResource(() => api.webhooks(), [api]);
  // One action state serves the whole panel: `error` appears above the list and is also handed to
  // the removal dialog.
  const { run, clear, busy, error, notice } = useSignEnterpriseAction({
    reload: webhooks.reload,
  });
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  // Filled by a rotation or by the form. It is rendered only while `dialog` is null, so a secret
  // that comes from the form appears after the form has closed.
  const [secret, setSecret] = useState<ShownSecret | null>(null);
  // A new object each time, so that deliveries that are shown already load again after a test.
  const [shown, setShown] = useState<{ id: string } | null>(null);
  // A late answer leaves open what was opened since.
  const onClose = () => setDialog((shown) => (shown === dialog ? null : shown));

  // Tests and rotations go to the service at once; editing and removing only open a dialog, and
  // the deliveries unfold in place.
  function act(wish: WebhookWish, webhook: SignWebhook) {
    const { id } = webhook;
    // A second wish for the same entry folds its deliveries up again. A wish for another entry
    // moves them there, since only one id is held.
    if (wish === 'deliveries') return setShown(shown?.id === id ? null : { id });
    if (wish === 'edit' || wish === 'remove') {
      // The removal dialog shows the panel's `error`, so what an earlier action left is cleared
      // before a dialog opens.
      clear();
      return setDialog({ kind: wish, webhook });
    }
    if (wish === 'test') {
      return void run(() => api.testWebhook(id), {
        notice: 'whTestDone',
        // Unlike the toggle above, this unfolds the deliveries even if they are open already, so
        // the test just sent can be seen.
        onDone: () => setShown({ id }),
      });
    }
    // Rotation is the case that remains, without a check of its own. A new kind of wish must be
    // handled above this line, or it would change the secret.
    void run(() => api.rotateSecret(id), {
      onDone: ({ secret }) => setSecret({ secret, isRotation: true }),
    });
  }

  // Looks the webhook up in the latest list, because the dialog holds the object from the moment
  // it was opened. It gives undefined while there is no data or when the entry is gone; the form
  // then falls back to the held object.
  const newestOf = ({ id }: SignWebhook) => webhooks.data?.items.find((one) => one.id === id);

  // Deliveries are drawn inside their own entry. They get the `shown` object itself as `asked`,
  // not only the id, since its identity is what changes after a test.
  const list = (items: SignWebhook[]) => (
    <ul ref={keepFocusInList} className="sign-entries" aria-label={t('wh')}>
      {items.map((webhook) => (
        <WebhookEntry key={webhook.id} webhook={webhook} onWish={(wish) => act(wish, webhook)}>
          {shown?.id === webhook.id && (
            <SignWebhookDeliveries
              webhookId={webhook.id}
              asked={shown}
              onChanged={webhooks.reload}
            />
          )}
        </WebhookEntry>
      ))}
    </ul>
  );
  const empty = <EmptyState icon={<Webhook />} title={t('whNone')} lead={t('whLead')} />;
  return (
    <div className="sign-stack">
      <div className="sign-line">
        <p className="app-lead">{t('whLead')}</p>
        <PrimaryButton icon={<Plus />} onClick={() => setDialog({ kind: 'edit', webhook: null })}>
          {t('whAdd')}
        </PrimaryButton>
      </div>
      <InlineError error={error} />
      {notice && <p role="status">{t('whTestDone')}</p>}
      <Card flush>
        <ResourceView resource={webhooks} keep>
          {({ items }) => (items.length > 0 ? list(items) : empty)}
        </ResourceView>
      </Card>
      <DeliveryFormat />
      {dialog?.kind === 'edit' && (
        <SignWebhookForm
          webhook={dialog.webhook && (newestOf(dialog.webhook) ?? dialog.webhook)}
          reload={webhooks.reload}
          onSecret={(secret) => setSecret({ secret, isRotation: false })}
          onClose={onClose}
        />
      )}
      {dialog?.kind === 'remove' && (
        <SignDialog
          danger
          title={t('whRemoveTitle')}
          lead={<bdi dir="ltr">{dialog.webhook.url}</bdi>}
          confirm={t('remove')}
          onConfirm={() => run(() => api.removeWebhook(dialog.webhook.id), { onDone: onClose })}
          {...{ busy, error, onClose }}
        />
      )}
      {secret && !dialog && <SecretDialog {...secret} onClose={() => setSecret(null)} />}
    </div>
  );
}

/**
 * Fixed help text that takes no props and loads nothing. The header lines keep left-to-right order
 * in Arabic as well.
 */
function DeliveryFormat() {
  const { t } = useSignEnterpriseText();
  return (
    <Card title={t('wh')}>
      <div className="sign-stack" data-tight>
        <p className="app-note">{t('whDocs')}</p>
        <pre className="sign-code" dir="ltr">
          {HEADER_LINES}
        </pre>
        <p className="app-note">
          <b>{t('apiKeys')}</b>: {t('apiKeysNote')}
        </p>
      </div>
    </Card>
  );
}
