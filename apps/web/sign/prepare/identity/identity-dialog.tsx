/*
 * Shows the dialog in which one recipient's identity checks are chosen: sign-in method, phone,
 * link channel, access code, signing in person, or the signer a witness stands for. The values
 * live in one kept form under a key of envelope and recipient, and the field groups below get them
 * with a shared edit function, so they hold no state of their own. Saving fetches the envelope
 * again, lays the typed changes over the newest identity and sends the result through the wizard's
 * call. A version conflict is remembered here, so the colleague's values can be offered for
 * loading.
 */
import { useState } from 'react';
import type { DraftCalls } from '#contracts/sign/draft-calls.ts';
import {
  IDENTITY_METHODS,
  type IdentityMethod,
  LINK_CHANNELS,
  type LinkChannel,
} from '#contracts/sign/identity.ts';
import type { EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { IDENTITY_LIMITS } from '#contracts/sign/sign-limits.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { MemberSelect } from '#core/kit/forms/member-pickers.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useEdits } from '#core/kit/forms/use-edits.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { hasCode } from '#core/service/api-error.ts';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';
import { namesApart } from '#sign/prepare/recipient-names.ts';
import type { StepProps } from '#sign/prepare/use-draft.ts';
import { useSignApi } from '#sign/sign-api.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import {
  type IdentityForm,
  identityChangesOf,
  identityFormOf,
  isInternationalPhone,
  isSavable,
} from './identity-rules.ts';

/**
 * Used as they stand in every language, so they do not go through the text function.
 */
const CHANNEL_NAMES = { sms: 'SMS', whatsapp: 'WhatsApp' };

/**
 * The dialog uses the step's detail, call and busy. Its own error display depends on the wizard's
 * error and on whether a save from here has failed.
 */
interface IdentityDialogProps extends StepProps {
  recipient: EnvelopeRecipient;
  /** The wizard's, whose own line the dialog covers. */
  error: DisplayableError | null;
  onClose(): void;
}

export function IdentityDialog(props: IdentityDialogProps) {
  const { detail, recipient, call, busy, error, onClose } = props;
  const { s } = useSignText();
  const api = useSignApi();
  // The key holds both ids, so edits for two recipients of one envelope do not mix.
  const options = useEdits(
    `envelope/${detail.id}/identity/${recipient.id}`,
    identityFormOf(recipient.identity),
  );
  const form = options.values;
  // While a call is running, edits are ignored: busy is true and change is not reached. The form
  // therefore cannot drift from what is being sent.
  const edit = (more: Partial<IdentityForm>) => busy || options.change(more);
  // The error prop belongs to the wizard and may come from something done before the dialog
  // opened. It is shown only once a save from this dialog has failed.
  const [hasFailed, setFailed] = useState(false);
  /** Where a colleague has chosen something else of the same. */
  const [theirs, setTheirs] = useState<IdentityForm>();
  // Only signers can be witnessed, so the witness select offers them alone. Names are told apart
  // within this group, not among all recipients.
  const signers = detail.recipients.filter(({ role }) => role === 'signer');
  const nameOf = namesApart(signers);

  // An old conflict is cleared first, so that a retry that fails for another reason does not still
  // offer a reload. The dialog closes only when the call gives back a truthy result; otherwise it
  // stays open with the typed values.
  async function save() {
    setTheirs(undefined);
    const isSaved = await call(async (draft) => {
      // Fetched anew because the detail of this render may be older than what the server holds. A
      // recipient who is no longer in the list falls back to the one passed in.
      const { recipients } = await api.envelope(detail.id);
      const { identity } = recipients.find(({ id }) => id === recipient.id) ?? recipient;
      const newest = identityFormOf(identity);
      try {
        // All of it is sent: what a colleague has chosen meanwhile stays beside what was typed here.
        return await options.save(newest, (changes) =>
          draft.setIdentity(recipient.id, identityChangesOf(recipient, { ...newest, ...changes })),
        );
      } catch (cause) {
        // Only a conflict stores the newest values, which is what turns on hasConflict below.
        // Other failures show just the error.
        if (hasCode(cause, 'VERSION_CONFLICT')) setTheirs(newest);
        // Thrown on so that the wizard's call sees the failure; swallowing it here would hide it
        // from the error handling there.
        throw cause;
      }
    });
    setFailed(!isSaved);
    if (isSaved) onClose();
  }

  // The shape FormProblem reads. A conflict is known by theirs being set, even where the stored
  // values equal the typed ones.
  const problem = {
    hasConflict: theirs !== undefined,
    error: hasFailed ? error : null,
    aside: options.aside,
    // Loads the colleague's values into the form, then clears the conflict and the failure
    // together. Clearing only one would leave half of the message standing.
    reload() {
      if (theirs) options.showTheirs(theirs);
      setTheirs(undefined);
      setFailed(false);
    },
  };
  return (
    <ConfirmDialog
      size="md"
      title={s('id_title')}
      lead={s('id_lead', { name: recipient.name })}
      closeLabel={s('back')}
      cancel={s('back')}
      confirm={s('id_save')}
      busy={busy}
      disabled={!isSavable(recipient, form)}
      onConfirm={save}
      onClose={() => {
        // Leaving without saving drops the edits before the dialog closes; otherwise the kept ones
        // could outlive it.
        options.drop();
        onClose();
      }}
    >
      {recipient.role === 'witness' && (
        <Field label={s('id_witnessFor')}>
          <Select
            value={form.witnessFor}
            onChange={(witnessFor) => edit({ witnessFor })}
            placeholder={s('c_choose')}
            options={signers.map((one) => ({ value: one.id, label: nameOf(one) }))}
          />
        </Field>
      )}
      {!recipient.internal && (
        <CheckField
          label={s('id_inPerson')}
          note={s('id_inPersonHint')}
          checked={form.inPerson}
          onChange={(inPerson) => edit({ inPerson })}
        />
      )}
      {form.inPerson && (
        <MemberSelect
          label={s('id_host')}
          placeholder={s('c_choose')}
          value={form.hostUserId}
          onChange={(hostUserId) => edit({ hostUserId })}
        />
      )}
      {!recipient.internal && !form.inPerson && (
        <>
          <ChannelFields form={form} edit={edit} envelopeMethod={detail.authMethod} />
          <AccessCodeFields form={form} edit={edit} isSet={recipient.identity.accessCode} />
        </>
      )}
      <FormProblem form={problem} />
    </ConfirmDialog>
  );
}

