/*
 * Explains one connector in a dialog, with more to say about stores than about the mail area's own
 * interfaces. isStore makes that split: for a store it adds the facts, the setup steps if there
 * are some, and the consent note. StoreFacts starts from facts that hold for the provider in
 * general and adds address, sync and counts where an integration record exists.
 */
import type { StoreProvider } from '#contracts/mail/integrations/store-integrations.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { ConnectorMark } from './connector-mark.tsx';
import { type ConnectorEntry, isStore } from './connector-rules.ts';
import { useIntegrationText } from './integration-texts.ts';
import './integrations.css';

/**
 * Text keys in the order they are shown; they also serve as React keys, so one list must not
 * repeat a key. `satisfies` demands an entry for each store provider. An empty list, as for
 * shopify, hides the whole section including its note on the plugin download.
 */
const STEPS = {
  wordpress: ['intWpStep1', 'intWpStep2', 'intWpStep3'],
  woocommerce: ['intWooStep1', 'intWooStep2', 'intWooStep3'],
  shopify: [],
} as const satisfies Record<StoreProvider, readonly string[]>;

interface ConnectorDetailsDialogProps {
  view: ConnectorEntry;
  onClose(): void;
}

export function ConnectorDetailsDialog({ view, onClose }: ConnectorDetailsDialogProps) {
  const { t, word } = useIntegrationText();
  const { provider, availability, blockedReason } = view;
  const name = t(`intProvider_${provider}`);
  // isStore narrows the provider to the keys of STEPS. The two own interfaces get an empty list
  // and so no section of steps.
  const steps = isStore(provider) ? STEPS[provider] : [];
  return (
    <Dialog
      title={name}
      closeLabel={t('intClose')}
      onClose={onClose}
      footer={<SecondaryButton onClick={onClose}>{t('intClose')}</SecondaryButton>}
    >
      <div className="mail-connector-details">
        <div className="mail-connector-head">
          <ConnectorMark provider={provider} label={name} />
          <p>{t(`intDesc_${provider}`)}</p>
        </div>
        {isStore(provider) && <StoreFacts provider={provider} integration={view.integration} />}
        {steps.length > 0 && (
          <section>
            <h3>{t('intHowTitle')}</h3>
            <ol>
              {steps.map((step) => (
                <li key={step}>{t(step)}</li>
              ))}
            </ol>
            <p className="app-note">{t('intPluginDownload')}</p>
          </section>
        )}
        {availability === 'blocked_external' && blockedReason && (
          <p className="app-note">{word('intBlockedReason_', blockedReason)}</p>
        )}
        {isStore(provider) && <p className="app-note">{t('intConsentNote')}</p>}
      </div>
    </Dialog>
  );
}

interface StoreFactsProps {
  provider: StoreProvider;
  /**
   * Null where no integration record exists.
   */
  integration: ConnectorEntry['integration'];
}

function StoreFacts({ provider, integration }: StoreFactsProps) {
  const { t, language } = useIntegrationText();
  // Gives the count texts their { n } parameter, already formatted for the reader's language.
  const n = (count: number) => ({ n: formatMailNumber(count, language) });
  // These rows need no integration record. The direction falls back to 'inbound' until a record
  // names its own.
  const facts = [
    { label: t('intDataFlow'), value: t(`intData_${provider}`) },
    {
      label: t('intDirection'),
      value: t(`intDirection_${integration?.dataDirection ?? 'inbound'}`),
    },
    { label: t('intPermissions'), value: <bdi dir="ltr">{t(`intPerm_${provider}`)}</bdi> },
  ];
  // Only a missing record stops here. One with the status 'disconnected' goes on, so its address,
  // last sync and counts are still listed.
  if (!integration) return <KeyValueList items={facts} />;
  const { storeUrl, lastSyncAt, lastError, counts } = integration;
  // Zero counts are named too, so the line has three parts whatever the figures, unlike the
  // summary of a sync run.
  const synced = [
    t('intCountContacts', n(counts.contacts)),
    t('intCountProducts', n(counts.products)),
    t('intCountOrders', n(counts.orders)),
  ].join(' · ');
  return (
    <KeyValueList
      items={[
        ...facts,
        { label: t('intStore'), value: <bdi dir="ltr">{storeUrl}</bdi> },
        { label: t('intLastSync'), value: formatWorkDateTime(lastSyncAt, language) },
        {
          label: t('intLastError'),
          value: lastError ? <bdi dir="ltr">{lastError}</bdi> : t('intNoError'),
        },
        { label: t('intCounts'), value: synced },
      ]}
    />
  );
}
