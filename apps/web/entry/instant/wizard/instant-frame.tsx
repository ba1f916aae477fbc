/*
 * Lays out a step of the wizard: the step list and the back button above the title, the preview at
 * the side, a link to sign-in on top. The steps pass in their own texts and content, and the step
 * name decides the width, the focus and the marked entry in the list.
 */
import type { ReactNode } from 'react';
import { Link } from 'react-router';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { INSTANT_STEPS, type InstantStep } from '#entry/instant/sandbox-store.ts';
import { BackLabel } from '#entry/parts/back-label.tsx';
import { StepList } from '#entry/parts/step-list.tsx';
import { useStepFocus } from '#entry/parts/use-step-focus.ts';
import { INSTANT_STEP_LABELS } from './instant-labels.ts';

interface InstantFrameProps {
  step: InstantStep;
  title: string;
  lead: string;
  preview: ReactNode;
  /**
   * Left out by the first step, which then has no back button.
   */
  onBack?(): void;
  children: ReactNode;
}

export function InstantFrame({ step, preview, onBack, ...page }: InstantFrameProps) {
  const { t } = useFirstStepsText();
  // Built in the order of INSTANT_STEPS, because the current entry is found by its index there:
  // "questions" gives 2.
  const labels = INSTANT_STEPS.map((each) => t(INSTANT_STEP_LABELS[each]));
  return (
    <EntryLayout
      {...page}
      wide={step === 'template'}
      titleRef={useStepFocus(step)}
      aside={preview}
      topLink={
        <Link className="vk-btn vk-btn-tertiary" to="/sign-in">
          {t('signIn')}
        </Link>
      }
      beforeTitle={
        <>
          <StepList labels={labels} current={INSTANT_STEPS.indexOf(step)} />
          {onBack && (
            <Button variant="ghost" onClick={onBack}>
              <BackLabel />
            </Button>
          )}
        </>
      }
    />
  );
}
