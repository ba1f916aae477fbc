import { useEffect, useRef, useState } from 'react';
import { Navigate, useLocation, useNavigate, useNavigationType } from 'react-router';
import type { InstantAnswers, Sandbox } from '#contracts/accounts/instant.ts';
import { useAnswer } from '#core/async/use-answer.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { instantApi } from '#entry/instant/instant-api.ts';
import { CLAIMED_PATH, type InstantStep, sandboxStore } from '#entry/instant/sandbox-store.ts';
import { DevicesStep } from './devices-step.tsx';
import { NameStep } from './name-step.tsx';
import type { QuestionsStepProps } from './questions-step.tsx';
import { TemplateStep } from './template-step.tsx';

/** The form controls that it needs are more code than the whole first step. */
const QuestionsStep = lazyPage<'QuestionsStep', QuestionsStepProps>(
  () => import('./questions-step.tsx'),
  'QuestionsStep',
);

export function InstantStartPage() {
  const { state } = useLocation();
  const arrival = useAnswer(useSteadyCallback(() => arrive(state?.step)));
  if (!arrival) return <EntryLoading />;
  const restored = 'value' in arrival ? arrival.value : undefined;
  return restored?.claimed ? (
    <Navigate to={CLAIMED_PATH} replace />
  ) : (
    <Wizard restored={restored} />
  );
}

/** A reload, or "Back" from the office, leads to the step that stands in the history. */
async function arrive(step: InstantStep | undefined): Promise<Sandbox | undefined> {
  void instantApi.event('landing');
  const sandbox = await sandboxStore.getState().restore();
  // Whoever is known here has given their name.
  if (sandbox && step && step !== 'name') sandboxStore.setState({ step });
  const { language, setSetting } = usePreferences.getState();
  if (sandbox && sandbox.language !== language) setSetting('language', sandbox.language);
  return sandbox;
}

/** So that the browser's "Back" leads to the step before, and not away from the page. */
function useStepInHistory() {
  const step = sandboxStore((store) => store.step);
  const { state, key } = useLocation();
  const navigate = useNavigate();
  const isBackOrForward = useNavigationType() === 'POP';
  const entered = useRef(key);
  const stepHere = state?.step;
  useEffect(() => {
    if (isBackOrForward && key !== entered.current)
      sandboxStore.setState({ step: stepHere ?? 'name' });
    entered.current = key;
  }, [isBackOrForward, key, stepHere]);
  const record = useSteadyCallback(() => {
    if (step !== (stepHere ?? 'name')) navigate('', { state: { step } });
  });
  useEffect(record, [step]);
  return step;
}

/** What was typed lives here, so that it outlasts going back and forth. */
function Wizard({ restored }: { restored: Sandbox | undefined }) {
  const step = useStepInHistory();
  const [name, setName] = useState(restored?.name ?? '');
  const [answers, setAnswers] = useState<InstantAnswers>(restored?.answers ?? {});
  switch (step) {
    case 'name':
      return <NameStep name={name} onChange={setName} />;
    case 'devices':
      return <DevicesStep />;
    case 'questions':
      return <QuestionsStep answers={answers} onChange={setAnswers} />;
    case 'template':
      return <TemplateStep teamSize={answers.teamSize} />;
  }
}
