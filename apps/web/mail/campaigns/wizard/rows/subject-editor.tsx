/*
 * Edits the subject and the preheader, and offers ideas from an assistant where one is set up. The
 * two text fields write into the draft on each change. Ideas are fetched on request from a brief
 * built out of the draft, and stay in the component until the user takes one over. Taking one over
 * goes through the same change function as typing.
 */
import { Sparkles } from 'lucide-react';
import { useState } from 'react';
import type { SubjectIdea } from '#contracts/mail/campaigns/campaigns.ts';
import { CAMPAIGN_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import { subjectBrief } from '#mail/campaigns/wizard/timing-rules.ts';
import type { CampaignDraftState } from '#mail/campaigns/wizard/use-campaign-draft.ts';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';

type DraftProps = Pick<CampaignDraftState, 'draft' | 'change'>;

export function SubjectEditor({ draft, change }: DraftProps) {
  const { t } = useWizardText();
  const api = useCampaignsApi();
  // Asked once for each api object. The ideas appear only after a reply that says configured is
  // true, so while loading or after a failure the two fields stand alone and remain usable.
  const assistant = useResource(() => api.assistantStatus(), [api]);
  return (
    <>
      <Field label={t('bSubject')}>
        <TextInput
          required
          maxLength={CAMPAIGN_LENGTHS.subject}
          value={draft.subject}
          onChange={(subject) => change({ subject })}
        />
      </Field>
      <Field label={t('preheader')}>
        <TextInput
          maxLength={CAMPAIGN_LENGTHS.preheader}
          placeholder={t('preheaderHint')}
          value={draft.preheader}
          onChange={(preheader) => change({ preheader })}
        />
      </Field>
      {assistant.data?.configured === true && <SubjectIdeas draft={draft} change={change} />}
    </>
  );
}

/**
 * Taking an idea sets subject and preheader in one change and overwrites what was typed in both.
 * The list stays, so another idea can be tried after it. Its items use the subject as key, which
 * relies on the subjects of one batch being different.
 */
function SubjectIdeas({ draft, change }: DraftProps) {
  const { t, language } = useWizardText();
  const api = useCampaignsApi();
  // Local to this component: the ideas are lost when the row closes, since its editor is then
  // removed.
  const [ideas, setIdeas] = useState<readonly SubjectIdea[]>([]);
  const { run, busy, error } = useAction();
  const ask = () => {
    // Built at the moment of the click, so the brief reflects the draft as it is then, including
    // unsaved edits. Five ideas are asked for, but the list shows however many come back.
    const wish = { brief: subjectBrief(draft), language, count: 5 };
    // A new batch replaces the old one, which stays visible while the request runs. The button is
    // disabled meanwhile, and an error from the action is shown right below it.
    void run(() => api.proposeSubjects(wish), { onDone: ({ subjects }) => setIdeas(subjects) });
  };
  return (
    <div className="mail-subject-ideas">
      <SecondaryButton size="sm" icon={<Sparkles />} disabled={busy} onClick={ask}>
        {t(busy ? 'loading' : 'aiSubjects')}
      </SecondaryButton>
      <InlineError error={error} />
      {ideas.length > 0 && (
        <ul>
          {ideas.map(({ subject, preheader }) => (
            <li key={subject}>
              <span>
                <strong>
                  <bdi>{subject}</bdi>
                </strong>
                <small>
                  <bdi>{preheader}</bdi>
                </small>
              </span>
              <SecondaryButton
                size="sm"
                aria-label={`${t('use')}: ${subject}`}
                onClick={() => change({ subject, preheader })}
              >
                {t('use')}
              </SecondaryButton>
            </li>
          ))}
        </ul>
      )}
    </div>
  );
}
