/*
 * Draws the general part of the event form: name, type, world, times, admission and the questions
 * asked at registration. None of the components here keeps form state. They read `values` and pass
 * `change` an object with just the fields that differ, so one control can alter several fields in
 * a single step. `BasicsCard` is the entry point and hands the same pair down to `AdmissionFields`
 * and `RegistrationFields`. The rules about times come from `event-form-rules.ts`; this code turns
 * their result into text.
 */
import type { WorldRow } from '#contracts/office/worlds.ts';
import { OFFICE_EVENT_TYPES } from '#contracts/visitors/vocabulary.ts';
import { DateTimeSelect } from '#core/kit/dates/date-fields.tsx';
import { CheckGroup } from '#core/kit/forms/field-groups.tsx';
import { MemberSelect } from '#core/kit/forms/member-pickers.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { VISITOR_FIELD_LABELS } from '#entry/visitors/guest-texts.ts';
import { type Editing, TimeZoneInput } from '#entry/visitors/kit/form-parts.tsx';
import {
  EVENT_TYPE_LABELS,
  useVisitorsText,
  visitorsLabel,
} from '#entry/visitors/visitors-texts.ts';
import {
  EVENT_REGISTRATION_FIELDS,
  type OfficeEventForm,
  timesProblem,
  withStart,
} from './event-form-rules.ts';

/**
 * Spread into the form when another world is picked, because floors, rooms, zones, seats and the
 * screen are chosen from the places of one world. Ids left over from the former world would
 * otherwise be sent with the new one. The same arrays are handed out at each pick, so replace them
 * rather than altering them in place.
 */
const NO_PLACES = { floorIds: [], roomIds: [], zoneIds: [], seatIds: [], screenEntityId: '' };

export function BasicsCard({
  values,
  change,
  worlds,
}: Editing<OfficeEventForm> & { worlds: WorldRow[] | undefined }) {
  // A cleared world becomes '', which `canSaveEvent` treats as missing. Moving the start goes
  // through `withStart`, which may return a new end as well, while a change of the end leaves the
  // start alone.
  const { v } = useVisitorsText();
  // Worked out again at each render against the current clock, so the warning follows the times
  // and the zone as they are edited. It is null while a time is incomplete or the zone is not
  // valid, and a half-filled form therefore shows no alert.
  const problem = timesProblem(values, Date.now());
  const types = OFFICE_EVENT_TYPES.map((value) => ({
    value,
    label: visitorsLabel(v, EVENT_TYPE_LABELS, value),
  }));
  return (
    <Card>
      <div className="vs-stack">
        <div className="vs-field-row">
          <Field label={v('name')}>
            <TextInput
              required
              minLength={2}
              maxLength={160}
              value={values.name}
              onChange={(name) => change({ name })}
            />
          </Field>
          <Field label={v('eventType')}>
            <Select
              options={types}
              value={values.eventType}
              onChange={(eventType) => change({ eventType })}
            />
          </Field>
          <RecordSelect
            required
            label={v('world')}
            options={worlds}
            value={values.worldId}
            onChange={(id) => change({ ...NO_PLACES, worldId: id ?? '' })}
          />
        </div>
        <Field label={v('description')}>
          <TextArea
            maxLength={4000}
            value={values.description}
            onChange={(description) => change({ description })}
          />
        </Field>
        <div className="vs-field-row vs-event-times">
          <Field label={v('starts')}>
            <DateTimeSelect
              label={v('starts')}
              value={values.start}
              onChange={(start) => change(withStart(values, start))}
            />
          </Field>
          <Field label={v('ends')}>
            <DateTimeSelect
              label={v('ends')}
              value={values.end}
              onChange={(end) => change({ end })}
            />
          </Field>
          <TimeZoneInput
            label={v('timezone')}
            value={values.timezone}
            onChange={(timezone) => change({ timezone })}
          />
        </div>
        {problem && (
          <p className="vs-field-problem" role="alert">
            {v(problem)}
          </p>
        )}
        <AdmissionFields values={values} change={change} />
        <RegistrationFields values={values} change={change} />
      </div>
    </Card>
  );
}

/**
 * The visibility chosen here also decides whether walk-in can be ticked in `StageCard`. Switching
 * to 'invitation' does not clear `walkIn` in the form, so switching back to 'public' brings the
 * earlier tick back. With no host the form holds '', which `eventFormToBody` sends as null.
 */
function AdmissionFields({ values, change }: Editing<OfficeEventForm>) {
  const { v } = useVisitorsText();
  return (
    <div className="vs-field-row">
      <Field label={v('visibility')}>
        <Select
          value={values.visibility}
          onChange={(visibility) => change({ visibility })}
          options={[
            { value: 'invitation', label: v('visInvitation') },
            { value: 'public', label: v('visPublic') },
          ]}
        />
      </Field>
      <Field label={v('approvalMode')}>
        <Select
          value={values.approvalMode}
          onChange={(approvalMode) => change({ approvalMode })}
          options={[
            { value: 'automatic', label: v('approvalAutomatic') },
            { value: 'host', label: v('approvalHost') },
          ]}
        />
      </Field>
      <MemberSelect
        label={v('eventHost')}
        placeholder={v('hostNone')}
        value={values.hostUserId}
        onChange={(hostUserId) => change({ hostUserId })}
      />
    </div>
  );
}

/**
 * Offers just the fields in `EVENT_REGISTRATION_FIELDS`. `eventToForm` filters a loaded event by
 * the same list, so `asked` starts without entries that have no box here and could not be
 * unticked.
 */
function RegistrationFields({
  values: { registrationFields: asked },
  change,
}: Editing<OfficeEventForm>) {
  const { v } = useVisitorsText();
  return (
    <CheckGroup
      inRow
      label={v('registrationFields')}
      options={EVENT_REGISTRATION_FIELDS.map((value) => ({
        value,
        label: v(VISITOR_FIELD_LABELS[value]),
      }))}
      value={asked}
      onChange={(registrationFields) => change({ registrationFields })}
    />
  );
}
