import { useState } from 'react';
import { useConsoleText } from '#admin/console/console-texts.ts';
import type { CompanyRole } from '#contracts/company/admin.ts';
import { ConfirmDialog, type ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { type RoleDraft, useRoleLabel } from './use-roles.ts';

interface RoleDialogProps extends Omit<ConfirmDialogProps, 'onConfirm'> {
  initial: RoleDraft;
  /** What a new role can start from. Without them the dialog only renames. */
  presets?: readonly CompanyRole[];
  onSave(draft: RoleDraft): void;
}

export function RoleDialog({ initial, presets, onSave, ...dialog }: RoleDialogProps) {
  const { ta } = useConsoleText();
  const labelOf = useRoleLabel();
  const [name, setName] = useState(initial.name);
  const [description, setDescription] = useState(initial.description);
  const [presetKey, setPresetKey] = useState(initial.presetKey);
  return (
    <ConfirmDialog
      {...dialog}
      onConfirm={() => onSave({ name: name.trim(), description: description.trim(), presetKey })}
    >
      <Field label={ta('roleName')}>
        <TextInput
          required
          minLength={2}
          maxLength={80}
          data-autofocus
          value={name}
          onChange={setName}
        />
      </Field>
      <Field label={ta('roleDescription')}>
        <TextArea maxLength={500} value={description} onChange={setDescription} />
      </Field>
      {presets && (
        <Field label={ta('startFrom')}>
          <Select
            placeholder={ta('blank')}
            options={presets.map((role) => ({ value: role.key, label: labelOf(role) }))}
            value={presetKey}
            onChange={setPresetKey}
          />
        </Field>
      )}
    </ConfirmDialog>
  );
}
