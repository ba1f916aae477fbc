/*
 * Draws the two forms for a new booking: one for a visitor who takes a slot of a booking type, one
 * for an appointment with free times. The draft lives with the caller. Each input sends up only
 * the fields it changes, and the caller is expected to merge them and pass the new draft back
 * down. The guest name, email and language inputs are shared by both forms.
 */
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import {
  ChoiceField,
  DayField,
  hostOptions,
  LANGUAGE_KEYS,
  TimeField,
  typeOptions,
} from '#business/bookings/parts/booking-fields.tsx';
import { SlotPicker } from '#business/bookings/parts/slot-picker.tsx';
import type { BookingTypeRecord } from '#contracts/bookings/booking-forms.ts';
import { BOOKING_GUEST_LENGTHS, MAX_LOCATION_LENGTH } from '#contracts/bookings/booking-limits.ts';
import type { Language } from '#contracts/language.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { browserTimeZone } from '#rules/bookings/booking-rules.ts';
import { type AppointmentDraft, appointmentError, type VisitorDraft } from './draft-rules.ts';

/**
 * The contract of a controlled form: the draft is read only here, and changes carry just the
 * fields that differ. A field missing from the changes must therefore keep its value.
 */
interface Editing<Draft> {
  draft: Draft;
  onChange(changes: Partial<Draft>): void;
}

interface VisitorFieldsProps extends Editing<VisitorDraft> {
  types: readonly BookingTypeRecord[];
  /**
   * Not enough alone: the host choice appears only if the type also has more than one host.
   * Otherwise the draft's host stays empty, which visitorBody sends as no preference.
   */
  mayChooseHost: boolean;
  /**
   * Handed straight to the slot picker, so the caller can ask for the slots again without touching
   * the draft.
   */
  reloadKey: number;
}

/**
 * A slot holds only for the type, host and day it was picked under, so changing one of these
 * clears it. A new type also clears the host, who may not belong to it, but leaves the day. Moving
 * from one type to another with a host and a 10:00 slot chosen ends with both empty, and
 * visitorBody then returns null until a slot is picked again.
 */
export function VisitorFields({
  draft,
  onChange,
  types,
  mayChooseHost,
  reloadKey,
}: VisitorFieldsProps) {
  const { b } = useBookingsText();
  // The draft stores only the id, so the record is looked up on each render and the hosts shown
  // come from the current list.
  const type = types.find(({ id }) => id === draft.typeId);
  // An id that matches nothing, the empty one included, replaces the whole form with a note, since
  // there would be no hosts or slots to offer.
  if (!type) return <p className="app-note">{b('noBookableTypes')}</p>;
  return (
    <>
      <div className="bk-fields">
        <Field label={b('bookingType')}>
          <Select
            label={b('bookingType')}
            options={typeOptions(types)}
            value={type.id}
            onChange={(typeId) => onChange({ typeId, hostUserId: '', slot: '' })}
          />
        </Field>
        {mayChooseHost && type.hosts.length > 1 && (
          <Field label={b('host')}>
            <Select
              label={b('host')}
              placeholder={b('anyHost')}
              options={hostOptions(type.hosts)}
              value={draft.hostUserId}
              onChange={(hostUserId) => onChange({ hostUserId, slot: '' })}
            />
          </Field>
        )}
      </div>
      <SlotPicker
        typeId={type.id}
        hostUserId={draft.hostUserId}
        day={draft.day}
        onDay={(day) => onChange({ day, slot: '' })}
        value={draft.slot}
        onChange={(slot) => onChange({ slot })}
        reloadKey={reloadKey}
      />
      <GuestFields draft={draft} onChange={onChange} />
      <div className="bk-fields">
        <Field label={b('visitorPhone')} hint={b('optional')}>
          <TextInput
            type="tel"
            dir="ltr"
            maxLength={BOOKING_GUEST_LENGTHS.phone}
            value={draft.phone}
            onChange={(phone) => onChange({ phone })}
          />
        </Field>
        <Field label={b('visitorCompany')} hint={b('optional')}>
          <TextInput
            maxLength={BOOKING_GUEST_LENGTHS.company}
            value={draft.company}
            onChange={(company) => onChange({ company })}
          />
        </Field>
      </div>
      <Field label={b('visitorNotes')} hint={b('optional')}>
        <TextArea
          rows={2}
          maxLength={BOOKING_GUEST_LENGTHS.notes}
          value={draft.notes}
          onChange={(notes) => onChange({ notes })}
        />
      </Field>
      <GuestLanguage draft={draft} onChange={onChange} />
    </>
  );
}

