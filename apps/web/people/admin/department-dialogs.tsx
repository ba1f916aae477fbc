/*
 * Two dialogs write departments: one creates a department from a name alone, the other edits the
 * name, head, parent and description of an existing one. Both take the organization from the
 * workspace, share one name field and call the `reload` of the page that owns the list. Creating
 * runs as a plain action, while editing goes through a versioned form that sends a version along
 * with the values.
 */
import { type ComponentProps, useState } from 'react';
import type { Department } from '#contracts/people/hr.ts';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import { MAX_HR_NAME_LENGTH, MAX_HR_NOTE_LENGTH } from '#contracts/people/hr-limits.ts';
import { useAdminText } from '#core/administration/admin-texts.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { MemberSelect } from '#core/kit/forms/member-pickers.tsx';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field } from '#core/kit/page/fields.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { hrApi } from '#people/hr/hr-api.ts';
import { describeHrError, useHrText } from '#people/hr/hr-texts.ts';

interface DialogProps {
  reload(): void;
  onClose(): void;
}

export function NewDepartmentDialog({ reload, onClose }: DialogProps) {
  const { ta } = useAdminText();
  const call = productApi.calls<HrCalls>(useWorkspace().organizationId);
  const { run, busy, error } = useAction({ describe: describeHrError });
  const [typed, setTyped] = useState('');
  // Both the button and the request use the trimmed text, so a name made of spaces counts as empty
  // and leaves the dialog disabled.
  const name = typed.trim();
  const create = call('POST company/resources/departments');
  // Here, because it may be made without an answer, or after the dialog was closed.
  const add = () => run(() => create({ name }).finally(reload), { onDone: onClose });
  return (
    <ConfirmDialog
      title={ta('newDepartment')}
      confirm={ta('add')}
      busy={busy}
      disabled={!name}
      error={error}
      onConfirm={add}
      onClose={onClose}
    >
      <NameField value={typed} onChange={setTyped} />
    </ConfirmDialog>
  );
}

interface EditDialogProps extends DialogProps {
  department: Department;
  /**
   * Candidates for the parent. The department itself is filtered out below, so it cannot be chosen
   * as its own parent.
   */
  all: readonly Department[];
}

export function DepartmentEditDialog({ department, all, reload, onClose }: EditDialogProps) {
  const { h } = useHrText();
  const hr = hrApi(useWorkspace().organizationId);
  // The text fields work on strings, so a missing description or head starts as ''. `keptAs`
  // contains the id, which gives each department a key of its own.
  const form = useVersionedForm({
    values: {
      name: department.name,
      description: department.description ?? '',
      head: department.head_user_id ?? '',
      parent: department.parent_id,
    },
    version: department.version,
    keptAs: `department/${department.id}`,
    // An empty head or parent goes out as null, but an emptied description goes out as ''.
    // Trimming waits until here, so that spaces are not taken away while someone is still typing.
    save: ({ name, description, head, parent }, version) =>
      hr.updateDepartment(department.id, {
        version,
        name: name.trim(),
        description: description.trim(),
        headUserId: head || null,
        parentId: parent || null,
      }),
    reload,
    describe: describeHrError,
  });
  const { values, change } = form;

  return (
    <RecordDialog
      title={h('edit')}
      lead={<bdi>{department.name}</bdi>}
      confirm={h('save')}
      form={form}
      onClose={onClose}
    >
      <NameField value={values.name} onChange={(name) => change({ name })} />
      <MemberSelect
        label={h('head')}
        placeholder="—"
        value={values.head}
        onChange={(head) => change({ head })}
      />
      <RecordSelect
        label={h('parentDepartment')}
        placeholder="—"
        options={all.filter(({ id }) => id !== department.id)}
        value={values.parent}
        onChange={(parent) => change({ parent })}
      />
      <Field label={h('description')}>
        <TextArea
          rows={2}
          maxLength={MAX_HR_NOTE_LENGTH}
          value={values.description}
          onChange={(description) => change({ description })}
        />
      </Field>
    </RecordDialog>
  );
}

/**
 * Both dialogs use this, so label and length limit stay the same for a new and an edited name. The
 * spread comes first, so the attributes after it win.
 */
function NameField(field: Pick<ComponentProps<typeof TextInput>, 'value' | 'onChange'>) {
  const { ta } = useAdminText();
  return (
    <Field label={ta('departmentName')}>
      <TextInput {...field} required maxLength={MAX_HR_NAME_LENGTH} data-autofocus />
    </Field>
  );
}
