/*
 * Edits the job profile of one person. The form hook turns the loaded profile into input values
 * and, on saving, turns them back into what the service takes; the fields in between only read
 * values and pass partial changes. Departments are loaded when the dialog opens, while the
 * possible managers come from the directory that the caller already has.
 */
import { EMPLOYMENT_TYPES, type HrDirectory, type JobProfile } from '#contracts/people/hr.ts';
import { MAX_HR_NAME_LENGTH } from '#contracts/people/hr-limits.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { hrApi } from '#people/hr/hr-api.ts';
import { describeHrError, useHrText } from '#people/hr/hr-texts.ts';
import '#people/hr/hr.css';

/**
 * Earliest day that the picker offers for the start of employment. It is only handed to the
 * picker; saving does not compare against it.
 */
const EARLIEST_START = '1970-01-01';

interface JobProfileDialogProps {
  person: JobProfile;
  directory: HrDirectory;
  /** Loads the directory again: after a save, and when asked after a conflict. */
  onReload(): void;
  onClose(): void;
}

export function JobProfileDialog({ person, directory, onReload, onClose }: JobProfileDialogProps) {
  const { h } = useHrText();
  const form = useProfileForm(person, onReload);
  // Each field passes change only its own key, so the other values must survive a partial change.
  const { values, change } = form;
  const { organizationId } = useWorkspace();
  // Until these arrive the options are undefined. The department select therefore also gets the
  // person's own department, by id and name, so that the current value can be named without the
  // list.
  const departments = useResource(() => hrApi(organizationId).departments(), [organizationId]);
  // Leaves out the person being edited, so nobody can be chosen as their own manager. The rest are
  // reduced to the id and name that the select takes.
  const managers = directory.people
    .filter(({ user_id }) => user_id !== person.user_id)
    .map(({ user_id, name }) => ({ id: user_id, name }));

  return (
    <RecordDialog
      size="md"
      title={h('editProfile')}
      lead={<bdi>{person.name}</bdi>}
      confirm={h('save')}
      form={form}
      onClose={onClose}
    >
      <Field label={h('jobTitle')}>
        <TextInput
          value={values.jobTitle}
          onChange={(jobTitle) => change({ jobTitle })}
          maxLength={MAX_HR_NAME_LENGTH}
          data-autofocus
        />
      </Field>
      <div className="hr-pair">
        <RecordSelect
          label={h('department')}
          placeholder={h('noDepartment')}
          options={departments.data?.items}
          own={{ id: person.department_id, name: person.department_name }}
          value={values.departmentId}
          onChange={(departmentId) => change({ departmentId })}
        />
        <RecordSelect
          label={h('manager')}
          placeholder={h('noManager')}
          options={managers}
          value={values.managerUserId}
          onChange={(managerUserId) => change({ managerUserId })}
        />
        <Field label={h('employmentType')}>
          <Select
            label={h('employmentType')}
            options={EMPLOYMENT_TYPES.map((value) => ({ value, label: h(`type_${value}`) }))}
            value={values.employmentType}
            onChange={(employmentType) => change({ employmentType })}
          />
        </Field>
        <Field label={h('startedOn')}>
          <DateSelect
            label={h('startedOn')}
            min={EARLIEST_START}
            value={values.startedOn}
            onChange={(startedOn) => change({ startedOn })}
          />
        </Field>
      </div>
      <Field label={h('location')}>
        <TextInput
          value={values.workLocation}
          onChange={(workLocation) => change({ workLocation })}
          maxLength={MAX_HR_NAME_LENGTH}
        />
      </Field>
    </RecordDialog>
  );
}

/**
 * Missing texts become empty strings because the inputs need one, while the two ids may stay null.
 * A missing employment type starts as full_time, and is saved as such unless another is chosen.
 * The start keeps only its day: 2024-05-01T00:00:00Z becomes 2024-05-01.
 */
function useProfileForm(person: JobProfile, reload: () => void) {
  const api = hrApi(useWorkspace().organizationId);
  // A version of 0 is passed as undefined, just like a missing one. The key under which the input
  // is kept holds the member's id, so what was typed for one person does not turn up in another's
  // dialog.
  return useVersionedForm({
    values: {
      jobTitle: person.job_title ?? '',
      departmentId: person.department_id,
      managerUserId: person.manager_user_id,
      workLocation: person.work_location ?? '',
      employmentType: person.employment_type ?? 'full_time',
      startedOn: person.started_on?.slice(0, 10) ?? '',
    },
    version: person.version || undefined,
    keptAs: `job-profile/${person.member_id}`,
    loaded: person,
    // Uses the version handed in by the form, not the one in person. An unselected department or
    // manager is sent as null, a cleared text as an empty string, and an empty start as undefined,
    // which JSON leaves out.
    save: (values, version) =>
      api.updateProfile(person.member_id, {
        version,
        jobTitle: values.jobTitle.trim(),
        departmentId: values.departmentId || null,
        managerUserId: values.managerUserId || null,
        workLocation: values.workLocation.trim(),
        employmentType: values.employmentType,
        startedOn: values.startedOn || undefined,
      }),
    reload,
    describe: describeHrError,
  });
}
