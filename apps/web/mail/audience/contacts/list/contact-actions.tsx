/*
 * Shows the buttons that export, import and add contacts, as far as the rights of the member
 * allow. The export runs through useAction, which supplies the busy state and the error shown
 * beside the buttons. Import leads to another page, and adding is left to the parent through
 * onAdd.
 */
import { Download, Plus, Upload } from 'lucide-react';
import { useNavigate } from 'react-router';
import { useAction } from '#core/async/use-action.ts';
import { saveAnswer } from '#core/browser/files.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { useContactsApi } from '#mail/audience/contacts/contacts-api.ts';
import { useMailPath } from '#mail/mail-links.ts';

interface ContactActionsProps {
  /**
   * The filters of the list on the page, so that the file is asked for with the same ones.
   */
  filters: Record<string, string>;
  /**
   * Comes on top of the right to export: both must hold, or the button is not shown.
   */
  canExport: boolean;
  onAdd(): void;
}

export function ContactActions({ filters, canExport, onAdd }: ContactActionsProps) {
  const { t } = useContactText();
  const api = useContactsApi();
  const may = useMay();
  const navigate = useNavigate();
  const mailPath = useMailPath();
  const { run, busy, error } = useAction();
  // The answer is awaited first, so a request that fails ends here and no file is saved.
  const save = async () => saveAnswer(await api.exported(filters), 'contacts.csv');
  return (
    <>
      <InlineError error={error} />
      {may('marketing.export') && canExport && (
        <SecondaryButton icon={<Download />} disabled={busy} onClick={() => run(save)}>
          {t(busy ? 'exporting' : 'exportCsv')}
        </SecondaryButton>
      )}
      {may('marketing.create') && (
        <>
          <SecondaryButton icon={<Upload />} onClick={() => navigate(mailPath('contacts/import'))}>
            {t('importTitle')}
          </SecondaryButton>
          <PrimaryButton icon={<Plus />} onClick={onAdd}>
            {t('addContact')}
          </PrimaryButton>
        </>
      )}
    </>
  );
}
