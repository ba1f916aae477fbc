/*
 * Draws one webhook with its address, state, events and delivery facts. It carries out nothing
 * itself: the menu and the deliveries button report a wish to the parent through onWish, and the
 * parent answers the last of these by passing the deliveries as children.
 */
import { KeyRound, Pencil, Send, Trash2, Webhook } from 'lucide-react';
import type { ReactNode } from 'react';
import type { SignWebhook } from '#contracts/sign/administration.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import {
  formatEnterpriseDate,
  formatEnterpriseNumber,
  useSignEnterpriseText,
} from '#sign/texts/enterprise-texts.ts';

/**
 * All but 'deliveries' are menu entries, where the wish is also the key of the item; 'deliveries'
 * has a button of its own.
 */
export type WebhookWish = 'edit' | 'test' | 'rotate' | 'remove' | 'deliveries';

interface WebhookEntryProps {
  webhook: SignWebhook;
  onWish(wish: WebhookWish): void;
  /** Its deliveries, while they are shown. */
  children: ReactNode;
}

export function WebhookEntry({ webhook, onWish, children }: WebhookEntryProps) {
  const { t, language } = useSignEnterpriseText();
  const { url, description, enabled, events, lastDeliveryAt, failureCount, deadLetters } = webhook;
  // Key and reported wish come from one argument, so they cannot drift apart.
  const item = (key: WebhookWish, label: string, icon: ReactNode): MenuItem => ({
    ...{ key, label, icon },
    onSelect: () => onWish(key),
  });
  const items: MenuItem[] = [
    item('edit', t('edit'), <Pencil />),
    item('test', t('whTest'), <Send />),
    item('rotate', t('whRotate'), <KeyRound />),
    { key: 'line', separator: true },
    { ...item('remove', t('remove'), <Trash2 />), tone: 'danger' },
  ];
  // A count of zero leaves false, which is filtered out before joining. With no delivery yet, 2
  // failures and 0 dead letters, the line has two parts. The first part is always a text, so the
  // line is never empty.
  const facts = [
    `${t('whLast')}: ${lastDeliveryAt ? formatEnterpriseDate(lastDeliveryAt, language) : t('never')}`,
    failureCount > 0 && t('whFailures', { n: formatEnterpriseNumber(failureCount, language) }),
    deadLetters > 0 && t('whDead', { n: formatEnterpriseNumber(deadLetters, language) }),
  ];
  // The button counts as expanded when children are given. It reports the same wish whether they
  // are shown or not, so opening and closing is up to the parent. The address is its description
  // because the button reads alike on each entry.
  return (
    <li className="sign-stack" data-tight>
      <div className="sign-entry-head">
        <Webhook />
        <ListEntry title={url} note={<bdi>{description || '—'}</bdi>} />
        <Chip tone={enabled ? 'success' : 'muted'}>{t(enabled ? 'whEnabled' : 'ls_paused')}</Chip>
        <OverflowMenu label={url} items={items} />
      </div>
      <div className="sign-line">
        {events.map((event) => (
          <Chip key={event} tone="outline">
            {t(`ev_${event}`)}
          </Chip>
        ))}
      </div>
      <div className="sign-line">
        <p className="app-note">{facts.filter(Boolean).join(' · ')}</p>
        <SecondaryButton
          size="sm"
          aria-expanded={Boolean(children)}
          aria-description={url}
          onClick={() => onWish('deliveries')}
        >
          {t('whDeliveries')}
        </SecondaryButton>
      </div>
      {children}
    </li>
  );
}
