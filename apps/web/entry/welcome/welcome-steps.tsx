import { useRef, useState } from 'react';
import { EntryForm, type ReadField } from '#core/entry/entry-form.tsx';
import { ErrorLine } from '#core/errors/errors.tsx';
import { RadioPictures } from '#core/kit/forms/radio-pictures.tsx';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { productApi } from '#core/service/product-api.ts';
import { DeviceStates } from '#entry/devices/device-states.tsx';
import { checkDevices, type DeviceCheck } from '#entry/devices/microphone-and-camera.ts';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { OfficeTemplatePicker } from '#entry/offices/office-template-picker.tsx';
import { defaultOfficeName } from '#entry/offices/template-rules.ts';
import { InviteForm, type InviteFormHandle } from '#people/invite-form.tsx';
import { localName } from '#rules/texts/local-name.ts';
import { useCharacterPresets } from '#world/avatar/presets.ts';
import type { Welcome } from './use-welcome.ts';

interface StepProps {
  welcome: Welcome;
}

export function ProfileStep({ welcome }: StepProps) {
  const { name, busy, error, saveAndAdvance } = welcome;
  const { t } = useFirstStepsText();
  const submit = (field: ReadField) =>
    saveAndAdvance(async () => {
      const typed = field('displayName').trim();
      if (typed !== name) await productApi.me.profile({ name: typed });
      welcome.setName(typed);
    });
  return (
    <EntryForm
      submitLabel={t(busy ? 'saving' : 'next')}
      busy={busy}
      error={error}
      onSubmit={submit}
    >
      <Field label={t('displayName')}>
        <input
          name="displayName"
          defaultValue={name}
          required
          minLength={2}
          maxLength={100}
          autoComplete="name"
        />
      </Field>
    </EntryForm>
  );
}

export function AvatarStep({ welcome }: StepProps) {
  const { presetKey, setPresetKey, busy, error, saveAndAdvance } = welcome;
  const { t, language } = useFirstStepsText();
  const presets = useCharacterPresets();
  const chosen = presets.find((preset) => preset.key === presetKey) ?? presets[0];
  const submit = () =>
    saveAndAdvance(async () => chosen && productApi.me.appearance(chosen.appearance));
  return (
    <EntryForm
      submitLabel={t(busy ? 'saving' : 'next')}
      busy={busy}
      error={error}
      onSubmit={submit}
    >
      <p>{t('avatarLead')}</p>
      <RadioPictures
        label={t('stepAvatar')}
        shape="portrait"
        options={presets.map((preset) => ({
          value: preset.key,
          label: localName(language, preset) ?? preset.key,
          picture: preset.thumbnail,
        }))}
        value={chosen?.key}
        onChange={setPresetKey}
      />
    </EntryForm>
  );
}

export function DevicesStep({ welcome }: StepProps) {
  const { t } = useFirstStepsText();
  const [check, setCheck] = useState<DeviceCheck>({ microphone: 'unchecked', camera: 'unchecked' });
  const [isChecking, setIsChecking] = useState(false);

  async function runCheck() {
    setIsChecking(true);
    setCheck(await checkDevices());
    setIsChecking(false);
  }

  return (
    <>
      <p>{t('devicesLead')}</p>
      <DeviceStates check={check} />
      <SecondaryButton block disabled={isChecking} onClick={runCheck}>
        {t(isChecking ? 'checking' : 'checkDevices')}
      </SecondaryButton>
      <WayOn welcome={welcome} />
    </>
  );
}

export function WorldStep({ welcome }: StepProps) {
  const { t } = useFirstStepsText();
  const { organizationId, membership, createdWorldId } = welcome;
  return (
    <>
      <p>{t('worldLead')}</p>
      {createdWorldId ? (
        <p className="app-entry-status" role="status">
          {t('worldCreated')}
        </p>
      ) : (
        <OfficeTemplatePicker
          organizationId={organizationId}
          defaultName={defaultOfficeName(membership.name)}
          showExisting
          onCreated={({ id }) => welcome.setCreatedWorldId(id)}
        />
      )}
      {createdWorldId || welcome.isLast ? (
        <WayOn welcome={welcome} />
      ) : (
        <Button variant="tertiary" onClick={welcome.advance}>
          {t('skip')}
        </Button>
      )}
    </>
  );
}

export function TeamStep({ welcome }: StepProps) {
  const { t } = useFirstStepsText();
  const { organizationId, membership } = welcome;
  const invitation = useRef<InviteFormHandle>(null);
  const finish = async () => {
    const isSent = await invitation.current?.sendRest();
    return isSent ? welcome.finish() : undefined;
  };
  return (
    <>
      <p>{t('teamLead')}</p>
      <InviteForm
        ref={invitation}
        variant="secondary"
        organizationId={organizationId}
        permissions={membership.permissions}
      />
      <WayOn welcome={{ ...welcome, finish }} />
    </>
  );
}

function WayOn({ welcome: { isLast, busy, error, advance, finish } }: StepProps) {
  const { t } = useFirstStepsText();
  return (
    <>
      <ErrorLine error={error} />
      <PrimaryButton block disabled={busy} onClick={isLast ? finish : advance}>
        {t(isLast ? 'finish' : 'next')}
      </PrimaryButton>
    </>
  );
}
