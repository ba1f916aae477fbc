/*
 * Asks for a name and creates a folder with it. The request runs through `useAction`, which
 * supplies the busy state and the error to the dialog; on success the new folder's id goes to the
 * caller.
 */
import { useState } from 'react';
import { filesApi } from '#business/files/files-api.ts';
import { useFilesText } from '#business/files/files-texts.ts';
import { MAX_FILE_NAME_LENGTH } from '#contracts/uploads.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';

interface NewFolderDialogProps {
  onClose(): void;
  /**
   * Called after success in place of `onClose`, so the caller has to take the dialog away itself.
   */
  onCreated(folderId: string): void;
}

export function NewFolderDialog({ onClose, onCreated }: NewFolderDialogProps) {
  const f = useFilesText();
  const api = filesApi(useWorkspace().organizationId);
  const { run, busy, error } = useAction();
  const [typed, setTyped] = useState('');
  // Trimmed for the request and the check, while the field keeps the text as typed, or a space
  // between two words would vanish on entry. Three spaces give an empty name, and the confirm
  // button stays disabled.
  const name = typed.trim();
  const create = () => api.createFolder({ name });

  return (
    <ConfirmDialog
      title={f('flNewFolder')}
      confirm={f('flCreate')}
      cancel={f('flCancel')}
      disabled={!name}
      busy={busy}
      error={error}
      onConfirm={() => run(create, { onDone: (folder) => onCreated(folder.id) })}
      onClose={onClose}
    >
      <Field label={f('flFolderName')}>
        <TextInput
          value={typed}
          onChange={setTyped}
          maxLength={MAX_FILE_NAME_LENGTH}
          data-autofocus
        />
      </Field>
    </ConfirmDialog>
  );
}
