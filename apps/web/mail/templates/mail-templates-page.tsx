/*
 * Frames the templates page: the address decides between the gallery and the company's own
 * templates, and a dialog for a new template lies over either. The dialog opens by the button or
 * by the address.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import { useSearchParams } from 'react-router';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { MailTemplateGallery } from './gallery/template-gallery.tsx';
import { MyMailTemplates } from './mine/my-templates.tsx';
import { NewMailTemplateDialog } from './new-template-dialog.tsx';
import { useTemplateText } from './template-texts.ts';
import './templates.css';

export function MailTemplatesPage() {
  const { t } = useTemplateText();
  // Guards the dialog as well as the button, so an address that asks for a new template opens
  // nothing for a reader without the right.
  const mayCreate = useMay()('marketing.create');
  const [address, setAddress] = useSearchParams();
  const [isCreating, setCreating] = useState(false);
  // The home page's suggestions lead straight to a new template.
  const isAsked = address.get('create') === 'blank';

  function close() {
    setCreating(false);
    // Opened by the button, the dialog leaves the address as it is.
    if (!isAsked) return;
    // The parameter alone keeps the dialog open, so closing has to remove it. Other parameters,
    // such as the tab, stay. Replacing the history entry keeps the Back button from opening the
    // dialog again.
    setAddress(
      (before) => {
        before.delete('create');
        before.delete('ai');
        return before;
      },
      { replace: true },
    );
  }

  return (
    <MailPage
      title={t('navTemplates')}
      actions={
        mayCreate && (
          <PrimaryButton icon={<Plus />} onClick={() => setCreating(true)}>
            {t('newTemplate')}
          </PrimaryButton>
        )
      }
    >
      {address.get('tab') === 'gallery' ? <MailTemplateGallery /> : <MyMailTemplates />}
      {mayCreate && (isCreating || isAsked) && <NewMailTemplateDialog onClose={close} />}
    </MailPage>
  );
}
