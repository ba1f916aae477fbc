/*
 * Chooses where the campaign's design comes from: a template that exists, a copy from the gallery,
 * or a blank start. The chosen tab is local and only decides what is shown; the draft changes when
 * a template is picked, copied or detached. The link to the design editor is there under each tab
 * and takes the draft's current template along.
 */
import { useState } from 'react';
import { Link } from 'react-router';
import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import type { CampaignDraftState } from '#mail/campaigns/wizard/use-campaign-draft.ts';
import { useTemplates } from '#mail/campaigns/wizard/use-choices.ts';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { GalleryCards } from './gallery-cards.tsx';

type Source = 'existing' | 'gallery' | 'blank';

interface DesignSourceEditorProps extends Pick<CampaignDraftState, 'draft' | 'change'> {
  campaignId: string;
}

export function DesignSourceEditor({ campaignId, draft, change }: DesignSourceEditorProps) {
  const { t } = useWizardText();
  const mailPath = useMailPath();
  const templates = useTemplates();
  // Starts with the tab that fits the draft and does not follow it later. Detaching a design
  // therefore leaves the user on the blank tab.
  const [source, setSource] = useState<Source>(draft.templateId ? 'existing' : 'blank');

  // Takes over a template just created from the gallery. The tab changes to the existing
  // templates, where the new one is the selected value, and the list is loaded again because it
  // was fetched before that template existed and has no option for it yet.
  function use({ id }: MailTemplate) {
    change({ templateId: id });
    setSource('existing');
    templates.reload();
  }

  return (
    <>
      <SegmentedControl<Source>
        label={t('designSource')}
        value={source}
        onChange={setSource}
        items={[
          { value: 'existing', label: t('sourceExisting') },
          { value: 'gallery', label: t('templatesGallery') },
          { value: 'blank', label: t('sourceBlank') },
        ]}
      />
      {source === 'existing' && (
        <RecordSelect
          label={t('chooseTemplate')}
          value={draft.templateId}
          onChange={(templateId) => change({ templateId })}
          options={templates.data?.items}
        />
      )}
      {source === 'gallery' && <GalleryCards campaignName={draft.name} onCreated={use} />}
      {source === 'blank' && (
        <>
          <p className="app-note">{t('blankNote')}</p>
          {draft.templateId && (
            <div>
              <SecondaryButton size="sm" onClick={() => change({ templateId: null })}>
                {t('detachDesign')}
              </SecondaryButton>
            </div>
          )}
        </>
      )}
      <div>
        <Link
          className="vk-btn vk-btn-secondary"
          to={mailPath(`campaigns/${encodeURIComponent(campaignId)}/design`)}
          // Not saved yet, but what whoever has just chosen it means to edit.
          state={{ templateId: draft.templateId }}
        >
          {t('editDesign')}
        </Link>
      </div>
    </>
  );
}
