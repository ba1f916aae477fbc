/*
 * Puts together the three administration pages for meeting rules: recording, guests, and general
 * limits. Each wraps a PolicyCard, whose child function receives the form and the loaded status,
 * and spreads that form into switches and number fields. The choices with named values call
 * form.save themselves. All three edit parts of one policy, so a change sends only its own field
 * and leaves those of the other pages alone.
 */
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAdminText } from '#core/administration/admin-texts.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { PolicyCard, PolicyNumber, PolicySwitch } from './policy-card.tsx';

/**
 * In the order shown. The literal types from "as const" are what lets each entry pass as the name
 * of a PolicySwitch; a plain string array would not compile.
 */
const GUEST_SWITCHES = [
  'externalGuests',
  'waitingRoom',
  'guestUpload',
  'guestRestrictedFiles',
] as const;

export function RecordingSettingsPage() {
  const { ta } = useAdminText();
  // The values are stored in the policy as they stand, so they have to match the contract; only
  // the labels are translated.
  const options = [
    { value: 'disabled', label: ta('disabled') },
    { value: 'host_only', label: ta('hostOnly') },
  ] as const;
  return (
    <AdminPageFrame path="communications/recording" lead={ta('recordingLead')}>
      <PolicyCard title={ta('pRecording')}>
        {(form, { recordingConfigured }) => (
          <>
            <p className="app-note">
              {ta(recordingConfigured ? 'recordingConfigured' : 'recordingNotConfigured')}
            </p>
            <Field label={ta('recordingPolicy')}>
              <Select
                actsAtOnce
                label={ta('recordingPolicy')}
                options={options}
                value={form.policy.recording}
                onChange={(recording) => form.save({ recording })}
              />
            </Field>
            <PolicySwitch name="transcription" {...form} />
          </>
        )}
      </PolicyCard>
    </AdminPageFrame>
  );
}

/**
 * The switches are independent here: turning off externalGuests neither hides nor changes the
 * other three.
 */
export function GuestMeetingPolicyPage() {
  const { ta } = useAdminText();
  return (
    <AdminPageFrame path="communications/guest-policy" lead={ta('guestMeetingLead')}>
      <PolicyCard title={ta('pGuestPolicy')}>
        {(form) => GUEST_SWITCHES.map((name) => <PolicySwitch key={name} name={name} {...form} />)}
      </PolicyCard>
    </AdminPageFrame>
  );
}

export function MeetingSettingsPage() {
  const { ta } = useAdminText();
  const options = [
    { value: 'transport', label: ta('transport') },
    { value: 'e2ee_required', label: ta('e2eeRequired') },
  ] as const;
  // The callout follows the reason in the loaded status, not the option just chosen, so it changes
  // only when the status is loaded again. The two number fields save when they are left, the
  // switches and the select on change.
  return (
    <AdminPageFrame path="communications/settings" lead={ta('settingsLead')}>
      <PolicyCard title={ta('pSettings')}>
        {(form, { reason }) => (
          <>
            <PolicySwitch name="video" {...form} />
            <PolicySwitch name="screenSharing" {...form} />
            <PolicyNumber name="maxParticipants" {...form} />
            <PolicyNumber name="retentionDays" {...form} />
            <Field label={ta('encryption')}>
              <Select
                actsAtOnce
                label={ta('encryption')}
                options={options}
                value={form.policy.encryption}
                onChange={(encryption) => form.save({ encryption })}
              />
            </Field>
            {reason === 'encryption_policy' && (
              <Callout tone="warning">{ta('cmReasonEncryptionPolicy')}</Callout>
            )}
          </>
        )}
      </PolicyCard>
    </AdminPageFrame>
  );
}
