/*
 * Signs a visitor up for an event and then shows the personal link that comes back. The form keeps
 * the name and consent in state, reads the other details from the submitted form, and passes them
 * to a local hook that calls the service. What the hook stores steers the page: an answer replaces
 * the form with the confirmation, while a refusal that names fields makes those inputs required.
 */
import { type FormEvent, useState } from 'react';
import type { Language } from '#contracts/language.ts';
import type { EventRegistration } from '#contracts/visitors/office-events.ts';
import type { EntranceEvent, EventRegistered } from '#contracts/visitors/visits.ts';
import { useAction } from '#core/async/use-action.ts';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { ErrorLine } from '#core/errors/errors.tsx';
import { CopyLinkBox } from '#core/kit/copying/copy-link-box.tsx';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { guestLiveApi } from '#core/service/guest-requests.ts';
import { describeVisitError, validationFields } from '#entry/visits/visit-failures.ts';
import type { Arrived } from '#entry/visits/visit-flow.ts';
import { useVisitText, VISIT_FIELD_KEYS, VISIT_TEXTS } from '#entry/visits/visit-texts.ts';
import { joinWords } from '#rules/texts/formats.ts';
import { EventTimes } from './event-times.tsx';
import { PhoneAdvice } from './phone-advice.tsx';
import { DETAIL_FIELDS, DetailInput, detailsIn, NameField } from './profile-fields.tsx';

export function EventRegistrationForm({ token, view }: Arrived) {
  const { v, language } = useVisitText();
  const [name, setName] = useState('');
  // "missed" means a submit was tried without the tick, which brings up the error line. Ticking or
  // unticking moves on to "given" or "open", so the error goes away.
  const [consent, setConsent] = useState<'open' | 'missed' | 'given'>('open');
  const { register, registered, foundMissing, busy, error } = useRegistration(token);
  // Stays below the hooks, since React needs the same hooks to run on every render, with or
  // without an event.
  if (!view.entrance?.event) return null;
  const { event, profileFields, registrationFields } = view.entrance;
  if (registered) return <Registered answer={registered} event={event} />;
  // Names may repeat here, as the list is only searched. With "phone" found missing, the phone
  // input loses its "(optional)" mark and becomes required.
  const required = [...profileFields, ...registrationFields, ...foundMissing];
  const company = view.organizationName;

  function submit(sent: FormEvent<HTMLFormElement>) {
    sent.preventDefault();
    // Checked by hand because the consent box is not part of the browser's own required-field
    // check here; nothing is sent until it is ticked.
    if (consent !== 'given') return setConsent('missed');
    void register({
      name: name.trim(),
      ...detailsIn(new FormData(sent.currentTarget)),
      consent: true,
    });
  }

  return (
    <EntryLayout title={v('registerTitle', { event: event.name })} lead={v('registerLead')}>
      <EventTimes
        heading={v('eventWhen')}
        event={event}
        note={v('eventLead', { company })}
        language={language}
      />
      {event.isBookedOut && (
        <p className="app-entry-status" role="status">
          {v('eventBookedOut')}
        </p>
      )}
      <form className="app-form app-entry-form" onSubmit={submit}>
        <NameField label={v('fieldName')} maxLength={120} onChange={setName} />
        {DETAIL_FIELDS.map((field) => (
          <DetailInput key={field} field={field} required={required.includes(field)} />
        ))}
        <CheckField
          label={v('consent', { company })}
          checked={consent === 'given'}
          onChange={(isTicked) => setConsent(isTicked ? 'given' : 'open')}
        />
        {consent === 'missed' && <ErrorLine error={{ message: v('consentMissing') }} />}
        <ErrorLine error={error} />
        <PrimaryButton type="submit" block disabled={busy || !name.trim()}>
          {v('register')}
        </PrimaryButton>
      </form>
      <p className="app-note">{v('alreadyRegistered')}</p>
    </EntryLayout>
  );
}

function useRegistration(token: string) {
  const { run, busy, error } = useAction({ describe: describeRefusal });
  const [registered, setRegistered] = useState<EventRegistered | null>(null);
  const [foundMissing, setFoundMissing] = useState<readonly string[]>([]);

  async function send(registration: EventRegistration) {
    try {
      setRegistered(await guestLiveApi.register(token, registration));
    } catch (failure) {
      // Added to the names from earlier refusals, so a field once found missing stays required.
      // The error is thrown on because useAction has to see the failure to describe it.
      setFoundMissing((known) => [...known, ...validationFields(failure)]);
      throw failure;
    }
  }

  const register = (registration: EventRegistration) => run(() => send(registration));
  return { register, registered, foundMissing, busy, error };
}

/**
 * Turns a refusal that names fields into one "please complete" sentence with translated labels,
 * and leaves other failures to the general visit wording. A name outside DETAIL_FIELDS is shown as
 * it came.
 */
function describeRefusal(failure: unknown, language: Language) {
  const labels = validationFields(failure).map((name) => {
    const field = DETAIL_FIELDS.find((known) => known === name);
    return field ? VISIT_TEXTS.text(language, VISIT_FIELD_KEYS[field]) : name;
  });
  if (labels.length === 0) return describeVisitError(failure, language);
  const fields = joinWords(labels, language);
  return { message: VISIT_TEXTS.text(language, 'completeFields', { fields }) };
}

/**
 * Fields in the answer's event override those of the entrance, so the times shown are the ones the
 * registration returned where it has them. A delivery status other than "queued" or "sent" tells
 * the visitor to copy the link now.
 */
function Registered({ answer, event }: { answer: EventRegistered; event: EntranceEvent }) {
  const { v, language } = useVisitText();
  const isMailed = ['queued', 'sent'].includes(answer.delivery.status);
  return (
    <EntryLayout title={v('registeredTitle')} lead={v('registeredLead')}>
      <EventTimes
        heading={answer.event.name}
        event={{ ...event, ...answer.event }}
        note={v('eventDoors')}
        language={language}
      />
      <CopyLinkBox
        link={answer.link}
        note={v(isMailed ? 'registeredEmail' : 'registeredNoEmail')}
      />
      <PhoneAdvice />
    </EntryLayout>
  );
}
