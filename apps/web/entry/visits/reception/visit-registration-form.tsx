/*
 * Checks a visitor in at an office or event entrance. The entrance decides which details are asked
 * for, whether terms must be accepted and whether the doors are still shut. On submit the name
 * comes from state and the rest from the form's inputs, and the caller's onSubmit does the sending
 * and supplies busy and error.
 */
import { type FormEvent, type ReactNode, useState } from 'react';
import type { EntryRequest } from '#contracts/visitors/visit-calls.ts';
import type { EntranceEvent, GuestEntrance, GuestVisitView } from '#contracts/visitors/visits.ts';
import { VISIT_PURPOSES } from '#contracts/visitors/vocabulary.ts';
import { useNow } from '#core/async/use-now.ts';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { type DisplayableError, ErrorLine } from '#core/errors/errors.tsx';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useVisitText } from '#entry/visits/visit-texts.ts';
import { formatDateTime, formatTime } from '#rules/texts/formats.ts';
import { doorsOpenAt, eventPhase } from '#rules/visitors/event-door-rules.ts';
import { EventTimes } from './event-times.tsx';
import { DETAIL_FIELDS, DetailInput, detailsIn, NameField } from './profile-fields.tsx';

/**
 * Passed to useNow as its interval, half a minute, so a page left open can notice the doors
 * opening without a reload.
 */
const DOORS_CHECK_MS = 30_000;

export interface ReceptionFormProps {
  view: GuestVisitView;
  busy: boolean;
  error: DisplayableError | null;
  onSubmit(request: EntryRequest): void;
  /** The page's controls for the look and the devices. */
  children: ReactNode;
}

export function VisitRegistrationForm(props: ReceptionFormProps & { entrance: GuestEntrance }) {
  const { view, entrance, busy, error, onSubmit, children } = props;
  const { v, language } = useVisitText();
  // Has to start from the display name: a read-only input never fires onChange, so an empty start
  // would leave the enter button disabled.
  const [name, setName] = useState(view.displayName ?? '');
  const [terms, setTerms] = useState<'open' | 'missed' | 'accepted'>('open');
  const isEarly = useIsEarly(entrance);
  const doorsText = useDoorsText();
  const { event, profileFields, termsRequired } = entrance;
  const company = view.organizationName;

  function submit(sent: FormEvent<HTMLFormElement>) {
    sent.preventDefault();
    // Runs before anything is sent, which is why acceptTerms can be a constant below: a visitor
    // who had terms to accept and did not never gets that far.
    if (termsRequired && terms !== 'accepted') return setTerms('missed');
    const form = new FormData(sent.currentTarget);
    // Narrows the form's text to a known purpose. It is undefined when the purpose field was not
    // asked for, since the form then holds no such entry.
    const purpose = VISIT_PURPOSES.find((one) => one === form.get('purpose'));
    const profile = { locale: language, ...detailsIn(form), purpose };
    onSubmit({ name: name.trim(), profile, acceptTerms: true });
  }

  return (
    <EntryLayout
      title={event ? v('welcomeEvent', { event: event.name }) : v('welcome', { company })}
      lead={event ? v('eventLead', { company }) : v('receptionLead')}
    >
      {event && (
        <EventTimes
          heading={v('eventWhen')}
          event={event}
          note={v('eventDoors')}
          language={language}
        />
      )}
      {event && isEarly && (
        <p className="app-entry-status" role="status">
          {doorsText(event)}
        </p>
      )}
      <form className="app-form app-entry-form" onSubmit={submit}>
        <NameField label={v('fieldName')} fixedName={view.displayName} onChange={setName} />
        {DETAIL_FIELDS.filter((field) => profileFields.includes(field)).map((field) => (
          <DetailInput key={field} field={field} required />
        ))}
        {profileFields.includes('purpose') && <PurposeField suggested={entrance.purpose} />}
        {children}
        {termsRequired && (
          <>
            <PrivacyNotice company={company} />
            <CheckField
              label={v('acceptTerms')}
              checked={terms === 'accepted'}
              onChange={(isTicked) => setTerms(isTicked ? 'accepted' : 'open')}
            />
          </>
        )}
        {terms === 'missed' && <ErrorLine error={{ message: v('termsMissing') }} />}
        <ErrorLine error={error} />
        {view.approvalRequired && <p className="app-note">{v('approvalNote')}</p>}
        <PrimaryButton type="submit" block disabled={busy || isEarly || !name.trim()}>
          {v(view.approvalRequired ? 'requestEntry' : 'enter')}
        </PrimaryButton>
      </form>
    </EntryLayout>
  );
}

/**
 * Returns a function because the event may be absent when the hook runs. Doors opening at 09:30
 * today give a bare time; if they open tomorrow, the text carries the date as well. Days are
 * compared on the device's clock.
 */
function useDoorsText() {
  const { v, language } = useVisitText();
  return (event: EntranceEvent) => {
    const opensAt = new Date(doorsOpenAt(event));
    return opensAt.toDateString() === new Date().toDateString()
      ? v('eventNotYet', { time: formatTime(opensAt, language) })
      : v('eventNotToday', { time: formatDateTime(opensAt, language) });
  };
}

/**
 * Only the "before" phase counts as early. It disables the enter button and, for an event, shows
 * when the doors open.
 */
function useIsEarly(entrance: GuestEntrance): boolean {
  return eventPhase(entrance, useNow(DOORS_CHECK_MS)) === 'before';
}

/**
 * A suggestion outside VISIT_PURPOSES falls back to the empty, disabled option. As the select is
 * required, the browser then holds the submit until a purpose is picked.
 */
function PurposeField({ suggested }: { suggested: string }) {
  const { v, purpose } = useVisitText();
  return (
    <Field label={v('fieldPurpose')}>
      <select
        className="app-select"
        name="purpose"
        required
        defaultValue={VISIT_PURPOSES.find((one) => one === suggested) ?? ''}
      >
        <option value="" disabled>
          —
        </option>
        {VISIT_PURPOSES.map((one) => (
          <option key={one} value={one}>
            {purpose(one)}
          </option>
        ))}
      </select>
    </Field>
  );
}

/**
 * Keep this below the detail inputs: the history line speaks of "the details above". It is shown
 * together with the terms box, only when terms are required.
 */
function PrivacyNotice({ company }: { company: string }) {
  const { v } = useVisitText();
  return (
    <section className="visit-box">
      <h2>{v('privacyTitle')}</h2>
      <ul>
        <li>{v('privacyRecording')}</li>
        <li>{v('privacyAi')}</li>
        <li>{v('privacyHistory', { company })}</li>
        <li>{v('privacyAccount', { company })}</li>
      </ul>
    </section>
  );
}
