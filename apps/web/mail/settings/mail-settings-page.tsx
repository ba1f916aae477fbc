/*
 * Shows the brand, the media library or the general settings, as the address of the page says, so
 * a tab can be linked to and survives a reload.
 */
import { useSearchParams } from 'react-router';
import { Card } from '#core/kit/page/card.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { BrandKit } from './brand/brand-kit.tsx';
import { GeneralSettings } from './general/general-settings.tsx';
import { MailMediaLibrary } from './media/media-library.tsx';
import { useSettingsText } from './settings-texts.ts';
import './settings.css';

export function MailSettingsPage() {
  const { t } = useSettingsText();
  const may = useMay();
  // Null where the address has no tab. Null and unknown names such as 'foo' pass both checks below
  // and end at the general settings.
  const tab = useSearchParams()[0].get('tab');
  if (tab === 'brand')
    return (
      <MailPage title={t('settingsTab_brand')}>
        <BrandKit />
      </MailPage>
    );
  if (tab === 'media')
    return (
      <MailPage title={t('settingsTab_media')}>
        <Card title={t('settingsTab_media')}>
          <MailMediaLibrary
            canUpload={may('marketing.create')}
            canDelete={may('marketing.delete')}
          />
        </Card>
      </MailPage>
    );
  return (
    <MailPage title={t('navSettings')}>
      <GeneralSettings />
    </MailPage>
  );
}
