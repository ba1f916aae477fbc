/*
 * Edits the A/B test of a campaign: what differs between the variants, how variant B differs, the
 * numbers of the test and how the winner is found. Each control sends back a partial change, which
 * is merged into the whole test and written to the draft as one abTest object. Variant A is not
 * edited here, but it is written along with B each time. The way back to a regular campaign clears
 * the test and the kind together.
 */
import type { ComponentProps } from 'react';
import type { AbTestSettings, AbVariant } from '#contracts/mail/campaigns/campaigns.ts';
import { AB_TEST_BOUNDS, CAMPAIGN_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { RadioGroup } from '#core/kit/forms/field-groups.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useBlockReason } from '#mail/campaigns/wizard/rows/use-block-reason.ts';
import { useSenders, useTemplates } from '#mail/campaigns/wizard/use-choices.ts';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { defaultAbTest } from '#rules/mail/campaign-draft-rules.ts';
import type { DraftEditorProps } from './settings-editor.tsx';

/**
 * The order here is the order of the radio buttons. Each value also forms a text key, such as
 * variable_subject, so a new one needs a text and a case in VariantB.
 */
const VARIABLES = ['subject', 'sender', 'content'] as const;
/**
 * Each value forms a text key like metric_click. Choosing open or conversion adds its own remark
 * below the group.
 */
const METRICS = ['click', 'conversion', 'open'] as const;

export function AbTestEditor({ draft, change }: DraftEditorProps) {
  const { t } = useWizardText();
  // A draft without a test shows the defaults. They reach the draft only with the first change,
  // which then stores them together with the changed field.
  const test = draft.abTest ?? defaultAbTest();
  // The merge is shallow: a nested value such as variants is replaced as a whole, so its editor
  // must hand over the full list.
  const set = (changes: Partial<AbTestSettings>) => change({ abTest: { ...test, ...changes } });
  return (
    <section className="app-form">
      <h3>{t('kind_ab_test')}</h3>
      <p className="app-note">{t('abNote')}</p>
      <RadioGroup
        label={t('whatToTest')}
        value={test.variable}
        onChange={(variable) => set({ variable })}
        options={VARIABLES.map((value) => ({ value, label: t(`variable_${value}`) }))}
      />
      <VariantB test={test} onChange={(variants) => set({ variants })} />
      <div className="mail-campaign-numbers">
        {(Object.keys(AB_TEST_BOUNDS) as TestNumber[]).map((name) => (
          <TestNumberField
            key={name}
            name={name}
            value={test[name]}
            onChange={(value) => set({ [name]: value })}
          />
        ))}
      </div>
      <RadioGroup
        label={t('winnerBy')}
        value={test.winnerMetric}
        onChange={(winnerMetric) => set({ winnerMetric })}
        options={METRICS.map((value) => ({ value, label: t(`metric_${value}`) }))}
      />
      {test.winnerMetric === 'open' && <Callout tone="warning">{t('opensWarning')}</Callout>}
      {test.winnerMetric === 'conversion' && <p className="app-note">{t('conversionNote')}</p>}
      <p className="app-note">{t('abFallback')}</p>
      <div>
        <SecondaryButton size="sm" onClick={() => change({ kind: 'regular', abTest: null })}>
          {t('backToRegular')}
        </SecondaryButton>
      </div>
    </section>
  );
}

/**
 * Follows the keys of the bounds, so a number added there gets an input here. It must also be a
 * numeric field of the test and have a text under its own name.
 */
type TestNumber = keyof typeof AB_TEST_BOUNDS;

interface TestNumberFieldProps {
  name: TestNumber;
  value: number;
  onChange(value: number): void;
}

/** Keeps what is typed, also out of bounds, and says so before the service refuses it. */
function TestNumberField({ name, value, onChange }: TestNumberFieldProps) {
  const { t, language } = useWizardText();
  const { min, max } = AB_TEST_BOUNDS[name];
  const [from, to] = [min, max].map((bound) => formatMailNumber(bound, language));
  // Both bounds are allowed values. With bounds of 10 and 50, for instance, 10 and 50 pass while 9
  // and 51 raise the message. The value is neither clamped nor held back, since correcting it
  // during typing would disturb the entry.
  const isOutside = value < min || value > max;
  return (
    <Field label={t(name)} hint={<bdi dir="ltr">{`${from}–${to}`}</bdi>}>
      <NumberInput
        required
        problem={isOutside ? t('numberRange', { min: from, max: to }) : ''}
        min={name === 'minSample' ? min : undefined}
        value={value}
        onChange={onChange}
      />
    </Field>
  );
}

interface VariantBProps {
  test: AbTestSettings;
  onChange(variants: AbVariant[]): void;
}

/**
 * Shows one field for variant B, picked by the variable under test. Values entered for another
 * variable stay in the variant, so switching from subject to sender and back keeps the subject.
 */
function VariantB({ test, onChange }: VariantBProps) {
  const { t } = useWizardText();
  // A variant that is not stored yet is stood in for by its bare key, which lets the fields work
  // on an empty list.
  const stored = (key: AbVariant['key']) =>
    test.variants.find((variant) => variant.key === key) ?? { key };
  const b = stored('b');
  // Writes exactly two variants, A first. With an empty list and the subject 'Hi' typed for B, the
  // result is [{ key: 'a' }, { key: 'b', subject: 'Hi' }].
  const set = (changes: Partial<AbVariant>) => onChange([stored('a'), { ...b, ...changes }]);
  switch (test.variable) {
    case 'subject':
      return (
        <Field label={t('subjectB')}>
          <TextInput
            maxLength={CAMPAIGN_LENGTHS.subject}
            value={b.subject ?? ''}
            onChange={(subject) => set({ subject })}
          />
        </Field>
      );
    case 'sender':
      // A cleared choice arrives as null and is kept as undefined, the same as a variant that
      // never had a sender.
      return <SenderB value={b.senderId} onChange={(id) => set({ senderId: id ?? undefined })} />;
    case 'content':
      return (
        <TemplateB value={b.templateId} onChange={(id) => set({ templateId: id ?? undefined })} />
      );
  }
}

/**
 * Derived from RecordSelect, so the wrappers below can pass both props on unchanged and follow its
 * types.
 */
type ChoiceProps = Pick<ComponentProps<typeof RecordSelect>, 'value' | 'onChange'>;

function SenderB(choice: ChoiceProps) {
  const { t } = useWizardText();
  const senders = useSenders();
  const blockReason = useBlockReason();
  // Undefined until the senders have loaded. The name is part of the label here because no
  // separate field shows it, unlike in the main sender editor.
  const options = senders.data?.items.map((sender) => ({
    id: sender.id,
    name: `${sender.name} <${sender.email}>`,
    disabled: sender.status !== 'verified',
    note: blockReason(sender),
  }));
  return <RecordSelect label={t('senderB')} options={options} {...choice} />;
}

function TemplateB(choice: ChoiceProps) {
  const { t } = useWizardText();
  // The hook is called inside the props but on each render without a condition, so the order of
  // hooks holds.
  return <RecordSelect label={t('templateB')} options={useTemplates().data?.items} {...choice} />;
}
