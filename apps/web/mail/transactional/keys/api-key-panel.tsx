/*
 * Lists the API keys of the organization, lets them be revoked and creates new ones. Revoking and
 * creating share one action, so they have one busy state and one place for errors, and the action
 * is given the reload of the list. A new secret passes from the form into the state of this panel,
 * which shows it in a dialog until that is closed.
 */
import { useState } from 'react';
import type { MailApiKey } from '#contracts/mail/sending/transactional.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { OneTimeSecretDialog } from '#mail/transactional/one-time-secret-dialog.tsx';
import { useTransactionalApi } from '#mail/transactional/transactional-api.ts';
import { useTransactionalText } from '#mail/transactional/transactional-texts.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { ApiKeyForm } from './api-key-form.tsx';

export function ApiKeyPanel() {
  const { t } = useTransactionalText();
  const api = useTransactionalApi();
  const keys = useResource(() => api.keys(), [api]);
  // Also handed to the form below, so a running creation disables the revoke buttons and a running
  // revocation makes the form busy.
  const action = useAction({ reload: keys.reload });
  const { ask, dialog } = useConfirm();
  const columns = useKeyColumns();
  // Holds the full secret while its dialog is open. Closing sets it back to null, which removes
  // the dialog and the panel's hold on the secret together; the list has no more than the prefix
  // to show.
  const [secret, setSecret] = useState<string | null>(null);

  // The request sits in the callback of the question, so a click on the button by itself revokes
  // nothing.
  const revoke = ({ id, name }: MailApiKey) =>
    ask(
      { title: t('revokeConfirm', { name }), confirm: t('revoke'), danger: true },
      () => void action.run(() => api.revokeKey(id)),
    );
  // A revoked key yields `false`, which React renders as nothing: the row stays in the table
  // without a button.
  const rowActions = (key: MailApiKey) =>
    !key.revokedAt && (
      <Button size="sm" variant="danger" disabled={action.busy} onClick={() => revoke(key)}>
        {t('revoke')}
      </Button>
    );
  return (
    <>
      <Card flush title={t('apiKeys')}>
        <ResourceView resource={keys} keep>
          {({ items }) => (
            <DataTable
              label={t('apiKeys')}
              rows={items}
              columns={columns}
              rowActions={rowActions}
              empty={<p className="app-note mail-inset">{t('noApiKeys')}</p>}
            />
          )}
        </ResourceView>
      </Card>
      <InlineError error={action.error} />
      <ApiKeyForm action={action} onCreated={setSecret} />
      {dialog}
      {secret && (
        <OneTimeSecretDialog
          secret={secret}
          title={t('newKeyTitle')}
          lead={t('newKeyLead')}
          label={t('apiKey')}
          onClose={() => setSecret(null)}
        />
      )}
    </>
  );
}

/**
 * A hook and not a constant, because the labels and the time format depend on the current
 * language.
 */
function useKeyColumns(): TableColumn<MailApiKey>[] {
  const { t, language } = useTransactionalText();
  return [
    { key: 'name', label: t('name'), className: 'app-td-title', render: ({ name }) => name },
    { key: 'key', label: t('key'), render: ({ prefix }) => <code dir="ltr">{prefix}…</code> },
    {
      key: 'scopes',
      label: t('scopes'),
      // The fixed direction keeps the scopes and the commas between them in order on an Arabic
      // page.
      render: ({ scopes }) => <bdi dir="ltr">{scopes.join(', ')}</bdi>,
    },
    {
      key: 'lastUsed',
      label: t('lastUsed'),
      className: 'app-td-muted',
      render: ({ lastUsedAt }) => formatWorkDateTime(lastUsedAt, language),
    },
    {
      key: 'status',
      label: t('status'),
      // The presence of a revocation time decides; it is not compared with the clock.
      render: ({ revokedAt }) => <MailStatusChip value={revokedAt ? 'revoked' : 'active'} />,
    },
  ];
}
