/*
 * Shows one of four transactional mail panels inside the mail page frame, chosen by the `tab`
 * query parameter. The keys and webhooks panels render only for users who hold `marketing.admin`;
 * for others those tabs stay empty.
 */
import type { ReactNode } from 'react';
import { useSearchParams } from 'react-router';
import { useMay } from '#core/session/workspace.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { SendApiGuide } from './guide/send-api-guide.tsx';
import { SmtpRelayPanel } from './guide/smtp-relay-panel.tsx';
import { ApiKeyPanel } from './keys/api-key-panel.tsx';
import { TransactionalMessageLog } from './messages/transactional-message-log.tsx';
import { useTransactionalText } from './transactional-texts.ts';
import { WebhookPanel } from './webhooks/webhook-panel.tsx';

const TRANSACTIONAL_TABS = ['messages', 'keys', 'webhooks', 'guide'] as const;

export function TransactionalPage() {
  const { t } = useTransactionalText();
  const isAdmin = useMay()('marketing.admin');
  const [address] = useSearchParams();
  // A missing or unknown value, such as `?tab=foo`, matches no entry and falls back to `messages`.
  const tab = TRANSACTIONAL_TABS.find((one) => one === address.get('tab')) ?? 'messages';
  // The record type demands an entry for each tab.
  const panels: Record<typeof tab, ReactNode> = {
    messages: <TransactionalMessageLog />,
    keys: isAdmin && <ApiKeyPanel />,
    webhooks: isAdmin && <WebhookPanel />,
    guide: (
      <>
        <SendApiGuide />
        <SmtpRelayPanel isAdmin={isAdmin} />
      </>
    ),
  };
  return <MailPage title={t('transactionalTitle')}>{panels[tab]}</MailPage>;
}
