/*
 * Asks for a shop's address and starts the connection. The entry is normalized and sent, and the
 * url in the answer opens in a provider window, after which the dialog closes. A failed request
 * leaves the dialog open with its error.
 */
import { useState } from 'react';
import { normalizeDomain } from '#contracts/domain-names.ts';
import { SHOP_PATTERN, SHOP_SUFFIX } from '#contracts/mail/integrations/shop-domains.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { openProviderWindow } from '#core/routes/provider-window.ts';
import { useIntegrationApi } from './integration-api.ts';
import { useIntegrationText } from './integration-texts.ts';

export function ShopifyConnectDialog({ onClose }: { onClose(): void }) {
  const { t } = useIntegrationText();
  const api = useIntegrationApi();
  const { run, busy, error } = useAction();
  const [shop, setShop] = useState('');
  const connect = () => api.connectShopify({ shop: normalizeDomain(shop) });
  function goThere({ url }: { url: string }) {
    // Without a url there is nowhere to go, so the dialog stays open.
    if (!url) return;
    openProviderWindow(url);
    onClose();
  }
  // An entry of nothing but spaces keeps the confirm button disabled; the finer check is the
  // input's pattern.
  return (
    <ConfirmDialog
      title={t('intProvider_shopify')}
      confirm={t('intConnect')}
      disabled={!shop.trim()}
      onConfirm={() => run(connect, { onDone: goThere })}
      {...{ busy, error, onClose }}
    >
      <Field
        label={
          <>
            {t('intShopifyShop')} (<bdi dir="ltr">{SHOP_SUFFIX}</bdi>)
          </>
        }
        hint={t('intShopifyHint')}
      >
        <TextInput
          dir="ltr"
          required
          data-autofocus
          autoCapitalize="none"
          spellCheck={false}
          pattern={SHOP_PATTERN}
          title={`your-store${SHOP_SUFFIX}`}
          placeholder={`your-store${SHOP_SUFFIX}`}
          value={shop}
          onChange={setShop}
        />
      </Field>
    </ConfirmDialog>
  );
}
