/*
 * Shows one store integration in a drawer: buttons, facts, sync runs and received events. It loads
 * the detail by id, and the status in that answer decides which buttons appear. Running the
 * actions is left to the caller, who passes in the callbacks, the busy flag and the message about
 * the outcome. The helpers below turn parts of the loaded detail into a list and two tables.
 */
import type { ReactNode } from 'react';
import type {
  IntegrationEvent,
  IntegrationSyncRun,
  StoreIntegrationDetail,
} from '#contracts/mail/integrations/store-integrations.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { MailCopyButton } from '#mail/kit/mail-copy-button.tsx';
import { useRecordColumns } from '#mail/kit/record-columns.tsx';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { runResults } from './connector-rules.ts';
import { useIntegrationApi } from './integration-api.ts';
import { useIntegrationText } from './integration-texts.ts';
import './integrations.css';

interface IntegrationDetailsDrawerProps {
  /**
   * The id is enough; status, address, runs and events come from the drawer's own load.
   */
  integrationId: string;
  busy: boolean;
  /** Left out for members who may only look. */
  onSync?: (() => void) | undefined;
  onDisconnect?: (() => void) | undefined;
  onClose(): void;
  /** What came of the buttons. The drawer hides the page, which would say it otherwise. */
  children: ReactNode;
}

/**
 * Syncing needs the status 'connected', while disconnecting is offered for whatever is not yet
 * 'disconnected'. An integration in 'error' can therefore be disconnected but not synced. Both
 * buttons also need their callback.
 */
export function IntegrationDetailsDrawer(props: IntegrationDetailsDrawerProps) {
  const { t } = useIntegrationText();
  const { integrationId, busy, onSync, onDisconnect, onClose, children } = props;
  const api = useIntegrationApi();
  // Another id, or another organization through `api`, means another load.
  const detail = useResource(() => api.detail(integrationId), [api, integrationId]);
  return (
    <Drawer size="lg" title={t('intDetails')} closeLabel={t('intClose')} onClose={onClose}>
      <ResourceView resource={detail} keep>
        {(store) => (
          <div className="mail-connector-details">
            <div className="mail-connector-head">
              {onSync && store.status === 'connected' && (
                <PrimaryButton disabled={busy} onClick={onSync}>
                  {t('intSyncNow')}
                </PrimaryButton>
              )}
              {onDisconnect && store.status !== 'disconnected' && (
                <Button variant="danger" disabled={busy} onClick={onDisconnect}>
                  {t('intDisconnect')}
                </Button>
              )}
            </div>
            {children}
            <StoreFacts store={store} />
            <Card flush title={t('intSyncLogs')}>
              <SyncRuns runs={store.runs} />
            </Card>
            <Card flush title={t('intEvents')}>
              <StoreEvents events={store.events} />
            </Card>
          </div>
        )}
      </ResourceView>
    </Drawer>
  );
}

/**
 * Lists address, status and times from the loaded detail. Status texts share the `intStatus_` keys
 * with the connector cards.
 */
function StoreFacts({ store }: { store: StoreIntegrationDetail }) {
  const { t, language } = useIntegrationText();
  const { storeUrl, status, lastVerifiedAt, lastSyncAt, webhookUrl } = store;
  // The webhook row exists only when there is an address to copy; otherwise the spread adds
  // nothing. Addresses are set left to right so they stay readable within right-to-left text.
  const facts = [
    { label: t('intStore'), value: <bdi dir="ltr">{storeUrl}</bdi> },
    { label: t('status'), value: t(`intStatus_${status}`) },
    { label: t('intLastVerified'), value: formatWorkDateTime(lastVerifiedAt, language) },
    { label: t('intLastSync'), value: formatWorkDateTime(lastSyncAt, language) },
    ...(webhookUrl
      ? [
          {
            label: t('intWebhookInbound'),
            value: (
              <div className="mail-connector-head">
                <code dir="ltr">{webhookUrl}</code>
                <MailCopyButton value={webhookUrl} label={t('intWebhookInbound')} />
              </div>
            ),
          },
        ]
      : []),
  ];
  return <KeyValueList items={facts} />;
}

/**
 * Needs an entry for each run status, or the chip in that row would have no tone.
 */
const RUN_TONES = { completed: 'success', failed: 'danger', running: 'info' } as const;
/**
 * 'ignored' and 'received' look alike on purpose of the table: both are muted, so the chip's text
 * has to tell them apart.
 */
const OUTCOME_TONES = {
  applied: 'success',
  failed: 'danger',
  ignored: 'muted',
  received: 'muted',
} as const;

/**
 * The kind, the status and the header of the kind column take their texts from the same `intRun_`
 * prefix. A kind and a status of the same name would therefore share one wording.
 */
function SyncRuns({ runs }: { runs: readonly IntegrationSyncRun[] }) {
  const { t } = useIntegrationText();
  // `time` builds a column from a field name and a label, so both dates in the table are made in
  // the same way.
  const { time } = useRecordColumns();
  const columns: TableColumn<IntegrationSyncRun>[] = [
    { key: 'kind', label: t('intRun_kind'), render: ({ kind }) => t(`intRun_${kind}`) },
    {
      key: 'status',
      label: t('status'),
      render: ({ status }) => <Chip tone={RUN_TONES[status]}>{t(`intRun_${status}`)}</Chip>,
    },
    time('startedAt', t('intStarted')),
    time('finishedAt', t('intFinished')),
    {
      key: 'results',
      label: t('intStats'),
      // Shows the error if the run has one, even when some counters moved; otherwise the counters
      // that are not zero, or a dash.
      render: (run) => <bdi dir="ltr">{runResults(run)}</bdi>,
    },
  ];
  const empty = <p className="app-note mail-connector-none">{t('intNoRuns')}</p>;
  return <DataTable label={t('intSyncLogs')} rows={runs} columns={columns} empty={empty} />;
}

/**
 * Lists received events with their outcome and whether they were verified. The two are separate
 * columns, as one does not follow from the other here.
 */
function StoreEvents({ events }: { events: readonly IntegrationEvent[] }) {
  const { t } = useIntegrationText();
  const { time } = useRecordColumns();
  const columns: TableColumn<IntegrationEvent>[] = [
    {
      key: 'topic',
      label: t('intEventTopic'),
      // The topic is shown as it came, without a text key. The isolation keeps its punctuation in
      // place within right-to-left text.
      render: ({ topic }) => <bdi dir="ltr">{topic}</bdi>,
    },
    {
      key: 'outcome',
      label: t('intEventOutcome'),
      render: ({ outcome }) => (
        <Chip tone={OUTCOME_TONES[outcome]}>{t(`intOutcome_${outcome}`)}</Chip>
      ),
    },
    {
      key: 'verified',
      label: t('intEventVerified'),
      // Puts the flag into words from the shared texts, so the column does not rely on colour.
      render: ({ verified }) => t(verified ? 'yes' : 'no'),
    },
    time('receivedAt', t('created')),
  ];
  const empty = <p className="app-note mail-connector-none">{t('intNoEvents')}</p>;
  return <DataTable label={t('intEvents')} rows={events} columns={columns} empty={empty} />;
}
