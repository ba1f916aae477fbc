/*
 * Receives a guest who opened a visit link and picks the form to show. One action wraps the entry
 * request, and its busy and error states go to whichever form is on screen, together with shared
 * controls for the character and the device check. The chosen look belongs to the caller and
 * passes through unchanged, while the device result is kept here.
 */
import { useState } from 'react';
import type { EntryRequest } from '#contracts/visitors/visit-calls.ts';
import type { GuestVisitView } from '#contracts/visitors/visits.ts';
import { useAction } from '#core/async/use-action.ts';
import { EntryForm } from '#core/entry/entry-form.tsx';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { DeviceStates } from '#entry/devices/device-states.tsx';
import { checkDevices, type DeviceCheck } from '#entry/devices/microphone-and-camera.ts';
import { describeVisitError } from '#entry/visits/visit-failures.ts';
import type { VisitFlow } from '#entry/visits/visit-flow.ts';
import { useVisitText } from '#entry/visits/visit-texts.ts';
import { BASE_LOOK_IDS, type BaseLookId } from '#rules/avatar/appearance.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { lookLabel } from '#world/avatar/presets.ts';
import { PhoneAdvice } from './phone-advice.tsx';
import { NameField } from './profile-fields.tsx';
import { type ReceptionFormProps, VisitRegistrationForm } from './visit-registration-form.tsx';

interface LookChoice {
  look: BaseLookId;
  onLook(look: BaseLookId): void;
}

type ReceptionProps = LookChoice & { flow: VisitFlow; view: GuestVisitView };

export function Reception({ flow, view, ...choice }: ReceptionProps) {
  const { run, busy, error } = useAction({ describe: describeVisitError });
  const onSubmit = (request: EntryRequest) => run(() => flow.enter(request));
  const { entrance } = view;
  // Also true when there is no entrance at all. So a missing entrance gives the plain form with
  // the phone advice, "meeting" gives the plain form without it, and any other kind gives the
  // registration form with it.
  const hasOffice = entrance?.kind !== 'meeting';
  const children = (
    <>
      <LookAndDevices {...choice} />
      {hasOffice && <PhoneAdvice />}
    </>
  );
  const form = { view, busy, error, onSubmit, children };
  return entrance && hasOffice ? (
    <VisitRegistrationForm {...form} entrance={entrance} />
  ) : (
    <PlainGuestForm {...form} />
  );
}

/**
 * Asks for a name and sends nothing else, so no profile or terms go with this request. A display
 * name set on the view makes the name input read-only.
 */
function PlainGuestForm({ view, busy, error, onSubmit, children }: ReceptionFormProps) {
  const { v, language } = useVisitText();
  return (
    <EntryLayout
      title={`${v('visitTitle')} ${isolateText(view.organizationName)}`}
      lead={v('visitLead')}
    >
      <p className="app-note">
        <bdi>{view.worldName}</bdi> · {v('invitationExpires')}{' '}
        {formatWorkDateTime(view.expiresAt, language)}
      </p>
      <EntryForm
        submitLabel={v(view.approvalRequired ? 'requestToJoin' : 'visitEnter')}
        busy={busy}
        error={error}
        onSubmit={(field) => onSubmit({ name: field('name').trim() })}
      >
        <NameField label={v('visitName')} fixedName={view.displayName} />
        {children}
      </EntryForm>
    </EntryLayout>
  );
}

function LookAndDevices({ look, onLook }: LookChoice) {
  const { v, language } = useVisitText();
  // Null until the visitor presses the button, so no device states show before that. Another press
  // replaces the earlier result.
  const [check, setCheck] = useState<DeviceCheck | null>(null);
  const looks = BASE_LOOK_IDS.map((id) => ({ value: id, label: lookLabel(id, language) }));
  return (
    <>
      <Field label={v('character')}>
        <Select label={v('character')} value={look} onChange={onLook} options={looks} />
      </Field>
      <SecondaryButton block onClick={async () => setCheck(await checkDevices())}>
        {v('checkDevices')}
      </SecondaryButton>
      {check && <DeviceStates check={check} />}
    </>
  );
}