interface AppointmentFieldsProps extends Editing<AppointmentDraft> {
  /**
   * When false, the title's autofocus attribute is passed as undefined and left out. React would
   * write false into a data attribute as the text "false", and a selector looking for the
   * attribute would still find it.
   */
  isFirst: boolean;
  /**
   * When false, a note about missing email appears, but only while a world visit is chosen, the
   * one place that asks for a guest.
   */
  sendsMail: boolean;
}

/**
 * Both toggles write the same place field, so turning one on turns the other off, and turning the
 * active one off returns to null. The location text shows only while place is null, and the guest
 * inputs only for a world visit. Hidden inputs keep their text in the draft, so toggling back and
 * forth loses nothing; appointmentBody leaves out what does not apply.
 */
export function AppointmentFields({ draft, onChange, isFirst, sendsMail }: AppointmentFieldsProps) {
  const { b } = useBookingsText();
  // Worked out from the draft on every render, so the message follows each keystroke. With a blank
  // title it is null and no error shows, even if the times are in the wrong order.
  const problem = appointmentError(draft);
  return (
    <>
      <Field label={b('appointmentTitle')}>
        <TextInput
          required
          maxLength={160}
          data-autofocus={isFirst || undefined}
          value={draft.title}
          onChange={(title) => onChange({ title })}
        />
      </Field>
      <DayField label={b('day')} value={draft.day} onChange={(day) => onChange({ day })} />
      <div className="bk-fields">
        <TimeField
          label={b('startTime')}
          value={draft.start}
          onChange={(start) => onChange({ start })}
        />
        <TimeField label={b('endTime')} value={draft.end} onChange={(end) => onChange({ end })} />
      </div>
      <Toggle
        label={b('withMeeting')}
        hint={b('withMeetingHint')}
        checked={draft.place === 'meeting'}
        onChange={(isOn) => onChange({ place: isOn ? 'meeting' : null })}
      />
      <Toggle
        label={b('withWorld')}
        hint={b('withWorldHint')}
        checked={draft.place === 'world'}
        onChange={(isOn) => onChange({ place: isOn ? 'world' : null })}
      />
      {draft.place === 'world' && (
        <>
          <GuestFields draft={draft} onChange={onChange} />
          <GuestLanguage draft={draft} onChange={onChange} />
          {!sendsMail && <p className="app-note">{b('worldNoEmail')}</p>}
        </>
      )}
      {!draft.place && (
        <Field label={b('locationText')} hint={b('optional')}>
          <TextInput
            maxLength={MAX_LOCATION_LENGTH}
            value={draft.locationText}
            onChange={(locationText) => onChange({ locationText })}
          />
        </Field>
      )}
      <InlineError error={problem && { message: b(problem) }} />
      <p className="app-note">{b('timesInYourZone', { zone: browserTimeZone() })}</p>
    </>
  );
}

/**
 * Asks for no more than a name and an email, so both kinds of draft fit. The required marks are
 * only a first check: a name made of spaces satisfies the browser but not guestOf, which trims it.
 * The email runs left to right in Arabic too.
 */
function GuestFields({ draft, onChange }: Editing<{ name: string; email: string }>) {
  const { b } = useBookingsText();
  return (
    <div className="bk-fields">
      <Field label={b('visitorName')}>
        <TextInput
          required
          maxLength={BOOKING_GUEST_LENGTHS.name}
          value={draft.name}
          onChange={(name) => onChange({ name })}
        />
      </Field>
      <Field label={b('visitorEmail')}>
        <TextInput
          required
          type="email"
          dir="ltr"
          value={draft.email}
          onChange={(email) => onChange({ email })}
        />
      </Field>
    </div>
  );
}

/**
 * Sets the language stored with the guest, which need not be the language of the member filling in
 * the form. A visitor booking always sends it, an appointment only with a world visit.
 */
function GuestLanguage({ draft, onChange }: Editing<{ locale: Language }>) {
  const { b } = useBookingsText();
  return (
    <ChoiceField<Language>
      label={b('visitorLanguage')}
      hint={b('visitorLanguageHint')}
      values={['en', 'ar']}
      textOf={(locale) => b(LANGUAGE_KEYS[locale])}
      value={draft.locale}
      onChange={(locale) => onChange({ locale })}
    />
  );
}
