/*
 * Shows the message of a campaign in a preview frame, for desktop or another device, with a switch
 * between variants when there are several. The outer component loads the contents and picks the
 * title by status; the inner one holds the chosen variant and device. Nothing is rendered when the
 * answer holds no contents.
 */
import { useState } from 'react';
import type { SentContent } from '#contracts/mail/campaigns/campaign-recipients.ts';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import { MailDeviceToggle, type PreviewDevice } from '#mail/kit/preview/device-toggle.tsx';
import { MailPreviewFrame } from '#mail/kit/preview/mail-preview-frame.tsx';
import { useDetailText } from './detail-texts.ts';

/** What went out. Of a scheduled campaign, what will: its design may have been edited since. */
export function SentContentCard({ campaign: { id, status, version } }: { campaign: Campaign }) {
  const api = useCampaignsApi();
  // The version is not sent with the request; it is a dependency so that the content is fetched
  // again when the campaign changes under the same id.
  const content = useResource(() => api.sentContent(id), [api, id, version]);
  const title = status === 'scheduled' ? 'plannedMessageTitle' : 'sentMessageTitle';
  return (
    <ResourceView resource={content} keep>
      {({ items }) => items.length > 0 && <SentMessage title={title} contents={items} />}
    </ResourceView>
  );
}

/**
 * The title travels as a text key rather than as words, because the inner component translates it
 * for both the card and the frame.
 */
interface SentMessageProps {
  title: 'plannedMessageTitle' | 'sentMessageTitle';
  contents: readonly SentContent[];
}

function SentMessage({ title, contents }: SentMessageProps) {
  const { t } = useDetailText();
  const [variant, setVariant] = useState<SentContent['variant']>('a');
  const [device, setDevice] = useState<PreviewDevice>('desktop');
  // The chosen variant may be absent from the contents, for instance when no `a` is among them, so
  // the first one steps in. The type still allows undefined, which is why the subject and the HTML
  // below have fallbacks.
  const shown = contents.find((content) => content.variant === variant) ?? contents[0];
  const hasVariants = contents.length > 1;
  // The subject is repeated here only when there are variants, as each can have its own; otherwise
  // the facts at the top of the page already give it. `||` lets an empty subject become a dash
  // too.
  return (
    <Card
      title={t(title)}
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
      <MailPreviewFrame html={shown?.html ?? ''} device={device} title={t(title)} />
      <p className="app-note">{t('sentMessageNote')}</p>
    </Card>
  );
}
