/*
 * Asks a few optional questions about the visitor and saves the answers to the trial. The answers
 * live in the parent, which also needs the team size for the template step. Submitting sends them
 * all in one patch and moves on when that succeeds; skipping moves on at once.
 */
import {
  INSTANT_QUESTIONS,
  type InstantAnswers,
  type InstantQuestion,
} from '#contracts/accounts/instant.ts';
import { useAction } from '#core/async/use-action.ts';
import { EntryForm } from '#core/entry/entry-form.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { sandboxStore } from '#entry/instant/sandbox-store.ts';
import { InstantScene } from '#entry/parts/instant-scene.tsx';
import { InstantFrame } from './instant-frame.tsx';
import { INSTANT_OPTION_LABELS, QUESTION_LABELS } from './instant-labels.ts';

export interface QuestionsStepProps {
  answers: InstantAnswers;
  onChange(answers: InstantAnswers): void;
}

export function QuestionsStep({ answers, onChange }: QuestionsStepProps) {
  const { t } = useFirstStepsText();
  const { save, go } = sandboxStore();
  // The step changes only after a successful save; a failed one leaves the form filled in, with
  // the error shown.
  const { run, busy, error } = useAction({ afterSuccess: () => go('template') });

  const optionsOf = (question: InstantQuestion) =>
    INSTANT_QUESTIONS[question].map((value) => {
      // Values without a text of their own are shown as they are with the unit for people: "2-10"
      // would become "2-10" and that word.
      const key = INSTANT_OPTION_LABELS[value];
      return { value, label: key ? t(key) : `${value} ${t('peopleUnit')}` };
    });

  // Sends nothing. The emptied answers also leave the template step without a team size, so no
  // template is marked as recommended.
  function skip() {
    onChange({});
    go('template');
  }

  // Picking the blank option stores null, not an empty string, for that question and leaves the
  // others as they were.
  return (
    <InstantFrame
      step="questions"
      title={t('questionsTitle')}
      lead={t('questionsLead')}
      preview={<InstantScene scene="builder" caption={t('chooseOfficeLead')} />}
      onBack={() => go('devices')}
    >
      <EntryForm
        submitLabel={t('next')}
        busy={busy}
        error={error}
        onSubmit={() => run(() => save({ answers }))}
      >
        {QUESTION_LABELS.map(([question, label]) => (
          <Field key={question} label={t(label)}>
            <Select
              value={answers[question] ?? ''}
              onChange={(value) => onChange({ ...answers, [question]: value || null })}
              placeholder={t('optNotSay')}
              options={optionsOf(question)}
            />
          </Field>
        ))}
      </EntryForm>
      <Button variant="tertiary" disabled={busy} onClick={skip}>
        {t('skip')}
      </Button>
    </InstantFrame>
  );
}
