/*
 * Runs the hiring wizard: it opens once the options say the workforce is ready, leads through the
 * steps and ends by creating the employee. One draft is shared by all steps; it and the position
 * are kept under fixed keys and cleared when the page is left after a successful hire. Every
 * change validates the whole draft again, and the result drives the stepper marks, the Next button
 * and the final button. After hiring, the page moves on to the new employee.
 */
import { Check, CircleAlert } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { useAiAction, useAiPaths, useHiringOptions } from '#assistant/admin/ai-hooks.ts';
import { HiringClosed } from '#assistant/admin/kit/parts.tsx';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { AiEmployee, HiringOptions } from '#contracts/assistant/ai-employees.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useWizardFocus } from '#core/browser/use-wizard-focus.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useStays } from '#core/resources/use-stays.ts';
import {
  type AiEmployeeDraft,
  type DraftIssues,
  firstIssue,
  hirePayload,
  newEmployeeDraft,
  validateEmployeeDraft,
} from '#rules/assistant/employee-draft-rules.ts';
import { HireReview } from './hire-review.tsx';
import { HIRE_STEPS } from './hire-steps.tsx';

export function HirePage() {
  const { tx } = useAiEmployeeText();
  const options = useHiringOptions();
  // The strict comparison turns options that have not loaded yet into false rather than undefined.
  const isOpen = useStays(options.data?.workforceReady === true);
  return (
    <AdminPageFrame path="ai/employees" title={tx('hireTitle')} lead={tx('hireLead')}>
      <ResourceView resource={options} keep>
        {(loaded) => loaded && (isOpen ? <HireWizard options={loaded} /> : <HiringClosed />)}
      </ResourceView>
    </AdminPageFrame>
  );
}

/**
 * Stands in wherever no position is kept, both when reading it and inside the updater. Steps count
 * from 0, while the page shows them from 1.
 */
const AT_START = { current: 0, furthest: 0 };

function HireWizard({ options }: { options: HiringOptions }) {
  const { tx } = useAiEmployeeText();
  // The initialiser runs once, so this object stays the same across renders. The check for unsaved
  // input below compares by identity, and a fresh blank on each render would make an untouched
  // draft look edited.
  const [blank] = useState(() => newEmployeeDraft(options));
  const [draft = blank, setDraft] = useKeptState<AiEmployeeDraft>('ai-employee/new');
  const [place = AT_START, setPlace] = useKeptState<typeof AT_START>('ai-employee/new/step');
  const hiring = useHiring(draft);
  const isHired = hiring.created !== undefined;
  useQuestionBeforeClosing(draft !== blank && !isHired, 'ai-employee/new');
  // Only the cleanup does any work. Clearing the draft as soon as the hire succeeds would reset
  // the review, which still shows who was hired.
  useEffect(() => {
    if (!isHired) return;
    // Once the page is left: until then it shows who was hired.
    return () => {
      setDraft(undefined);
      setPlace(undefined);
    };
  }, [isHired, setDraft, setPlace]);
  // Covers all steps at once. Next looks only at the areas of its own step, while the final button
  // needs the whole set to be empty.
  const issues = validateEmployeeDraft(draft);
  const { current } = place;
  // A kept index beyond the list falls back to the first step instead of failing.
  const { label, areas, Form } = HIRE_STEPS[current] ?? HIRE_STEPS[0];
  // Locks the stepper and the back button during the request and after it, so the draft can't be
  // edited once it has been sent.
  const isLocked = hiring.busy || isHired;
  // Merges into the latest draft rather than the one of this render, so two patches in a row both
  // survive. The first change starts from blank.
  const patch = (changes: Partial<AiEmployeeDraft>) =>
    setDraft((old = blank) => ({ ...old, ...changes }));
  // furthest never shrinks: going from step 4 back to 1 gives current 1 and furthest 4, so the
  // steps between stay reachable.
  const goTo = (index: number) =>
    setPlace(({ furthest } = AT_START) => ({
      current: index,
      furthest: Math.max(furthest, index),
    }));

  // The two main buttons have different keys, so React creates a new element for the review
  // instead of turning the Next button just pressed into the hire button.
  return (
    <div className="app-form">
      <Stepper {...place} issues={issues} isLocked={isLocked} onChoose={goTo} />
      <Card title={`${current + 1}. ${tx(label)}`}>
        <div className="aie-fields">
          {Form ? (
            <Form {...{ draft, patch, options, issues }} />
          ) : (
            <HireReview {...{ draft, options, issues }} created={hiring.created} />
          )}
          {!Form && <InlineError error={hiring.error} />}
        </div>
      </Card>
      <div className="aie-actions">
        {current > 0 && !hiring.created && (
          <SecondaryButton disabled={isLocked} onClick={() => goTo(current - 1)}>
            {tx('back')}
          </SecondaryButton>
        )}
        {Form ? (
          <PrimaryButton
            key="next"
            disabled={Boolean(firstIssue(issues, areas))}
            onClick={() => goTo(current + 1)}
          >
            {tx('next')}
          </PrimaryButton>
        ) : (
          <PrimaryButton
            key="hire"
            disabled={hiring.busy || Object.keys(issues).length > 0}
            onClick={hiring.hire}
          >
            {tx(hiring.busy ? 'working' : 'hireSaveDraft')}
          </PrimaryButton>
        )}
      </div>
    </div>
  );
}

/** Pressed again after a lost answer, it hires nobody a second time. */
function useHiring(draft: AiEmployeeDraft) {
  const api = useAssistantApi();
  const navigate = useNavigate();
  const paths = useAiPaths();
  const { run, busy, error } = useAiAction();
  const [created, setCreated] = useState<AiEmployee>();

  // Remembers the employee before navigating, so the wizard counts as hired even while it is still
  // on screen.
  function open(employee: AiEmployee) {
    setCreated(employee);
    navigate(paths.employee(employee.id));
  }

  // Once an employee is known, another press only opens it and sends no request. A failed request
  // leaves created unset, so the next press builds the payload from the draft and sends it again.
  function hire() {
    if (created) return open(created);
    const body = hirePayload(draft);
    void run(() => api.hire(body), { onDone: open });
  }
  return { hire, created, busy, error };
}

interface StepperProps {
  current: number;
  furthest: number;
  issues: DraftIssues;
  isLocked: boolean;
  onChoose(index: number): void;
}

/**
 * Steps up to the furthest one reached can be chosen, unless the wizard is locked.
 */
function Stepper({ current, furthest, issues, isLocked, onChoose }: StepperProps) {
  const { tx } = useAiEmployeeText();
  const list = useRef<HTMLOListElement>(null);
  useWizardFocus(list, current);
  return (
    <nav aria-label={tx('hireTitle')}>
      <ol ref={list} className="aie-stepper">
        {HIRE_STEPS.map(({ label, areas }, index) => {
          // Steps not reached yet show no warning, although validation already covers them. With
          // furthest at 2, a problem in the step at index 3 stays unmarked until that step is
          // opened.
          const hasProblem = index <= furthest && firstIssue(issues, areas);
          return (
            <li key={label}>
              <button
                type="button"
                aria-current={index === current ? 'step' : undefined}
                data-done={index < current || undefined}
                disabled={isLocked || index > furthest}
                onClick={() => onChoose(index)}
              >
                <i aria-hidden>{index < current ? <Check /> : index + 1}</i>
                {tx(label)}
                {hasProblem && <CircleAlert role="img" aria-label={tx('stepHasProblem')} />}
              </button>
            </li>
          );
        })}
      </ol>
    </nav>
  );
}
