/*
 * Creates or edits a booking type in one dialog. The record is turned into a draft, the sections
 * change that draft through a shared form object, and confirming checks it before it is sent as a
 * payload. The versioned form holds the draft, its version and the sending; the problems found by
 * the check are held here.
 */
import { useState } from 'react';
import { bookingsErrorMessage, useBookingsText } from '#business/bookings/booking-texts.ts';
import { useBookingsApi } from '#business/bookings/bookings-api.ts';
import type { BookingsOverview, BookingTypeRecord } from '#contracts/bookings/booking-forms.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { findAdded } from '#core/kit/forms/new-record.ts';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { LimitsSection, PublishSection, VisitorRulesSection } from './terms-sections.tsx';
import { startTypeDraft, type TypeProblems, toTypePayload, typeProblems } from './type-rules.ts';
import { BasicsSection, HostsSection, PlaceSection } from './type-sections.tsx';

interface BookingTypeEditorProps {
  /** None for a new one. */
  type?: BookingTypeRecord | undefined;
  overview: BookingsOverview;
  onClose(): void;
  /** Loads the overview again, also to get past a colleague's change. */
  onSaved(): void;
}

export function BookingTypeEditor({ type, overview, onClose, onSaved }: BookingTypeEditorProps) {
  const { b } = useBookingsText();
  const api = useBookingsApi();
  const { members } = overview;
  // Hosts of this type who are no longer members. They are appended to the members for
  // HostsSection, since the draft may still name them: members u1 and u2 with hosts u2 and u3 give
  // u1, u2, u3. Undefined for a new type.
  const formerHosts = type?.hosts.filter(
    (host) => !members.some(({ userId }) => userId === host.userId),
  );
  // Set only on confirming, so a problem stays listed until the next attempt, even if its field is
  // corrected.
  const [problems, setProblems] = useState<TypeProblems>({});
  const editing = useVersionedForm({
    values: startTypeDraft(type, members[0]?.userId),
    version: type?.version ?? 0,
    keptAs: `booking-type/${type?.id ?? 'new'}`,
    // With an id the record is updated, without one it is created. The parameter lets the form
    // name a record that `type` does not know yet. The version is spread last, so it wins over the
    // one in `type`.
    save: (draft, version, id = type?.id) =>
      id
        ? api.updateType(id, toTypePayload(draft, { ...type, version }))
        : api.createType(toTypePayload(draft)),
    findMade: findAdded(overview.types, async () => (await api.overview()).types),
    reload: onSaved,
    describe: bookingsErrorMessage,
  });
  const draft = editing.values;
  const form = { draft, problems, change: editing.change };

  // Problems stop the save before anything is sent. The dialog closes only when sending has
  // succeeded; otherwise it stays open with the draft.
  async function save() {
    // Kept in a variable because the `problems` state changes only with the next render.
    const found = typeProblems(draft);
    setProblems(found);
    if (Object.keys(found).length === 0 && (await editing.save())) onClose();
  }

  // Leaving the dialog discards the draft before closing. In the preview a blank duration shows as
  // '—' and a blank notice as '0'. Problems of the fields take precedence over a failure from
  // sending, so just one of the two is shown.
  return (
    <ConfirmDialog
      size="lg"
      noValidate
      title={b(type ? 'editType' : 'newType')}
      confirm={type ? b('save') : b('createType')}
      busy={editing.busy}
      isBegun={editing.isDirty}
      onConfirm={save}
      onClose={() => {
        editing.discard();
        onClose();
      }}
    >
      <Callout>
        {b('typePreview', {
          duration: draft.durationMinutes || '—',
          step: draft.slotStepMinutes,
          notice: draft.minNoticeMinutes || '0',
          days: draft.maxAdvanceDays || '—',
        })}
      </Callout>
      <BasicsSection form={form} />
      <HostsSection form={form} hosts={[...members, ...(formerHosts ?? [])]} />
      <PlaceSection form={form} />
      <LimitsSection form={form} />
      <VisitorRulesSection form={form} />
      <PublishSection form={form} />
      <div className="bk-outcome">
        {Object.keys(problems).length > 0 ? (
          <InlineError error={{ message: b('errForm') }} />
        ) : (
          <FormProblem form={editing} />
        )}
      </div>
    </ConfirmDialog>
  );
}