/**
 * What a group of fields needs from the dialog. An edit names only the values that change, and the
 * others stay as they are.
 */
interface FormPart {
  form: IdentityForm;
  edit(changes: Partial<IdentityForm>): void;
}

/**
 * Shown only for outside recipients who do not sign in person. Unavailable channels are disabled
 * in both selects, and the reason for each is written below the first one.
 */
function ChannelFields({
  form,
  edit,
  envelopeMethod,
}: FormPart & { envelopeMethod: IdentityMethod }) {
  const { s } = useSignText();
  const availability = usePhoneAvailability().data;
  // An empty number is not marked as a problem, since it is needed only with a phone method or a
  // link channel. In that case isSavable still keeps the save button disabled.
  const isPhoneAmiss = form.phone.trim() !== '' && !isInternationalPhone(form.phone);
  // Only an explicit false counts as unavailable. While the answer is still loading, or has no
  // entry for a channel, nothing is disabled.
  const unavailable = LINK_CHANNELS.filter((one) => availability?.[one]?.available === false);
  // A channel without a stated reason is described as not configured.
  const reasonFor = (channel: LinkChannel) =>
    s(`id_unavailable_${availability?.[channel]?.reason ?? 'not_configured'}`);

  // Ties a method to its channel by name: with sms unavailable, sms_otp is found, marked with a
  // cross and disabled. A method that matches no unavailable channel keeps its plain label.
  function methodOption(value: IdentityMethod) {
    const lacking = unavailable.find((channel) => value === `${channel}_otp`);
    const mark = lacking ? ` — ${s(`id_chip_${lacking}`)} ✕` : '';
    return { value, label: s(`id_method_${value}`) + mark, disabled: !!lacking };
  }

  return (
    <>
      <div>
        <Field label={s('id_method')}>
          <Select
            value={form.method}
            onChange={(method) => edit({ method })}
            placeholder={s('id_methodEnvelope', { method: s(`id_method_${envelopeMethod}`) })}
            options={IDENTITY_METHODS.map(methodOption)}
          />
        </Field>
        {unavailable.map((channel) => (
          <p key={channel} className="app-note sign-channel-note">
            {CHANNEL_NAMES[channel]}: {reasonFor(channel)}
          </p>
        ))}
        {availability?.sms?.sandbox && (
          <p className="app-note sign-channel-note">{s('id_sandbox')}</p>
        )}
      </div>
      <Field label={s('id_phone')} hint={s('id_phoneHint')}>
        <TextInput
          type="tel"
          dir="ltr"
          autoComplete="off"
          maxLength={24}
          placeholder="+44 7700 900123"
          value={form.phone}
          onChange={(phone) => edit({ phone })}
          problem={isPhoneAmiss ? s('id_phoneUnread') : ''}
        />
      </Field>
      <Field label={s('id_linkChannel')}>
        <Select
          value={form.linkChannel}
          onChange={(linkChannel) => edit({ linkChannel })}
          options={(['none', ...LINK_CHANNELS] as const).map((value) => ({
            value,
            label: s(`id_linkChannel_${value}`),
            disabled: unavailable.some((channel) => channel === value),
          }))}
        />
      </Field>
    </>
  );
}

/**
 * Typing a code while one is set replaces it. Ticking removal turns the label back to the plain
 * one, because a code typed then is a first code again. The removal box appears only where there
 * is a code to remove.
 */
function AccessCodeFields({ form, edit, isSet }: FormPart & { isSet: boolean }) {
  const { s } = useSignText();
  const label = s(isSet && !form.removesCode ? 'id_accessCodeNew' : 'id_accessCode');
  return (
    <>
      <Field label={label} hint={s('id_accessCodeHint')}>
        <TextInput
          dir="ltr"
          autoComplete="off"
          spellCheck={false}
          maxLength={IDENTITY_LIMITS.accessCodeMax}
          value={form.newCode}
          onChange={(typed) => edit({ newCode: toLatinDigits(typed) })}
        />
      </Field>
      {isSet && (
        <CheckField
          label={s('id_accessCodeRemove')}
          note={s('id_accessCodeSet')}
          checked={form.removesCode}
          onChange={(removesCode) => edit({ removesCode })}
        />
      )}
    </>
  );
}

/**
 * Loaded when the channel fields are mounted, so a recipient who is internal or signs in person
 * does not cause the request. The api is the only dependency.
 */
function usePhoneAvailability() {
  const api = useSignApi();
  return useResource(() => api.calls<DraftCalls>()('GET sign/phone-availability')(), [api]);
}
