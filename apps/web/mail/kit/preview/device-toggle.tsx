/*
 * Lets somebody switch a mail preview between desktop and mobile. The parent holds the choice: the
 * control shows `value` and reports another through `onChange`, and `MailPreviewFrame` takes the
 * same `PreviewDevice` type.
 */
import { Monitor, Smartphone } from 'lucide-react';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { PREVIEW_TEXTS } from './preview-texts.ts';

export type PreviewDevice = 'desktop' | 'mobile';

interface MailDeviceToggleProps {
  value: PreviewDevice;
  onChange(device: PreviewDevice): void;
}

export function MailDeviceToggle({ value, onChange }: MailDeviceToggleProps) {
  const t = useTexts(PREVIEW_TEXTS);
  return (
    <SegmentedControl<PreviewDevice>
      label={t('device')}
      value={value}
      onChange={onChange}
      items={[
        { value: 'desktop', label: t('desktop'), icon: <Monitor /> },
        { value: 'mobile', label: t('mobile'), icon: <Smartphone /> },
      ]}
    />
  );
}
