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
}

export function MailTemplatePreview({
  organizationId,
  title,
  device,
  ...shown
}: MailTemplatePreviewProps) {
  const t = useTexts(PREVIEW_TEXTS);
  const preview = useTemplatePreview(organizationId, shown);
  if (!shown.templateId) return <p className="app-note">{t('noDesignYet')}</p>;
  return (
    <ResourceView resource={preview}>
      {(html) => html && <MailPreviewFrame html={html} device={device} title={title} />}
    </ResourceView>
  );
}
