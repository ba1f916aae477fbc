/*
 * Shows one domain's DNS records to an administrator, and a locked notice to everyone else. The id
 * from the address is looked up in the full list of domains, and the entry found is weighed
 * against the answer of the latest check. Whichever is newer goes to the records card, whose
 * checks feed back into that choice.
 */
import { ArrowLeft, Globe, Lock } from 'lucide-react';
import { useState } from 'react';
import { Link, useParams } from 'react-router';
import type { SendingDomain } from '#contracts/mail/sending/sending.ts';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay } from '#core/session/workspace.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useSendingApi } from './sending-api.ts';
import { useSendingText } from './sending-texts.ts';
import { DomainRecordsCard } from './setup/domain-records-card.tsx';

export function DomainSetupPage() {
  const { t } = useSendingText();
  const { id } = useParams();
  const isAdmin = useMay()('marketing.admin');
  // The key remounts the view when the address moves to another domain, which drops the previous
  // check's answer. The list is requested inside the view, so without the permission this page
  // does not load it.
  if (isAdmin) return <DomainSetupView key={id} id={id ?? ''} />;
  return (
    <MailPage title={t('domainSetupTitle')} actions={<BackLink />}>
      <EmptyState icon={<Lock />} title={t('domainSetupNotPermitted')} />
    </MailPage>
  );
}

function DomainSetupView({ id }: { id: string }) {
  const { t } = useSendingText();
  const api = useSendingApi();
  const domains = useResource(() => api.domains(), [api]);
  // The list is loaded again after each check, and may be slower than the check's own answer.
  const [checked, setChecked] = useState<SendingDomain | null>(null);
  return (
    <ResourceView resource={domains} keep>
      {({ items }) => {
        const domain = newestDomain(
          items.find((one) => one.id === id),
          checked,
        );
        if (!domain) {
          return (
            <MailPage title={t('domainSetupTitle')} actions={<BackLink />}>
              <EmptyState icon={<Globe />} title={t('domainNotFound')} />
            </MailPage>
          );
        }
        return (
          <MailPage title={t('authTitle', { domain: domain.domain })} actions={<BackLink />}>
            <DomainRecordsCard
              domain={domain}
              onChecked={(answer) => {
                // The answer is kept before the reload starts, so the card can show it without
                // waiting for the list.
                setChecked(answer);
                domains.reload();
              }}
            />
          </MailPage>
        );
      }}
    </ResourceView>
  );
}

function BackLink() {
  const { t } = useSendingText();
  const mailPath = useMailPath();
  return (
    <Link className="vk-btn vk-btn-secondary" to={mailPath('domains')}>
      <ArrowLeft className="vk-mirror" />
      {t('backToSenders')}
    </Link>
  );
}

/** The listed record, unless the answer of a check knows more. */
function newestDomain(
  listed: SendingDomain | undefined,
  checked: SendingDomain | null,
): SendingDomain | undefined {
  // A domain that is gone from the list stays gone, even if an earlier check answered for it. An
  // answer for another id is ignored too.
  if (!listed || checked?.id !== listed.id) return listed;
  // Times are compared as text, which needs both in one sortable format. With the list at 10:00
  // and the check at 10:05 the check wins, as it does on a tie. A check without a time loses to a
  // listed one that has it.
  const isNewer = !listed.lastCheckedAt || (checked.lastCheckedAt ?? '') >= listed.lastCheckedAt;
  return isNewer ? checked : listed;
}
