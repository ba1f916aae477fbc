import { usePolling } from '#core/async/use-polling.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { SendingDomainList } from './domains/sending-domain-list.tsx';
import { SenderList } from './senders/sender-list.tsx';
import { useSendingApi } from './sending-api.ts';

const CONFIRMATION_CHECK_MS = 5000;

/** Senders stand on domains, so that every change loads both anew. */
export function SendersPage({ view }: { view: 'domains' | 'senders' }) {
  const api = useSendingApi();
  const domains = useResource(() => api.domains(), [api]);
  const senders = useResource(() => api.senders(), [api]);
  // Confirmed in a mail program, and so in another tab.
  const isAwaited = senders.data?.items.some(({ status }) => status === 'pending');
  usePolling(senders, isAwaited ? CONFIRMATION_CHECK_MS : null);
  const onChanged = () => {
    domains.reload();
    senders.reload();
  };
  const List = view === 'domains' ? SendingDomainList : SenderList;
  return <List domains={domains} senders={senders} onChanged={onChanged} />;
}
