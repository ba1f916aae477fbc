/*
 * Loads the organization's attendance policy and lets it be edited in a dialog. The outer
 * component owns the fetched resource and hands the loaded policy to the form, together with the
 * resource's reload. The form keeps the edited values and the policy's version in one versioned
 * form, and a submit goes through its save. The caller's onSaved runs only after a save that
 * reports success.
 */
import type { FormEvent } from 'react';
import type { AttendancePolicy } from '#contracts/people/attendance.ts';
import { POLICY_BOUNDS } from '#contracts/people/hr-limits.ts';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { describeAttendanceError, useAttendanceText } from '#people/hr/attendance-texts.ts';
import { hrApi } from '#people/hr/hr-api.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';
import './settings-dialog.css';

/**
 * Drives the number inputs, in display order. The literal types from "as const" let each field
 * index both POLICY_BOUNDS and the form values, so a new entry needs a bound and a value under the
 * same name. A null hint means no help text.
 */
const NUMBER_FIELDS = [
  { field: 'graceMinutes', label: 'grace', hint: 'graceHelp' },
  { field: 'lateAllowance', label: 'allowance', hint: 'allowanceHelp' },
  { field: 'earlyMinutes', label: 'early', hint: 'earlyHelp' },
  { field: 'correctionDays', label: 'correctionDays', hint: null },
] as const;

interface SettingsDialogProps {
  onClose(): void;
  onSaved(): void;
}

export function AttendanceSettingsDialog({ onClose, onSaved }: SettingsDialogProps) {
  const { a } = useAttendanceText();
  const { organizationId } = useWorkspace();
  const settings = useResource(() => hrApi(organizationId).attendanceSettings(), [organizationId]);
  return (
    <Dialog title={a('settings')} closeLabel={a('close')} onClose={onClose}>
      <ResourceView resource={settings} keep>
        {(policy) => (
          <AttendanceSettingsForm policy={policy} onReload={settings.reload} onSaved={onSaved} />
        )}
      </ResourceView>
    </Dialog>
  );
}

interface SettingsFormProps {
  policy: AttendancePolicy;
  onReload(): void;
  onSaved(): void;
}

function AttendanceSettingsForm({ policy, onReload, onSaved }: SettingsFormProps) {
  const { a } = useAttendanceText();
  const api = hrApi(useWorkspace().organizationId);
  const { version, enabled } = policy;
  // The version travels with the values so that a save states which policy it was based on.
  // Version 0 stands for a policy not saved yet: it is passed as undefined, and the switch starts
  // on. With version 3 and enabled false, the switch stays off.
  const form = useVersionedForm({
    values: {
      ...fieldsOf(policy, 'worldAuto', 'graceMinutes', 'lateAllowance'),
      ...fieldsOf(policy, 'earlyMinutes', 'correctionDays'),
      // Whoever opens it for the first time has come to turn it on.
      enabled: enabled || version === 0,
    },
    version: version || undefined,
    loaded: policy,
    save: (values, seen) => api.saveAttendanceSettings({ ...values, version: seen }),
    reload: onReload,
    describe: describeAttendanceError,
  });
  // Turning attendance off only disables the worldAuto switch. Its value and the numbers stay in
  // the form and are sent with the save.
  const { values, change } = form;

  async function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    if (await form.save()) onSaved();
  }

  return (
    <form className="app-form hr-settings" onSubmit={submit}>
      <div>
        <Toggle
          label={a('enabled')}
          checked={values.enabled}
          onChange={(enabled) => change({ enabled })}
        />
        <Toggle
          label={a('worldAuto')}
          checked={values.worldAuto}
          disabled={!values.enabled}
          onChange={(worldAuto) => change({ worldAuto })}
        />
        {values.enabled && (
          <p className="app-note">{a(values.worldAuto ? 'absence' : 'absenceByHand')}</p>
        )}
      </div>
      {NUMBER_FIELDS.map(({ field, label, hint }) => (
        <Field key={field} label={a(label)} hint={hint && a(hint)}>
          <NumberInput
            required
            {...POLICY_BOUNDS[field]}
            value={values[field]}
            onChange={(number) => change({ [field]: number })}
          />
        </Field>
      ))}
      <div className="hr-privacy">
        <b className="hr-name">{a('privacyTitle')}</b>
        <p>{a(values.worldAuto ? 'notice' : 'noticeByHand')}</p>
        <small className="app-note">{a('privacyLead')}</small>
      </div>
      <FormProblem form={form} />
      <PrimaryButton type="submit" disabled={form.busy}>
        {a('save')}
      </PrimaryButton>
    </form>
  );
}
