/*
 * Reads the outcome from the `integration` parameter of the address and shows a success, a failure
 * with its code, or nothing.
 */
import { useSearchParams } from 'react-router';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { CardLink } from '#core/kit/page/card.tsx';
import { useIntegrationText } from './integration-texts.ts';

/** How it went at Shopify, whose page leads back to this one. */
export function ReturnNotice() {
  const { t } = useIntegrationText();
  const [address, setAddress] = useSearchParams();
  const outcome = address.get('integration');
  // Clears the whole query, code included. Replacing the history entry keeps Back from bringing
  // the notice up again.
  const close = (
    <CardLink onClick={() => setAddress({}, { replace: true })}>{t('intClose')}</CardLink>
  );
  if (outcome === 'connected') {
    return (
      <div role="status">
        <Callout tone="success">
          {t('intShopifyConnectedBack')} {close}
        </Callout>
      </div>
    );
  }
  // A missing or unknown value shows nothing.
  if (outcome !== 'failed') return null;
  return (
    <Callout tone="error">
      {t('intShopifyFailed', { code: address.get('code') ?? 'UNKNOWN' })} {close}
    </Callout>
  );
}
