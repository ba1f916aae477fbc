/*
 * Lists the webhooks and carries their actions: create, edit, rotate the secret, delete and show
 * deliveries. Rotate and delete ask for confirmation and then go through one action runner, so
 * they share its busy state and the error line on top, while edits are saved by the form. Secrets
 * from the form and from a rotation land in the same state and are shown by one dialog.
 */
import { KeyRound, Pencil, Plus, Trash2 } from 'lucide-react';
import { useState } from 'react';
import type { MailWebhook } from '#contracts/mail/sending/transactional.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { OneTimeSecretDialog } from '#mail/transactional/one-time-secret-dialog.tsx';
import { useTransactionalApi } from '#mail/transactional/transactional-api.ts';
import {
  describeTransactionalError,
  useTransactionalText,
} from '#mail/transactional/transactional-texts.ts';
import { useWebhookColumns } from './use-webhook-columns.tsx';
import { WebhookDeliveryList } from './webhook-delivery-list.tsx';
import { WebhookForm } from './webhook-form.tsx';

export function WebhookPanel() {
  const { t } = useTransactionalText();
  const api = useTransactionalApi();
  const webhooks = useResource(() => api.webhooks(), [api]);
  const { run, busy, error } = useAction({
    reload: webhooks.reload,
    describe: describeTransactionalError,
  });
  const { ask, dialog } = useConfirm();
  const columns = useWebhookColumns();
  // `'new'` opens an empty form, a webhook opens it for editing, and null means no form.
  const [edited, setEdited] = useState<MailWebhook | 'new' | null>(null);
  // Held until its dialog is closed. A secret that arrives while the form is open waits here,
  // because the dialog appears only once `edited` is null.
  const [secret, setSecret] = useState<string | null>(null);
  // A single id, so at most one delivery list is open. It is rendered only while the loaded
  // webhooks still contain that id, so a deleted webhook's list disappears once they are loaded
  // again. The `key` on the list makes React start afresh for another webhook.
  const [shownId, setShownId] = useState<string | null>(null);
  // Finds the webhook in the latest list, so that a reload gives the open form the new version
  // instead of the copy taken at the click. If it is no longer listed, the form falls back to that
  // copy.
  const newestOf = ({ id }: MailWebhook) => webhooks.data?.items.find((one) => one.id === id);

  // Rotating twice after a lost answer would end the secret that the endpoint still has.
  const rotate = ({ id }: MailWebhook) =>
    ask({ title: t('rotateConfirm'), confirm: t('rotateSecret') }, () => {
      const send = () => api.rotateSecret(id);
      void run(send, { onDone: (answer) => setSecret(answer.secret) });
    });
  const remove = ({ id, url }: MailWebhook) =>
    ask(
      { title: t('deleteWebhookConfirm', { url }), confirm: t('delete'), danger: true },
      () => void run(() => api.removeWebhook(id)),
    );
  // Rotate and delete are disabled while an action runs; edit stays usable, as it does not go
  // through the runner.
  const menuOf = (webhook: MailWebhook): MenuItem[] => [
    { key: 'edit', label: t('edit'), icon: <Pencil />, onSelect: () => setEdited(webhook) },
    {
      key: 'rotate',
      label: t('rotateSecret'),
      icon: <KeyRound />,
      disabled: busy,
      onSelect: () => rotate(webhook),
    },
    { key: 'line', separator: true },
    {
      key: 'delete',
      label: t('delete'),
      icon: <Trash2 />,
      tone: 'danger',
      disabled: busy,
      onSelect: () => remove(webhook),
    },
  ];
  // The button of the row already shown sets the id back to null and closes its list; the button
  // of another row switches to that row.
  const rowActions = (webhook: MailWebhook) => (
    <>
      <SecondaryButton
        size="sm"
        aria-expanded={shownId === webhook.id}
        onClick={() => setShownId(shownId === webhook.id ? null : webhook.id)}
      >
        {t('deliveries')}
      </SecondaryButton>
      <OverflowMenu label={`${t('actions')}: ${webhook.url}`} items={menuOf(webhook)} />
    </>
  );

  const newButton = webhooks.data && (
    <PrimaryButton icon={<Plus />} onClick={() => setEdited('new')}>
      {t('newWebhook')}
    </PrimaryButton>
  );
  return (
    <>
      <InlineError error={error} />
      <Card flush title={t('webhooks')} action={newButton}>
        <ResourceView resource={webhooks} keep>
          {({ items }) => (
            <DataTable
              label={t('webhooks')}
              rows={items}
              columns={columns}
              rowActions={rowActions}
              empty={<p className="app-note mail-inset">{t('noWebhooks')}</p>}
            />
          )}
        </ResourceView>
      </Card>
      {webhooks.data?.items.some(({ id }) => id === shownId) && shownId && (
        <WebhookDeliveryList key={shownId} webhookId={shownId} />
      )}
      {dialog}
      {edited && (
        <WebhookForm
          webhook={edited === 'new' ? null : (newestOf(edited) ?? edited)}
          reload={webhooks.reload}
          onClose={() => setEdited(null)}
          onSecret={setSecret}
        />
      )}
      {secret && !edited && (
        <OneTimeSecretDialog
          secret={secret}
          title={t('webhookSecret')}
          lead={t('webhookSecretLead')}
          label={t('webhookSecret')}
          onClose={() => setSecret(null)}
        />
      )}
    </>
  );
}
