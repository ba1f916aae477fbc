/*
 * Asks for a name and saves the given section under it through the service. The saved section goes
 * to onSaved. Nothing here closes the dialog after a save, so that is up to the caller.
 */
import { useState } from 'react';
import type { EmailSection } from '#contracts/mail/design/email-document.ts';
import type { SavedSection } from '#contracts/mail/design/saved-section-calls.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useDialogText } from './dialog-texts.ts';
import { useDialogsApi } from './dialogs-api.ts';

interface SaveSectionDialogProps {
  section: EmailSection;
  onSaved(saved: SavedSection): void;
  onClose(): void;
}

export function SaveSectionDialog({ section, onSaved, onClose }: SaveSectionDialogProps) {
  const { t } = useDialogText();
  const api = useDialogsApi();
  const { run, busy, error } = useAction();
  const [typed, setTyped] = useState('');
  // A name of blanks alone becomes empty and keeps the confirm button disabled.
  const name = typed.trim();
  // The trimmed name is sent, not the raw text, and the section goes along as the caller passed
  // it.
  const save = () => run(() => api.saveSection({ name, section }), { onDone: onSaved });
  return (
    <ConfirmDialog
      title={t('stSaveSection')}
      lead={t('stSaveSectionLead')}
      confirm={t(busy ? 'saving' : 'save')}
      disabled={!name}
      onConfirm={() => void save()}
      {...{ busy, error, onClose }}
    >
      <Field label={t('stSectionName')}>
        <TextInput value={typed} onChange={setTyped} maxLength={120} dir="auto" data-autofocus />
      </Field>
    </ConfirmDialog>
  );
}
