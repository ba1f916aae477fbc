/*
 * Lets the user choose how a domain's records reach its DNS provider: through the provider's own
 * authorization, by hand, or by a link for someone else. Detection runs first and decides whether
 * the automatic way is offered and preselected. Confirming then opens a provider window, moves to
 * the records page, or replaces this dialog with the one that shows the link.
 */
import { type ReactNode, useState } from 'react';
import { useNavigate } from 'react-router';
import type { SendingDomain } from '#contracts/mail/sending/sending.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { RadioGroup } from '#core/kit/forms/field-groups.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { openProviderWindow } from '#core/routes/provider-window.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { hasOneClickMethod } from '#mail/sending/dns/dns-rules.ts';
import { useDnsDetection, useDnsProviderLabel } from '#mail/sending/dns/use-dns-detection.ts';
import { useSendingApi } from '#mail/sending/sending-api.ts';
import { describeSendingError, useSendingText } from '#mail/sending/sending-texts.ts';
import { ShareRecordsDialog } from './share-records-dialog.tsx';
import '#mail/sending/sending.css';

type Way = 'auto' | 'manual' | 'share';

interface AuthenticateDomainDialogProps {
  domain: SendingDomain;
  onClose(): void;
}

/** How the records get to the DNS provider. */
export function AuthenticateDomainDialog({ domain, onClose }: AuthenticateDomainDialogProps) {
  const { t } = useSendingText();
  const api = useSendingApi();
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const providerLabel = useDnsProviderLabel();
  const { detection, isDetecting } = useDnsDetection(domain.domain);
  const { run, busy, error } = useAction({ describe: describeSendingError });
  // Null means that the user has not picked yet. The default can therefore still change from
  // manual to auto when detection arrives, and a pick is never overwritten by it.
  const [chosen, setChosen] = useState<Way | null>(null);
  const [shareUrl, setShareUrl] = useState<string | null>(null);
  const way = chosen ?? (hasOneClickMethod(detection) ? 'auto' : 'manual');

  function goOn() {
    if (way === 'manual') {
      return void navigate(mailPath(`senders/domains/${encodeURIComponent(domain.id)}`));
    }
    if (way === 'share') {
      // Storing the address is what switches dialogs: the next render returns the share dialog
      // instead of this one.
      return void run(() => api.share(domain.id), { onDone: ({ url }) => setShareUrl(url) });
    }
    const provider = detection?.provider ?? 'unknown';
    const authorize = () => api.authorize(domain.id, { provider, method: 'domain_connect' });
    // An answer without an address opens nothing, and this dialog stays as it is.
    void run(authorize, { onDone: ({ url }) => url && openProviderWindow(url) });
  }

  // This early return has to stay below all the hooks, as React needs the same hooks to run on
  // each render.
  if (shareUrl)
    return <ShareRecordsDialog domain={domain.domain} url={shareUrl} {...{ onClose }} />;
  const provider = providerLabel(detection?.provider);
  const badge = <Chip tone="success">{t('recommended')}</Chip>;
  const auto = wayOption('auto', t('authAuto'), t('authAutoLead', { provider }), badge);
  // Offered under the same condition that preselects it, so the default is always one of the
  // options shown. Without one-click support, or when detection gave nothing, the manual and share
  // ways remain.
  const ways = [
    ...(hasOneClickMethod(detection) ? [auto] : []),
    wayOption('manual', t('authManual'), t('authManualLead')),
    wayOption('share', t('authShare'), t('authShareLead')),
  ];
  // Confirming is blocked during detection, because the way would still be "manual" and the user
  // has not seen the options yet.
  return (
    <ConfirmDialog
      title={t('authTitle', { domain: domain.domain })}
      confirm={t(busy ? 'loading' : 'continueToConnect')}
      disabled={isDetecting}
      onConfirm={goOn}
      {...{ busy, error, onClose }}
    >
      {isDetecting ? (
        <p className="app-note" role="status">
          {t('detectingProvider')}
        </p>
      ) : (
        <RadioGroup<Way>
          label={t('authQuestion')}
          options={ways}
          value={way}
          onChange={setChosen}
        />
      )}
    </ConfirmDialog>
  );
}

function wayOption(value: Way, title: string, lead: string, badge?: ReactNode) {
  const label = (
    <span className="mail-way">
      <b>{title}</b> {badge}
      <small>{lead}</small>
    </span>
  );
  // The value and label pair is the shape in which the radio group takes its options.
  return { value, label };
}
