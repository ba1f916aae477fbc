/*
 * Shows a larger picture of a template in a dialog, from which it can be chosen or left. The
 * parent owns the open state and the saving.
 */
import type { InstantTemplate } from '#contracts/accounts/instant.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { TemplatePreview } from '#entry/offices/template-picture.tsx';
import { localName } from '#rules/texts/local-name.ts';

export interface PreviewDialogProps {
  template: InstantTemplate;
  busy: boolean;
  onChoose(): void;
  onClose(): void;
}

/**
 * While a choice is being saved only the choose button is disabled; leaving stays possible. A
 * template without a preview gets a line of text in place of the picture.
 */
export function PreviewDialog({ template, busy, onChoose, onClose }: PreviewDialogProps) {
  const { t, language } = useFirstStepsText();
  const name = localName(language, template);
  const footer = (
    <>
      <SecondaryButton onClick={onClose}>{t('back')}</SecondaryButton>
      <PrimaryButton disabled={busy} onClick={onChoose}>
        {t('previewIn3d')}
      </PrimaryButton>
    </>
  );
  return (
    <Dialog title={name} size="lg" closeLabel={t('cancel')} onClose={onClose} footer={footer}>
      {template.preview ? <TemplatePreview template={template} name={name} /> : t('previewImage')}
    </Dialog>
  );
}
