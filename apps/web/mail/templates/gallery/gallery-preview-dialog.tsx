/*
 * Shows a gallery design as a finished mail, in a dialog where the reader can switch language and
 * device before making a template of it. The dialog holds both choices and passes them to the
 * picture, which asks the API for the rendered HTML and puts it in a frame. Using the design hands
 * the chosen language to the parent, which does the creating and passes back its busy and error
 * states.
 */
import { useState } from 'react';
import type { Language } from '#contracts/language.ts';
import type { GalleryTemplate } from '#contracts/mail/design/templates.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay } from '#core/session/workspace.tsx';
import type { PreviewDevice } from '#mail/kit/preview/device-toggle.tsx';
import { useTemplateText } from '#mail/templates/template-texts.ts';
import { useTemplatesApi } from '#mail/templates/templates-api.ts';
import { kindOf } from './gallery-rules.ts';
import '#mail/kit/preview/preview.css';

interface GalleryPreviewDialogProps {
  design: GalleryTemplate;
  busy: boolean;
  /**
   * Shown within the dialog as well as on the gallery page, since the dialog may cover the page's
   * own message.
   */
  error: DisplayableError | null;
  /**
   * Gets the language picked in the dialog, which may differ from that of the screen.
   */
  onUse(language: Language): void;
  onClose(): void;
}

export function GalleryPreviewDialog(props: GalleryPreviewDialogProps) {
  const { design, busy, error, onUse, onClose } = props;
  const { t, language: own } = useTemplateText();
  const mayCreate = useMay()('marketing.create');
  // Starts as the reader's own language and then goes its own way. It steers the dialog's title
  // and lead, the picture and the template to be made, while the labels stay in the reader's
  // language.
  const [language, setLanguage] = useState<Language>(own);
  // Concerns the picture alone; it isn't passed on when the design is used.
  const [device, setDevice] = useState<PreviewDevice>('desktop');
  // Names the picked language in the reader's own: someone reading English who picks 'ar' finds
  // the English word for Arabic on the button.
  const languageName = t(language === 'ar' ? 'arabic' : 'english');
  return (
    <Dialog
      size="lg"
      title={t('galleryPreviewTitle', { name: design.name[language] })}
      lead={design.description[language]}
      closeLabel={t('close')}
      onClose={onClose}
      footer={
        <>
          <SecondaryButton onClick={onClose}>{t('close')}</SecondaryButton>
          {mayCreate && (
            <PrimaryButton disabled={busy} onClick={() => onUse(language)}>
              {t('galleryUseIn', { language: languageName })}
            </PrimaryButton>
          )}
        </>
      }
    >
      <div className="mail-gallery-choices">
        <SegmentedControl
          label={t('language')}
          value={language}
          onChange={setLanguage}
          items={[
            { value: 'en', label: t('english') },
            { value: 'ar', label: t('arabic') },
          ]}
        />
        <SegmentedControl
          label={t('emailPreview')}
          value={device}
          onChange={setDevice}
          items={[
            { value: 'desktop', label: t('desktop') },
            { value: 'mobile', label: t('mobile') },
          ]}
        />
        <span className="app-note">
          {t(kindOf(design) === 'transactional' ? 'serviceNote' : 'marketingNote')}
        </span>
      </div>
      <InlineError error={error} />
      <DesignPicture designKey={design.key} lang={language} device={device} />
    </Dialog>
  );
}

interface DesignPictureProps {
  designKey: string;
  lang: Language;
  device: PreviewDevice;
}

function DesignPicture({ designKey, lang, device }: DesignPictureProps) {
  const { t } = useTemplateText();
  const api = useTemplatesApi();
  // Language and device are part of the request, so switching either one fetches new HTML and
  // doesn't just resize the frame. All the values that the loader reads must stay in the
  // dependency list, or the picture would lag behind the choice.
  const picture = useResource(
    () => api.galleryPreview(designKey, { lang, device }),
    [api, designKey, lang, device],
  );
  if (picture.state === 'loading') return <p role="status">{t('renderingPreview')}</p>;
  // Past the loading state, missing data means there is nothing to draw, so the resource's error
  // takes the picture's place.
  if (!picture.data) return <InlineError error={picture.error} />;
  // The HTML is a document of its own, so it goes into a frame, where its styles and the page's
  // don't mix. `data-device` lets the stylesheet tell the two devices apart.
  return (
    <iframe
      className="mail-preview-frame mail-gallery-picture"
      data-device={device}
      sandbox=""
      referrerPolicy="no-referrer"
      srcDoc={picture.data.html}
      title={t('emailPreview')}
    />
  );
}
