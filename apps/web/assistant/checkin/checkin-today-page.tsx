/*
 * Runs the daily check-in from questions through review to the recorded result. CheckinTodayPage
 * loads the day, and CheckinTodayForm keeps its own view of it, which each successful call
 * replaces with the service's answer. That view decides what content() shows: a closed day, a
 * proposal to review, or the questions. What the person writes is kept apart from the view, under
 * a key made of the day it was begun on, so a failed call does not take it away.
 */
import { Sun } from 'lucide-react';
import { useState } from 'react';
import { AssistantAvatar } from '#assistant/assistant-avatar.tsx';
import { useCheckinText } from '#assistant/checkin-texts.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { CheckinToday } from '#contracts/assistant/checkins.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ASSISTANT_CHECKIN_EVENT } from '#core/live/frame-senders.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useStays } from '#core/resources/use-stays.ts';
import { hasCode } from '#core/service/api-error.ts';
import { mayBeDone } from '#core/service/retry-keys.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { type CheckinDraft, CheckinQuestions } from './checkin-questions.tsx';
import { CheckinResults, CheckinReview } from './checkin-review.tsx';
import { useCheckinDates } from './use-checkin-dates.ts';

/** What a second tab, the company's owner or the end of the day can have done meanwhile. */
const describeRefusal = errorDescriber(
  defineTexts({
    err_CHECKIN_CLOSED: ['Today’s update is already closed.', 'أُغلق تحديث اليوم بالفعل.'],
    err_VERSION_CONFLICT: [
      'This was changed in another window. Please look at it again before recording it.',
      'تغيّر هذا في نافذة أخرى. تُرجى مراجعته من جديد قبل تسجيله.',
    ],
    err_FORBIDDEN: ['Daily updates are not on for you.', 'التحديثات اليومية غير مفعّلة لك.'],
    err_SNOOZE_LIMIT: ['It cannot be put off again today.', 'لا يمكن تأجيله مرة أخرى اليوم.'],
  }),
);

export function CheckinTodayPage() {
  const { c } = useCheckinText();
  const api = useAssistantApi();
  const today = useResource(api.checkinToday, [api]);
  const isFollowed = useStays(today.data?.followed === true);
  return (
    <ResourceView resource={today} keep>
      {(loaded) =>
        isFollowed ? (
          <CheckinTodayForm initial={loaded} />
        ) : (
          <EmptyState icon={<Sun />} title={c('off')} lead={c('offLead')} />
        )
      }
    </ResourceView>
  );
}

