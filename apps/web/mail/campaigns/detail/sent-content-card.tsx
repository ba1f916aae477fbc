import { useState } from 'react';
import type { SentContent } from '#contracts/mail/campaigns/campaign-recipients.ts';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import { MailDeviceToggle, type PreviewDevice } from '#mail/kit/preview/device-toggle.tsx';
import { MailPreviewFrame } from '#mail/kit/preview/mail-preview-frame.tsx';
import { useDetailText } from './detail-texts.ts';

export function SentContentCard({ campaignId }: { campaignId: string }) {
  const api = useCampaignsApi();
  const content = useResource(() => api.sentContent(campaignId), [api, campaignId]);
  return (
    <ResourceView resource={content}>
      {({ items }) => items.length > 0 && <SentMessage contents={items} />}
    </ResourceView>
  );
}

function SentMessage({ contents }: { contents: readonly SentContent[] }) {
  const { t } = useDetailText();
  const [variant, setVariant] = useState<SentContent['variant']>('a');
  const [device, setDevice] = useState<PreviewDevice>('desktop');
  const shown = contents.find((content) => content.variant === variant) ?? contents[0];
  const hasVariants = contents.length > 1;
  return (
    <Card
      title={t('sentMessageTitle')}
      action={
        <div className="mail-campaign-actions">
          {hasVariants && (
            <SegmentedControl
              label={t('abVariant')}
              value={variant}
              onChange={setVariant}
              items={contents.map(({ variant: value }) => ({ value, label: value.toUpperCase() }))}
            />
          )}
          <MailDeviceToggle value={device} onChange={setDevice} />
        </div>
      }
    >
      {hasVariants && (
        <KeyValueList
          items={[{ label: t('bSubject'), value: <bdi>{shown?.subject || '—'}</bdi> }]}
        />
      )}
      <MailPreviewFrame html={shown?.html ?? ''} device={device} title={t('sentMessageTitle')} />
      <p className="app-note">{t('sentMessageNote')}</p>
    </Card>
  );
}
