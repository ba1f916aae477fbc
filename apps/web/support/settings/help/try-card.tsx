/*
 * Lets an admin type a question and see which help articles match it, with excerpt and score. A
 * submit checks the length, then runs the search through the settings action. The result lives in
 * a single trial object that is replaced on each submit and each keystroke, and that object's
 * identity decides whether an arriving answer still belongs to the question on screen.
 */
import { type FormEvent, useState } from 'react';
import type { HelpTryMatch } from '#contracts/support/knowledge.ts';
import { KNOWLEDGE_LENGTHS } from '#contracts/support/support-limits.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { TextField } from '#support/settings/kit/fields.tsx';
import { FieldProblem, SettingsErrorLine } from '#support/settings/kit/lines.tsx';
import { NameCell } from '#support/settings/kit/records/record-page.tsx';
import { useSettingsAction } from '#support/settings/kit/use-settings-action.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { matchPercent } from './article-forms.ts';

/**
 * An empty object means there is nothing to show. An empty matches array is a real result and
 * displays the text for no match.
 */
interface Trial {
  isTooShort?: boolean;
  matches?: HelpTryMatch[];
}

export function HelpTryCard() {
  const { sa } = useSupportAdminText();
  const api = useSupportApi();
  const action = useSettingsAction();
  // The kept state may be undefined at first; the default keeps the input controlled and lets trim
  // work.
  const [question = '', setQuestion] = useKeptState<string>('help-question');
  const [{ isTooShort, matches }, setTrial] = useState<Trial>({});

  function submit(event: FormEvent) {
    event.preventDefault();
    // Counted without surrounding spaces: " a " has one character and is refused, "hi" is sent.
    // The object also marks this submit for the comparison below.
    const asked = { isTooShort: question.trim().length < 2 };
    setTrial(asked);
    if (asked.isTooShort) return;
    void action.run(async () => {
      const found = await api.testHelp(question.trim());
      // Typing meanwhile has made it another question.
      setTrial((now) => (now === asked ? { matches: found } : now));
    });
  }

  return (
    <Card title={sa('tryTitle')} lead={sa('tryLead')}>
      <form className="sups-removable" onSubmit={submit}>
        <TextField
          label={sa('tryQuestion')}
          dir="auto"
          maxLength={KNOWLEDGE_LENGTHS.question}
          value={question}
          onChange={(typed) => {
            setQuestion(typed);
            // Removes the old result, which belonged to the earlier text. The fresh object also
            // differs from the one a running search remembers: after submitting "refund" and
            // typing an "s", the answer for "refund" is dropped.
            setTrial({});
          }}
        />
        <SecondaryButton type="submit" disabled={action.busy}>
          {sa(action.busy ? 'tryRunning' : 'tryRun')}
        </SecondaryButton>
      </form>
      <FieldProblem message={isTooShort && sa('tryTooShort')} />
      <SettingsErrorLine error={action.error} />
      <div role="status">{matches && <Matches matches={matches} />}</div>
    </Card>
  );
}

/**
 * The texts for some or no matches stand in the status region of the card, so a screen reader
 * announces the outcome.
 */
function Matches({ matches }: { matches: HelpTryMatch[] }) {
  const { sa } = useSupportAdminText();
  return (
    <div className="sups-result">
      <p className="app-note">{sa(matches.length > 0 ? 'tryMatched' : 'tryNone')}</p>
      {matches.map(({ id, title, excerpt, score }) => (
        <NameCell key={id} name={title} note={excerpt}>
          <Chip>{sa('tryScore', { n: matchPercent(score) })}</Chip>
        </NameCell>
      ))}
    </div>
  );
}
