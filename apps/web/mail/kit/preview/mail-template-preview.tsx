/*
 * Shows a stored template as the mail it makes, and warns when the given campaign still sends an
 * earlier version. `useTemplatePreview` fetches the drawn HTML, `useNews` is given its reload, and
 * the version that arrives is reported through `onShown`.
 */
import { useEffect, useEffectEvent } from 'react';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { useNews } from '#core/live/use-news.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { useTemplatePreview } from './design-preview.ts';
import type { PreviewDevice } from './device-toggle.tsx';
import { MailPreviewFrame } from './mail-preview-frame.tsx';
import { PREVIEW_TEXTS } from './preview-texts.ts';

interface MailTemplatePreviewProps {
  organizationId: string;
  templateId: string | null;
  title: string;
  device?: PreviewDevice;
  subject?: string;
  preheader?: string;
  /** The campaign that is to send it. */
  campaignId?: string;
  /** Which version of the design is on the screen. */
  onShown?(version: number): void;
}

export function MailTemplatePreview({
  organizationId,
  title,
  device,
  campaignId,
  onShown,
  ...shown
}: MailTemplatePreviewProps) {
  const t = useTexts(PREVIEW_TEXTS);
  const preview = useTemplatePreview(organizationId, shown);
  useNews(preview.reload);
  const version = preview.data?.version;
  // An effect event calls the latest `onShown` without being a dependency. A parent that passes a
  // new function on each render therefore causes no further report; a changed version does.
  const tellShown = useEffectEvent((version: number) => onShown?.(version));
  useEffect(() => {
    if (version !== undefined) tellShown(version);
  }, [version]);
  // This return has to stay below the hooks, which must run in the same order on each render, with
  // or without a template.
  if (!shown.templateId) return <p className="app-note">{t('noDesignYet')}</p>;
  return (
    <ResourceView resource={preview} keep>
      {(shown) =>
        shown?.html && (
          <>
            {shown.sentAsBefore.some(({ link }) => link === `mail/campaigns/${campaignId}`) && (
              <Callout tone="warning">{t('earlierIsSent')}</Callout>
            )}
            <MailPreviewFrame html={shown.html} device={device} title={title} />
          </>
        )
      }
    </ResourceView>
  );
}
