/*
 * Draws the first part of the guest link form as controlled fields over one shared draft. The
 * draft's current values come in, and each edit goes out through `change` as a partial update, so
 * nothing is stored here. Picking a preset is the one edit that sets several parts of the draft at
 * once.
 */
import { GUEST_LINK_VALIDITY_HOURS } from '#contracts/visitors/guests.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { RadioCards } from '#core/kit/forms/radios.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { GUEST_PRESET_LABELS, useGuestText } from '#entry/visitors/guest-texts.ts';
import { type DraftProps, GUEST_LINK_PRESETS, validityLabel } from './link-form-rules.ts';
import { type LinkDefaults, presetChoice } from './new-link-defaults.ts';

interface PresetChoiceProps extends DraftProps {
  /**
   * Left out, the preset's own approval rule stands, since `presetChoice` lowers it just for an
   * 'automatic' default.
   */
  defaults?: LinkDefaults | undefined;
}

/**
 * `presetChoice` replaces the preset, its parts and the approval flag together, so parts adjusted
 * by hand under the earlier preset are overwritten by a new choice.
 */
export function PresetChoice({ draft, change, defaults }: PresetChoiceProps) {
  const { g } = useGuestText();
  return (
    <RadioCards
      label={g('simple')}
      options={GUEST_LINK_PRESETS.map((value) => ({
        value,
        label: g(GUEST_PRESET_LABELS[value].title),
        note: g(GUEST_PRESET_LABELS[value].lead),
      }))}
      value={draft.preset}
      onChange={(preset) => change(presetChoice(preset, defaults))}
    />
  );
}

export function ContactFields({ draft, change }: DraftProps) {
  const { g, language } = useGuestText();
  const validities = GUEST_LINK_VALIDITY_HOURS.map((hours) => ({
    value: String(hours),
    label: validityLabel(hours, language),
  }));
  // The select works with strings, so '24' is looked up in the list of allowed hours and the
  // number 24 is stored. Taking it from the list keeps the draft within what a request accepts.
  const chooseValidity = (value: string) =>
    change({ hours: GUEST_LINK_VALIDITY_HOURS.find((hours) => String(hours) === value) });
  return (
    <>
      <div className="pp-field-row">
        <Field label={g('guestName')}>
          <TextInput
            value={draft.displayName}
            onChange={(displayName) => change({ displayName })}
            maxLength={80}
            autoComplete="off"
          />
        </Field>
        <Field label={g('guestEmailOptional')}>
          <TextInput
            type="email"
            dir="ltr"
            value={draft.email}
            onChange={(email) => change({ email })}
            autoComplete="off"
          />
        </Field>
        <Field label={g('validFor')}>
          <Select value={String(draft.hours)} onChange={chooseValidity} options={validities} />
        </Field>
      </div>
      <CheckField
        label={g('approvalRequired')}
        checked={draft.approvalRequired}
        onChange={(approvalRequired) => change({ approvalRequired })}
      />
    </>
  );
}
