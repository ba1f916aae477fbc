/*
 * Puts together the form for timing, name, kind, A/B test and tracking. Each section reads the
 * draft and writes partial changes through the same change function, so none holds a copy that
 * could drift. The timing section also gets the timing state, because date and clock time are kept
 * there.
 */
import { CAMPAIGN_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { RadioGroup } from '#core/kit/forms/field-groups.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import type { TimingState } from '#mail/campaigns/wizard/rows/wizard-row.tsx';
import type { CampaignDraftState } from '#mail/campaigns/wizard/use-campaign-draft.ts';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { defaultAbTest } from '#rules/mail/campaign-draft-rules.ts';
import { AbTestEditor } from './ab-test-editor.tsx';
import { TimingEditor } from './timing-editor.tsx';
import { TrackingEditor } from './tracking-editor.tsx';

/**
 * The sections import this type from here while this module imports the sections. That circle
 * exists for types only and is gone at run time.
 */
export type DraftEditorProps = Pick<CampaignDraftState, 'draft' | 'change'>;

export function SettingsEditor({
  draft,
  change,
  timing,
}: DraftEditorProps & { timing: TimingState }) {
  const editor = { draft, change };
  return (
    <div className="mail-campaign-settings">
      <TimingEditor {...editor} timing={timing} />
      <NameAndKind {...editor} />
      {draft.kind === 'ab_test' && <AbTestEditor {...editor} />}
      <TrackingEditor {...editor} />
    </div>
  );
}

/**
 * Kind and test change in one step, so a regular campaign carries no test and an A/B campaign has
 * one. Choosing the A/B test again keeps the existing settings, while choosing regular drops them,
 * and a later return starts from the defaults.
 */
function NameAndKind({ draft, change }: DraftEditorProps) {
  const { t } = useWizardText();
  return (
    <section className="app-form">
      <Field label={t('campaignName')}>
        <TextInput
          required
          maxLength={CAMPAIGN_LENGTHS.name}
          value={draft.name}
          onChange={(name) => change({ name })}
        />
      </Field>
      <RadioGroup
        label={t('kindLabel')}
        value={draft.kind}
        onChange={(kind) =>
          change({ kind, abTest: kind === 'ab_test' ? (draft.abTest ?? defaultAbTest()) : null })
        }
        options={[
          { value: 'regular', label: t('kind_regular') },
          { value: 'ab_test', label: t('kind_ab_test') },
        ]}
      />
    </section>
  );
}