function CheckinTodayForm({ initial }: { initial: CheckinToday }) {
  const { c } = useCheckinText();
  const dates = useCheckinDates();
  const api = useAssistantApi();
  // Follows initial only when a new day begins. A reload within the same day leaves it alone, and
  // otherwise it changes through step and lookAgain.
  const [view, setView] = useState(initial);
  // The day the kept words belong to. It can lag behind view.day while someone writes past
  // midnight, and it stays put then because changing it would change the keys of the kept state.
  const [begunOn, setBegunOn] = useState(initial.day);
  const [isEditing, setEditing] = useState(false);
  // Made anew on each render and used while nothing is kept. Comparing the draft with it by
  // identity therefore tells whether anything was kept, even if the kept words equal the note.
  const blank: CheckinDraft = { choices: {}, words: view.note ?? '' };
  const keptAs = `checkin/${begunOn}`;
  const [draft = blank, setDraft] = useKeptState<CheckinDraft>(keptAs);
  // Undefined means that the summary was not touched and the proposal's own is shown. An emptied
  // summary is '' and still counts as written.
  const [summary, setSummary] = useKeptState<string>(`${keptAs}/summary`);
  const isOpen = !isClosed(view.status);
  const isWriting = isOpen && (draft !== blank || summary !== undefined);
  // A new day asks anew, but takes nothing from whoever is still writing past midnight.
  if (initial.day > begunOn && !isWriting) {
    // Setting state while rendering is sound here because this makes the condition false for the
    // next pass.
    setBegunOn(initial.day);
    setEditing(false);
    // A call may already have brought the view to the new day, and that newer answer must not be
    // replaced by the loaded one.
    if (initial.day > view.day) setView(initial);
  }
  const isAnswering = isOpen && (!view.proposal || isEditing);
  // Asks about the draft only while the questions are on screen; during review the summary below
  // has its own question.
  useQuestionBeforeClosing(isAnswering && draft !== blank, keptAs);
  useQuestionBeforeClosing(isOpen && summary !== undefined, `${keptAs}/summary`);
  const { run, busy, error } = useAction({ describe: describeRefusal });

  // The shared path of all four calls. The view is replaced first, then the summary edit is
  // dropped because it belonged to the earlier proposal, and the event tells the rest of the app.
  // If the call throws, none of this runs, so the edits stay. The draft is kept even on success,
  // so that going back to edit finds the choices again.
  function step(send: () => Promise<CheckinToday>) {
    return run(async () => {
      setView(await send().catch(lookAgain));
      setSummary(undefined);
      setEditing(false);
      window.dispatchEvent(new Event(ASSISTANT_CHECKIN_EVENT));
    });
  }

  /** It may have been done without an answer, or the day was answered or changed in another tab. */
  async function lookAgain(failure: unknown): Promise<CheckinToday> {
    const isInDoubt = mayBeDone(failure);
    if (!isInDoubt && !hasCode(failure, 'CHECKIN_CLOSED', 'VERSION_CONFLICT')) throw failure;
    // If looking again fails too, the first failure is the one reported, as it concerns what the
    // person tried to do.
    const now = await api.checkinToday().catch(() => Promise.reject(failure));
    // Compares with the view the call was made from. With version 3 on screen, an unanswered call
    // followed by version 4 counts as done, while version 3 with the same status counts as failed.
    const hasMoved = now.version !== view.version || now.status !== view.status;
    if (isInDoubt && hasMoved) return now;
    // The fresh day is shown and the failure is still thrown, so the person sees the present state
    // together with the error, and step leaves the summary edit in place.
    setView(now);
    window.dispatchEvent(new Event(ASSISTANT_CHECKIN_EVENT));
    throw failure;
  }

  function content() {
    const { status, proposal, version } = view;
    // Offered for copying when the day turned out to be closed and a call failed. Empty parts are
    // left out, so a lone summary has no blank line before it.
    const unsent = [draft.words, summary].filter(Boolean).join('\n');
    if (isClosed(status)) {
      return (
        <>
          <InlineError error={error} />
          {error && unsent && (
            <details open>
              <summary>{c('yourWords')}</summary>
              <p className="ci-words">{unsent}</p>
            </details>
          )}
          {status === 'answered' ? (
            <Recorded view={view} />
          ) : (
            <EmptyState icon={<Sun />} title={c(status)} />
          )}
        </>
      );
    }
    if (proposal && !isEditing) {
      // The version as key gives each proposal a fresh review, which clears the unticked
      // positions. The same version goes along with the confirmation, so a proposal changed
      // elsewhere can be refused.
      return (
        <CheckinReview
          key={version}
          {...{ proposal, busy, error }}
          summary={summary ?? proposal.summary}
          onWrite={setSummary}
          onEdit={() => setEditing(true)}
          onConfirm={(kept) => step(() => api.checkinConfirm({ version, ...kept }))}
        />
      );
    }
    // Both forms of onChange end in one updater here. The default matters for the first change,
    // when nothing is kept yet and the function would otherwise get undefined.
    return (
      <CheckinQuestions
        {...{ view, draft, busy, error }}
        onChange={(next) =>
          setDraft((was = blank) => (next instanceof Function ? next(was) : next))
        }
        onAnswer={(answer) => step(() => api.checkinAnswer(answer))}
        onSnooze={() => step(() => api.checkinSnooze())}
        onSkip={() => step(() => api.checkinSkip())}
      />
    );
  }

  return (
    <>
      <header className="ci-head">
        <AssistantAvatar />
        <div>
          <h1>{c('today')}</h1>
          <p className="app-note">{dates.long(view.day)}</p>
        </div>
      </header>
      <Card className="ci-card">{content()}</Card>
    </>
  );
}

function Recorded({ view: { summary, actions } }: { view: CheckinToday }) {
  const { c } = useCheckinText();
  return (
    <>
      <Callout tone="success">
        <strong>{c('answered')}</strong> {c('answeredLead')}
      </Callout>
      {summary && <p className="ci-words">{summary}</p>}
      <CheckinResults lines={actions} />
    </>
  );
}

/**
 * Narrows the type as well: once answered is handled, content() can use the remaining status
 * directly as a text key.
 */
function isClosed(status: CheckinToday['status']): status is 'answered' | 'skipped' | 'missed' {
  return status === 'answered' || status === 'skipped' || status === 'missed';
}
