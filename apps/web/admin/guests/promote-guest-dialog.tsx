/*
 * Turns a guest into a member or invites them to become one. The dialog first shows a form whose
 * fields all live in one `draft`; confirming passes through `askForOwner` before `submit` builds
 * the request and sends it. Once an answer is stored in `result`, the same dialog frame shows the
 * outcome instead of the form. Whether the guest's identity is verified decides the lead text and
 * whether an address is asked for.
 */
import { useState } from 'react';
import type { Permission } from '#contracts/accounts/session.ts';
import type { PromotionResult } from '#contracts/visitors/guest-admin-calls.ts';
import type { GuestVisit } from '#contracts/visitors/guests.ts';
import { useAction } from '#core/async/use-action.ts';
import { wholeList } from '#core/async/whole-list.ts';
import { CopyLinkBox } from '#core/kit/copying/copy-link-box.tsx';
import { TimeSelect } from '#core/kit/dates/date-fields.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { recordPages } from '#core/resources/company-records.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { ROLE_LABELS } from '#core/session/role-labels.ts';
import { useGuestText } from '#entry/visitors/guest-texts.ts';
import { useRoleQuestion } from '#people/use-role-question.ts';
import { grantableRoles } from '#rules/people/role-permissions.ts';
import { type PromotionDraft, promotionRequest } from './promotion-rules.ts';

interface PromoteGuestDialogProps {
  organizationId: string;
  visit: GuestVisit;
  permissions: readonly Permission[];
  onClose(): void;
  onDone(): void;
  reload(): void;
}

export function PromoteGuestDialog({
  organizationId,
  visit,
  permissions,
  onClose,
  onDone,
  reload,
}: PromoteGuestDialogProps) {
  const { g } = useGuestText();
  // The reader's own permissions determine which roles are on offer. The list can be empty, and
  // then a warning is shown and the confirm button is disabled.
  const roles = grantableRoles(permissions);
  // A visit without a user counts as not verified, so the address field is shown for it.
  const isVerified = visit.user?.verified ?? false;
  // `employee` is chosen beforehand if it may be granted, otherwise the first role on offer, and
  // an empty string if there is none. These are starting values: a later change of `visit` does
  // not reset a draft that is already open.
  const [draft, setDraft] = useState<PromotionDraft>({
    role: roles.includes('employee') ? 'employee' : (roles[0] ?? ''),
    email: visit.user?.email ?? '',
    departmentId: '',
    start: '',
    end: '',
    seat: '',
  });
  const [result, setResult] = useState<PromotionResult | null>(null);
  // `onDone` is the parent's callback and does not close this dialog. That matters because the
  // result, with its invitation link, is still to be shown.
  const { run, busy, error } = useAction({ afterSuccess: onDone, reload });
  const { askForOwner, dialog } = useRoleQuestion();
  // Lays the given fields over the draft of the current render, so a field that reports just its
  // own change leaves the others as they are.
  const change = (changes: Partial<PromotionDraft>) => setDraft({ ...draft, ...changes });

  function submit() {
    // The request is built at the moment of sending, from the draft and the verified state
    // together. The address stays in the draft even while its field is hidden.
    const request = promotionRequest(draft, { isVerified });
    void run(() => productApi.guests(organizationId).promote(visit.id, request), {
      onDone: setResult,
    });
  }

  // Form and result share title, guest name and close handling, so the dialog keeps its identity
  // when the one replaces the other.
  const frame = {
    title: g('promoteTitle'),
    lead: <bdi>{visit.displayName}</bdi>,
    closeLabel: g('close'),
    onClose,
  };
  // A result with mode `membership` reads as done, and any other mode as invited. The link box
  // depends on the link itself, not on the mode.
  if (result) {
    return (
      <Dialog {...frame} footer={<SecondaryButton onClick={onClose}>{g('close')}</SecondaryButton>}>
        <div className="app-form">
          <p role="status">{g(result.mode === 'membership' ? 'promoteDone' : 'promoteInvited')}</p>
          {result.link && <CopyLinkBox link={result.link} note={g('promotionInvited')} />}
        </div>
      </Dialog>
    );
  }
  // `submit` is handed to `askForOwner` together with the guest's name and the chosen role, and is
  // not called directly. The `dialog` from the same hook has to be rendered here, beside the form,
  // for its question to appear.
  return (
    <>
      <ConfirmDialog
        {...frame}
        size="md"
        confirm={g('promoteConfirm')}
        busy={busy}
        disabled={roles.length === 0}
        error={error}
        onConfirm={() => askForOwner(visit.displayName, draft.role, submit, g('promoteConfirm'))}
      >
        <p className="app-note">{g('promoteLead')}</p>
        <div role="status">
          <Callout>{g(isVerified ? 'promoteDirectLead' : 'promoteEmailLead')}</Callout>
        </div>
        {roles.length === 0 && (
          <div role="status">
            <Callout tone="warning">{g('noGrantableRoles')}</Callout>
          </div>
        )}
        <Field label={g('promoteRole')}>
          <Select
            value={draft.role}
            onChange={(role) => change({ role })}
            options={roles.map((value) => ({ value, label: g(ROLE_LABELS[value]) }))}
          />
        </Field>
        {!isVerified && (
          <Field label={g('promoteEmail')}>
            <TextInput
              type="email"
              dir="ltr"
              required
              value={draft.email}
              onChange={(email) => change({ email })}
            />
          </Field>
        )}
        <PlacementFields organizationId={organizationId} draft={draft} change={change} />
      </ConfirmDialog>
      {dialog}
    </>
  );
}

interface PlacementFieldsProps {
  organizationId: string;
  draft: PromotionDraft;
  change(changes: Partial<PromotionDraft>): void;
}

function PlacementFields({ organizationId, draft, change }: PlacementFieldsProps) {
  const { g } = useGuestText();
  // All pages of departments are gathered before the choice is offered, since a select has no way
  // to load more. Until they arrive the options are empty, and the rest of the form can be filled
  // in meanwhile.
  const departments = useResource(
    () => wholeList(recordPages(organizationId, 'departments')),
    [organizationId],
  );
  // Archived departments are left out, so nobody can be placed in one from here.
  const options = (departments.data?.items ?? [])
    .filter(({ status }) => status !== 'archived')
    .map(({ id, name }) => ({ value: id, label: name }));
  // Start and end differ just in the draft field and the label. The computed key `[field]` writes
  // the chosen time back to the field that it was read from.
  const time = (field: 'start' | 'end', label: string) => (
    <Field label={label}>
      <TimeSelect
        size="md"
        step={5}
        label={label}
        value={draft[field]}
        onChange={(value) => change({ [field]: value })}
      />
    </Field>
  );
  return (
    <>
      <Field label={g('promoteDepartment')}>
        <Select
          placeholder={g('promoteDepartmentNone')}
          value={draft.departmentId}
          onChange={(departmentId) => change({ departmentId })}
          options={options}
        />
      </Field>
      <fieldset className="ga-schedule">
        <legend>{g('promoteSchedule')}</legend>
        {time('start', g('promoteScheduleStart'))}
        {time('end', g('promoteScheduleEnd'))}
      </fieldset>
      <Field label={g('promoteSeat')}>
        <TextInput maxLength={120} value={draft.seat} onChange={(seat) => change({ seat })} />
      </Field>
    </>
  );
}
