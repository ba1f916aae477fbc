/*
 * Draws the visitor part of the guest link form: purpose, length of the visit, areas and the
 * profile fields to ask for. Edits go into the shared draft, which `linkRequest` later turns into
 * visit rules. Purpose and length are linked one way: a new purpose resets the length to its
 * default, while a new length leaves the purpose alone.
 */
import { VISIT_PURPOSES, VISITOR_PROFILE_FIELDS } from '#contracts/visitors/vocabulary.ts';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import {
  useGuestText,
  VISITOR_FIELD_LABELS,
  visitPurposeLabel,
} from '#entry/visitors/guest-texts.ts';
import { ChoiceGroup } from './choice-group.tsx';
import type { DraftProps, SavedArea } from './link-form-rules.ts';
import { purposeChoice, VISIT_LENGTHS } from './new-link-defaults.ts';

/**
 * The area list stores each `id` and shows the label, or the `areaId` where the label is empty;
 * `linkRequest` translates the ids into area ids.
 */
export function VisitorFields({
  draft,
  change,
  areas,
}: DraftProps & { areas: readonly SavedArea[] }) {
  const { g } = useGuestText();
  // Select values are strings, so the choice is matched back to the list: '240' becomes the number
  // 240, and 'custom' stays a word. `customHours` is not touched, so an earlier entry returns when
  // custom is picked again.
  const chooseLength = (value: string) =>
    change({ length: VISIT_LENGTHS.find(({ length }) => String(length) === value)?.length });
  // The hours field appears for a custom length alone. Its bounds of 1 to 8 hours correspond to 60
  // to 480 minutes, the upper one equal to the longest fixed length.
  return (
    <ChoiceGroup legend={g('visitorOptions')}>
      <div className="pp-field-row">
        <Field label={g('visitorPurpose')}>
          <Select
            value={draft.purpose}
            onChange={(purpose) => change(purposeChoice(purpose))}
            options={VISIT_PURPOSES.map((value) => ({ value, label: visitPurposeLabel(g, value) }))}
          />
        </Field>
        <Field label={g('visitDuration')}>
          <Select
            value={String(draft.length)}
            onChange={chooseLength}
            options={VISIT_LENGTHS.map(({ length, label }) => ({
              value: String(length),
              label: g(label),
            }))}
          />
        </Field>
        {draft.length === 'custom' && (
          <Field label={g('durationHours')}>
            <NumberInput
              required
              min={1}
              max={8}
              value={draft.customHours}
              onChange={(customHours) => change({ customHours })}
            />
          </Field>
        )}
      </div>
      <div className="pp-field-row">
        <CheckList
          label={g('visitorZones')}
          empty={g('visitorZonesNone')}
          options={areas.map(({ id, label, areaId }) => ({ value: id, label: label || areaId }))}
          value={draft.zoneIds}
          onChange={(zoneIds) => change({ zoneIds })}
        />
        <CheckList
          label={g('profileFieldsAsk')}
          hint={g('profileFieldsName')}
          options={VISITOR_PROFILE_FIELDS.map((value) => ({
            value,
            label: g(VISITOR_FIELD_LABELS[value]),
          }))}
          value={draft.fields}
          onChange={(fields) => change({ fields })}
        />
      </div>
    </ChoiceGroup>
  );
}
