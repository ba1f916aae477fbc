/*
 * Asks for the day's check-in: a state for each task, free words that are typed or spoken, and
 * buttons to answer, put off or skip. The draft belongs to the parent, which passes it in and gets
 * each change back through onChange, so the only state kept here is whether a call is running.
 * TaskRow reports single choices, while CheckinVoiceWords hands over all that was said at once
 * when its call ends. The answer is built from the draft on each render and leaves through
 * onAnswer when the primary button is pressed.
 */
import { type Dispatch, type SetStateAction, useState } from 'react';
import { useCheckinText } from '#assistant/checkin-texts.ts';
import { withReaderTitle } from '#communications/meetings/reader-title.ts';
import type { CheckinAnswer } from '#contracts/assistant/assistant-calls.ts';
import { MAX_CHECKIN_NOTE_LENGTH } from '#contracts/assistant/assistant-limits.ts';
import {
  CHECKIN_TASK_STATES,
  type CheckinTask,
  type CheckinTaskState,
  type CheckinToday,
} from '#contracts/assistant/checkins.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { givenName } from '#rules/texts/given-name.ts';
import { withSpokenWords } from './checkin-rules.ts';
import { CheckinVoiceWords } from './checkin-voice-words.tsx';
import { useCheckinDates } from './use-checkin-dates.ts';

export interface CheckinDraft {
  /**
   * Keyed by task id. A choice that was taken back leaves its key behind with undefined, so a key
   * alone does not mean that the task has a state.
   */
  choices: Record<string, CheckinTaskState | undefined>;
  words: string;
}

interface CheckinQuestionsProps {
  view: CheckinToday;
  draft: CheckinDraft;
  busy: boolean;
  error: DisplayableError | null;
  /**
   * Takes a whole draft or a function of the previous one. Spoken words use the function, so that
   * they join whatever the draft holds when they arrive.
   */
  onChange: Dispatch<SetStateAction<CheckinDraft>>;
  onAnswer(answer: CheckinAnswer): void;
  onSnooze(): void;
  onSkip(): void;
}

export function CheckinQuestions(props: CheckinQuestionsProps) {
  const { view, draft, busy, error, onChange, onAnswer, onSnooze, onSkip } = props;
  const { c } = useCheckinText();
  const { choices, words } = draft;
  // What is said joins the words only when the call ends, so the answer waits for that.
  const [isTalking, setTalking] = useState(false);
  // Leaves out tasks without a state: { a: 'done', b: undefined } becomes [{ taskId: 'a', state:
  // 'done' }]. An empty list is still a valid thing to send from here, as the button does not ask
  // for a choice or for words.
  const tasks = Object.entries(choices).flatMap(([taskId, state]) =>
    state ? { taskId, state } : [],
  );
  return (
    <>
      <Greeting view={view} />
      <div>
        <h3 className="app-eyebrow">{c('yourTasks')}</h3>
        {view.tasks.length === 0 && <p className="app-lead">{c('noTasks')}</p>}
        <ul className="ci-rows">
          {view.tasks.map((task) => (
            <TaskRow
              key={task.id}
              task={task}
              choice={choices[task.id]}
              onChoose={(state) => onChange({ words, choices: { ...choices, [task.id]: state } })}
            />
          ))}
        </ul>
      </div>
      <Field label={c('wordsLabel')}>
        <TextArea
          maxLength={MAX_CHECKIN_NOTE_LENGTH}
          placeholder={c('wordsHint')}
          value={words}
          onChange={(typed) => onChange({ choices, words: typed })}
        />
      </Field>
      <CheckinVoiceWords
        isStarted={isTalking}
        setStarted={setTalking}
        onHeard={(said) => onChange((was) => ({ ...was, words: withSpokenWords(was.words, said) }))}
      />
      <InlineError error={error} />
      <Toolbar>
        <PrimaryButton
          disabled={busy || isTalking}
          onClick={() => onAnswer({ tasks, note: words.trim() })}
        >
          {c(busy ? 'saving' : 'next')}
        </PrimaryButton>
        {view.canSnooze && (
          <SecondaryButton disabled={busy} onClick={onSnooze}>
            {c('later')}
          </SecondaryButton>
        )}
        <Button variant="ghost" disabled={busy} onClick={onSkip}>
          {c('notToday')}
        </Button>
      </Toolbar>
    </>
  );
}

/**
 * A snoozed day and a day off share the second greeting, but only the snoozed one adds the status
 * line below it.
 */
function Greeting({ view: { status, dayOff, meetings } }: { view: CheckinToday }) {
  const { c } = useCheckinText();
  const { time } = useCheckinDates();
  const name = givenName(useWorkspace().me.user.name);
  // Gives text such as "09:30 Standup", joined by the language's own separator. Titles are
  // isolated because they sit in one plain string, where a title in the other writing direction
  // could reorder its neighbours. No meetings gives an empty string, which hides the paragraph.
  const list = meetings
    .map(withReaderTitle)
    .map(({ startsAt, title }) => `${time(startsAt)} ${isolateText(title)}`)
    .join(c('listJoin'));
  return (
    <div>
      <h2>{c(status === 'snoozed' || dayOff ? 'greetingAgain' : 'greeting', { name })}</h2>
      {list && <p className="app-lead">{c('todayMeetings', { list })}</p>}
      {status === 'snoozed' && (
        <p className="app-lead" role="status">
          {c('snoozed')}
        </p>
      )}
    </div>
  );
}

/**
 * Needs an entry for each of CHECKIN_TASK_STATES, since TaskRow looks up the tone of its buttons
 * here by state.
 */
const CHOICE_TONES = { done: 'success', doing: 'info', blocked: 'danger' };

interface TaskRowProps {
  task: CheckinTask;
  choice: CheckinTaskState | undefined;
  /**
   * Gets undefined when the state already chosen is pressed again, which is how a choice is taken
   * back.
   */
  onChoose(state: CheckinTaskState | undefined): void;
}

/**
 * The row keeps no choice itself; the pressed button follows from the choice passed in. The dot
 * stands only between a project and a due date when both exist, and an overdue task shows a chip
 * in place of its date. Without dueOn, overdue has no effect.
 */
function TaskRow({ task: { name, project, dueOn, overdue }, choice, onChoose }: TaskRowProps) {
  const { c } = useCheckinText();
  const { plain } = useCheckinDates();
  return (
    <li>
      <div className="ci-name">
        <bdi>{name}</bdi>
        <p className="app-note">
          <bdi>{project}</bdi>
          {project && dueOn && ' · '}
          {dueOn &&
            (overdue ? (
              <Chip tone="danger">{c('overdue')}</Chip>
            ) : (
              c('due', { date: plain(dueOn) })
            ))}
        </p>
      </div>
      <fieldset className="ci-choices" aria-label={name}>
        {CHECKIN_TASK_STATES.map((state) => (
          <SecondaryButton
            key={state}
            size="sm"
            data-tone={CHOICE_TONES[state]}
            aria-pressed={choice === state}
            onClick={() => onChoose(choice === state ? undefined : state)}
          >
            {c(state)}
          </SecondaryButton>
        ))}
      </fieldset>
    </li>
  );
}
