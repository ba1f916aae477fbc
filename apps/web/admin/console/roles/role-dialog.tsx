/*
 * Asks for the name and description of a role and, when presets are given, for the role to start
 * from. The fields live in local state, and onSave receives the whole draft, trimmed, on
 * confirming. Title, busy state, error and closing pass straight through to ConfirmDialog.
 */
import { useState } from 'react';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { CompanyRole } from '#contracts/company/admin.ts';
import { ConfirmDialog, type ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { type RoleDraft, useRoleLabel } from './use-roles.ts';

/**
 * onConfirm is taken out because the dialog sets it itself; callers get the draft through onSave
 * instead.
 */
interface RoleDialogProps extends Omit<ConfirmDialogProps, 'onConfirm'> {
  initial: RoleDraft;
  /** What a new role can start from. Without them the dialog only renames. */
  presets?: readonly CompanyRole[];
  onSave(draft: RoleDraft): void;
}

export function RoleDialog({ initial, presets, onSave, ...dialog }: RoleDialogProps) {
  const { s } = useSettingsText();
  const labelOf = useRoleLabel();
  // The initial values are read on mount only, so showing another role takes a new mount, for
  // instance through a key.
  const [name, setName] = useState(initial.name);
  const [description, setDescription] = useState(initial.description);
  // Kept and handed back even when the choice is hidden, so onSave then gets the initial presetKey
  // unchanged.
  const [presetKey, setPresetKey] = useState(initial.presetKey);
  return (
    <ConfirmDialog
      {...dialog}
      onConfirm={() => onSave({ name: name.trim(), description: description.trim(), presetKey })}
    >
      <Field label={s('roleName')}>
        <TextInput
          required
          minLength={2}
          maxLength={80}
          data-autofocus
          value={name}
          onChange={setName}
        />
      </Field>
      <Field label={s('roleDescription')}>
        <TextArea maxLength={500} value={description} onChange={setDescription} />
      </Field>
      {presets && (
        <Field label={s('startFrom')}>
          <Select
            placeholder={s('blank')}
            options={presets.map((role) => ({ value: role.key, label: labelOf(role) }))}
            value={presetKey}
            onChange={setPresetKey}
          />
        </Field>
      )}
    </ConfirmDialog>
  );
}
