/*
 * Turns the readiness items into a checklist with a verdict above it. The rules come from
 * readiness-rules; this code adds the words and, for an unmet item, a way to fix it. The domains
 * picked for the fixes follow the same division as the rules: tracking domains are left out, and
 * ready ones are kept apart from the rest.
 */
import { Circle, CircleCheck } from 'lucide-react';
import type { ReactNode } from 'react';
import { Link } from 'react-router';
import type { Sender, SendingDomain } from '#contracts/mail/sending/sending.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useSendingText } from '#mail/sending/sending-texts.ts';
import { isReadyToSend, type ReadinessItem, readinessItems } from './readiness-rules.ts';
import '#core/kit/lists/list-entry.css';
import '#mail/sending/sending.css';

interface SendingReadinessProps {
  domains: readonly SendingDomain[];
  senders: readonly Sender[];
  /** Only for members who may set domains up. */
  onAuthenticate?: ((domain: SendingDomain) => void) | undefined;
}

export function SendingReadiness({ domains, senders, onAuthenticate }: SendingReadinessProps) {
  const { t } = useSendingText();
  const mailPath = useMailPath();
  const items = readinessItems(domains, senders);
  const sending = domains.filter(({ kind }) => kind !== 'tracking');
  // The domain fix appears only when no sending domain is ready, so this is then the first of
  // them. With no sending domain at all it is undefined, and the item has no button.
  const unready = sending.find(({ setupPhase }) => setupPhase !== 'ready');
  // While DMARC is unmet and some domains are ready, none of the ready ones has it, so the first
  // is a fitting target for the link.
  const ready = sending.find(({ setupPhase }) => setupPhase === 'ready');
  const link = (to: string, words: string) => (
    <Link className="vk-btn vk-btn-secondary vk-btn-sm" to={mailPath(to)}>
      {words}
    </Link>
  );
  // Typed by the item keys, so a new key in the rules does not compile until it has an entry here.
  // The entries are built for all items but drawn only for unmet ones.
  const fixes: Record<ReadinessItem['key'], ReactNode> = {
    domain: unready && onAuthenticate && (
      <SecondaryButton size="sm" onClick={() => onAuthenticate(unready)}>
        {t('readyFix_domain')}
      </SecondaryButton>
    ),
    sender: link('senders', t('addSender')),
    dmarc: ready && link(`senders/domains/${encodeURIComponent(ready.id)}`, t('viewRecords')),
    unsubscribe: null,
  };
  // An unmet item gets data-met undefined, which makes React leave the attribute out; false would
  // be written as "false" and still match a [data-met] selector. The test for unsubscribe keeps
  // that key out of the readyMissing texts.
  return (
    <Card flush title={t('readinessTitle')} lead={<Verdict items={items} />}>
      <ul className="app-list mail-readiness">
        {items.map(({ key, met, required }) => (
          <li key={key} data-met={met || undefined}>
            {met ? <CircleCheck /> : <Circle />}
            <span className="app-list-entry">
              {met || key === 'unsubscribe' ? t(`readyItem_${key}`) : t(`readyMissing_${key}`)}
              {!met && !required && ` · ${t('recommended')}`}
            </span>
            {!met && fixes[key]}
          </li>
        ))}
      </ul>
    </Card>
  );
}

function Verdict({ items }: { items: readonly ReadinessItem[] }) {
  // Leaves recommended items out of account: a list that lacks DMARC alone still reads as ready.
  const { t } = useSendingText();
  return (
    <span role="status">{t(isReadyToSend(items) ? 'readinessReady' : 'readinessNotReady')}</span>
  );
}
