/*
 * Holds the two dialogs that write roles: one creates a role, optionally from a preset, and one
 * changes the name and description of an existing role. They share the two text fields and the
 * trimming, but not their state. Creating uses a plain draft with useAction, while editing goes
 * through a versioned form that sends along the version it started from. Both take a reload from
 * the caller to bring the list up to date.
 */
import { useState } from 'react';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { CompanyRole } from '#contracts/company/admin.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { describeRoleError, type RoleDraft, useRoleCreation, useRoleLabel } from './use-roles.ts';

interface NewRoleDialogProps {
  initial: RoleDraft;
  /** What it can start from. */
  presets: readonly CompanyRole[];
  reload(): void;
  onCreated(role: CompanyRole): void;
  onClose(): void;
}

export function NewRoleDialog(props: NewRoleDialogProps) {
  const { initial, presets, reload, onCreated, onClose } = props;
  const { s } = useSettingsText();
  const labelOf = useRoleLabel();
  const { run, busy, error } = useAction({ describe: describeRoleError });
  const create = useRoleCreation();
  const [draft, setDraft] = useState(initial);
  // Merges into the latest draft and not the one of this render, so changes that follow each other
  // quickly do not undo one another.
  const change = (changes: Partial<RoleDraft>) => setDraft((now) => ({ ...now, ...changes }));
  // The trimmed names are spread last and replace those of the draft, while presetKey stays: "
  // Host " is sent as "Host". The list is reloaded after a failure as well, since the error may
  // come from a list that is out of date.
  const make = () => create({ ...draft, ...trimmed(draft) }).finally(reload);
  return (
    <ConfirmDialog
      title={s('newRole')}
      confirm={s('create')}
      onConfirm={() => run(make, { onDone: onCreated })}
      {...{ busy, error, onClose }}
    >
      <NameFields values={draft} change={change} />
      <Field label={s('startFrom')}>
        <Select
          placeholder={s('blank')}
          options={presets.map((role) => ({ value: role.key, label: labelOf(role) }))}
          value={draft.presetKey}
          onChange={(presetKey) => change({ presetKey })}
        />
      </Field>
    </ConfirmDialog>
  );
}

interface EditRoleDialogProps {
  role: CompanyRole;
  reload(): void;
  onClose(): void;
}

export function EditRoleDialog({ role, reload, onClose }: EditRoleDialogProps) {
  const { s } = useSettingsText();
  const api = productApi.admin(useWorkspace().organizationId);
  // The service may leave the description out, but a text field needs a string, hence the empty
  // one. The kept entry carries the role's id, so that what is typed for one role does not turn up
  // in another.
  const form = useVersionedForm({
    values: { name: role.name, description: role.description ?? '' },
    version: role.version,
    keptAs: `role/${role.id}`,
    loaded: role,
    // The version goes along as the state this member has seen, so the service can tell when the
    // role was changed in the meantime.
    save: (values, version) => api.updateRole(role.id, trimmed(values), { seen: { version } }),
    reload,
    describe: describeRoleError,
  });
  return (
    <RecordDialog title={s('edit')} lead={<bdi>{role.name}</bdi>} form={form} onClose={onClose}>
      <NameFields {...form} />
    </RecordDialog>
  );
}

type RoleNames = Pick<RoleDraft, 'name' | 'description'>;

/**
 * Returns only the two names, so it can be sent as an update as it is, or be laid over a full
 * draft without touching the preset.
 */
function trimmed({ name, description }: RoleNames): RoleNames {
  return { name: name.trim(), description: description.trim() };
}

interface NameFieldsProps {
  values: RoleNames;
  change(changes: Partial<RoleNames>): void;
}

/**
 * Works for both dialogs because it asks for no more than values and change. The new-role draft
 * also carries a presetKey, which is neither read nor changed here.
 */
function NameFields({ values, change }: NameFieldsProps) {
  const { s } = useSettingsText();
  return (
    <>
      <Field label={s('roleName')}>
        <TextInput
          required
          minLength={2}
          maxLength={80}
          data-autofocus
          value={values.name}
          onChange={(name) => change({ name })}
        />
      </Field>
      <Field label={s('roleDescription')}>
        <TextArea
          maxLength={500}
          value={values.description}
          onChange={(description) => change({ description })}
        />
      </Field>
    </>
  );
}
