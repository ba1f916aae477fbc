/*
 * Edits whether opens and clicks of a campaign are tracked. The draft holds null as long as the
 * campaign follows the company default, and both values once one of them was changed here. The
 * button at the end sets it back to null and shows only while the campaign has its own choice.
 */
import { Link } from 'react-router';
import type { CampaignTracking } from '#contracts/mail/campaigns/campaigns.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useChoicesApi } from '#mail/campaigns/wizard/use-choices.ts';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { useMailPath } from '#mail/mail-links.ts';
import type { DraftEditorProps } from './settings-editor.tsx';

export function TrackingEditor({ draft, change }: DraftEditorProps) {
  const { t } = useWizardText();
  const mailPath = useMailPath();
  const api = useChoicesApi();
  const settings = useResource(() => api.settings(), [api]).data;
  // Until the company settings arrive, or if they do not, both count as on for display.
  const usual = { opens: settings?.openTracking ?? true, clicks: settings?.clickTracking ?? true };
  const tracking = draft.tracking ?? usual;
  // Always stores both values, so the untouched one is fixed too. With a default of opens on and
  // clicks off, unticking opens stores { opens: false, clicks: false }, and later changes of the
  // default no longer reach this campaign.
  const set = (changes: Partial<CampaignTracking>) =>
    change({ tracking: { ...tracking, ...changes } });
  const word = (isOn: boolean) => t(isOn ? 'yes' : 'no');
  return (
    <FieldGroup label={t('trackingLegend')}>
      <CheckField
        label={t('trackOpens')}
        checked={tracking.opens}
        onChange={(opens) => set({ opens })}
      />
      <CheckField
        label={t('trackClicks')}
        checked={tracking.clicks}
        onChange={(clicks) => set({ clicks })}
      />
      <p className="app-note">
        {t('companyDefaultNote', { opens: word(usual.opens), clicks: word(usual.clicks) })}{' '}
        <Link to={mailPath('settings')}>{t('navSettings')}</Link>
      </p>
      {draft.tracking && (
        <div>
          <SecondaryButton size="sm" onClick={() => change({ tracking: null })}>
            {t('useCompanyDefault')}
          </SecondaryButton>
        </div>
      )}
    </FieldGroup>
  );
}
