/*
 * Shows up to two notices above the mail content: one for the provider's sandbox mode, one for
 * suspended sending. With neither, it renders nothing visible.
 */
import type { MailOverview } from '#contracts/mail/campaigns/overview.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { useMailText } from '#mail/mail-texts.ts';
import { HOME_TEXTS } from './home-texts.ts';

export function SendingBanners({ overview }: { overview: MailOverview }) {
  const { t } = useMailText(HOME_TEXTS);
  // suspendedReason may be null; the word for unknown then fills the {reason} placeholder.
  const { sendingSuspended, suspendedReason } = overview.usage;
  return (
    <>
      {overview.providerBanner === 'sandbox' && (
        <div role="status">
          <Callout>{t('sandboxBanner')}</Callout>
        </div>
      )}
      {sendingSuspended && (
        <Callout tone="error">
          {t('suspendedBanner', { reason: suspendedReason ?? t('unknown') })}
        </Callout>
      )}
    </>
  );
}
