/*
 * Shows the widget designer in a drawer, with the column of steps beside a preview and the actions
 * in the footer. One design object feeds the steps, the preview and the footer, so an edit is seen
 * by all of them. A save or publish from the footer first passes through attempt, and closing
 * passes through close, which asks before unsaved work is lost. Moving to another step can also
 * switch the scene of the preview.
 */
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { SupportWidget } from '#contracts/support/widget.ts';
import { AsideNote } from '#core/kit/forms/form-problem.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { LevelIcon } from '#support/settings/kit/level-icon.tsx';
import { SettingsErrorLine, SettingsNotice } from '#support/settings/kit/lines.tsx';
import type { SettingsLookups } from '#support/settings/kit/settings-lookups.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import type { PreviewScene } from '#support/settings/widgets/model/preview-config.ts';
import {
  type EditorStep,
  WIDGET_EDITOR_STEPS,
  widgetStepProblems,
} from '#support/settings/widgets/model/widget-problems.ts';
import { WidgetPreview } from '#support/settings/widgets/preview/widget-preview.tsx';
import { ExperienceStep } from './experience-step.tsx';
import { IdentityStep } from './identity-step.tsx';
import { LauncherStep } from './launcher-step.tsx';
import { OperationStep, PrivacyStep } from './operation-steps.tsx';
import { PublishStep } from './publish-step.tsx';
import { type DesignOutcomes, useWidgetDesign, type WidgetDesign } from './use-widget-design.ts';

/**
 * Gives each step its component. They are all rendered with design and lookups, and a component
 * takes what it needs; a step listed in WIDGET_EDITOR_STEPS needs an entry here.
 */
const STEP_FIELDS = {
  identity: IdentityStep,
  launcher: LauncherStep,
  experience: ExperienceStep,
  operation: OperationStep,
  privacy: PrivacyStep,
  publish: PublishStep,
};

interface WidgetEditorProps extends DesignOutcomes {
  /** Null for a new one. */
  widget: SupportWidget | null;
  lookups: SettingsLookups;
  onClose(): void;
}

/**
 * The callbacks left after onClose form the DesignOutcomes, which go to the design unchanged;
 * leave also uses onChanged.
 */
export function WidgetEditor({ widget, lookups, onClose, ...outcomes }: WidgetEditorProps) {
  const { sa } = useSupportAdminText();
  const design = useWidgetDesign(widget, outcomes);
  const { saved, settings, isDirty, action } = design;
  const [scene, setScene] = useState<PreviewScene>('home');
  const body = useRef<HTMLDivElement>(null);
  const confirm = useConfirm();
  const isBusy = action.busy;

  // Sends only if no field is marked invalid and the settings pass the check. Otherwise the first
  // marked field in document order gets the focus, which also makes its step the current one. If
  // the check fails without a marked field, nothing is sent.
  function attempt(send: () => void) {
    // flushSync makes React render the problems before the next line looks for them. Without it
    // the marks of a first attempt would not be in the document yet, and there would be nothing to
    // focus.
    const isSound = flushSync(design.check);
    // A website's name that was refused stands only in its field, and would be dropped unseen.
    const refused = body.current?.querySelector<HTMLElement>('[aria-invalid=true]');
    if (refused) refused.focus();
    else if (isSound) send();
  }

  /** What seemed to fail may have been saved: the list has to show it. */
  function leave() {
    design.discard();
    if (action.error) outcomes.onChanged();
    onClose();
  }

  // Serves both the cancel button and the drawer's own closing. It leaves at once when nothing is
  // typed and nothing is set aside; otherwise leave runs only after the confirmation.
  function close() {
    if (!isDirty && !design.aside) return leave();
    const question = { title: sa('unsavedChanges'), lead: sa('designerLeaveLead'), danger: true };
    confirm.ask({ ...question, confirm: sa('discardChanges'), cancel: sa('keepEditing') }, leave);
  }

  /** The launcher and the open chat are never in one scene. */
  function showStep(step: EditorStep) {
    // Leaving the launcher step resets the scene only if the launcher is still shown. A scene
    // picked by hand, such as 'offline', therefore survives a move between the other steps.
    if (step === 'launcher') setScene('launcher');
    else if (scene === 'launcher') setScene('home');
  }

  // A draft can be saved only for an existing widget with changes. The main button creates a new
  // widget, even with untouched defaults, but for a saved one it needs a waiting draft or typed
  // changes, as there would be nothing to publish.
  const footer = (
    <>
      <div className="supw-outcome">
        <SettingsErrorLine error={action.error} />
        <AsideNote aside={design.aside} />
        <SettingsNotice message={action.notice} />
      </div>
      <SecondaryButton onClick={close}>{sa('cancel')}</SecondaryButton>
      {saved && (
        <SecondaryButton disabled={isBusy || !isDirty} onClick={() => attempt(design.saveDraft)}>
          {sa(action.busyKey === 'draft' ? 'saving' : 'saveDraft')}
        </SecondaryButton>
      )}
      <PrimaryButton
        disabled={isBusy || (saved !== null && !saved.draft && !isDirty)}
        onClick={() => attempt(saved ? design.publish : design.create)}
      >
        {action.busyKey === 'publish' ? sa('saving') : sa(saved ? 'publish' : 'create')}
      </PrimaryButton>
    </>
  );
  return (
    <Drawer
      title={sa(saved ? 'editWidget' : 'newWidget')}
      actions={saved?.draft && <Chip tone="warning">{sa('draftPending')}</Chip>}
      size="xl"
      closeLabel={sa('ibClose')}
      footer={footer}
      onClose={close}
    >
      <div ref={body} className="supw-designer">
        <Steps {...{ design, lookups }} onStep={showStep} />
        <WidgetPreview {...{ settings, saved, scene }} onScene={setScene} />
      </div>
      {confirm.dialog}
    </Drawer>
  );
}

interface StepsProps {
  design: WidgetDesign;
  lookups: SettingsLookups;
  onStep(step: EditorStep): void;
}

/**
 * All steps are in the document at once and the navigation merely moves between them. This lets
 * attempt find an invalid field in any step, not just the current one.
 */
function Steps({ design, lookups, onStep }: StepsProps) {
  const { sa } = useSupportAdminText();
  const [current, setCurrent] = useState<EditorStep>('identity');
  const column = useRef<HTMLDivElement>(null);
  // Null before the first attempt to save, so no step carries an error mark until then.
  const flagged = design.problems && widgetStepProblems(design.problems);

  // React's onFocus bubbles, so this runs for each field focused inside a section. Comparing with
  // the current step keeps a move between two fields of one step from changing the scene.
  function enter(step: EditorStep) {
    if (step !== current) onStep(step);
    setCurrent(step);
  }

  // Does not set the current step itself: focusing the section fires its onFocus, which calls
  // enter. The section can take focus from code through its tabIndex of -1, and preventScroll
  // keeps the focus from moving the view again.
  function goTo(step: EditorStep) {
    const section = column.current?.querySelector<HTMLElement>(`[data-step=${step}]`);
    section?.scrollIntoView({ block: 'start' });
    section?.focus({ preventScroll: true });
  }

  return (
    <div ref={column} className="supw-steps">
      <nav aria-label={sa('designerSteps')}>
        {WIDGET_EDITOR_STEPS.map((step, index) => (
          <button
            key={step}
            type="button"
            aria-current={step === current && 'step'}
            onClick={() => goTo(step)}
          >
            <span className="supw-number">{index + 1}</span>
            {sa(`step_${step}`)}
            {flagged?.[step] && (
              <>
                <LevelIcon level="error" />
                <span className="vk-visually-hidden">{sa('stepHasProblem')}</span>
              </>
            )}
          </button>
        ))}
      </nav>
      {WIDGET_EDITOR_STEPS.map((step, index) => {
        // Needs the capital letter, since JSX would read a lowercase name as an HTML element.
        const Fields = STEP_FIELDS[step];
        return (
          <section
            key={step}
            className="sups-stack"
            data-step={step}
            aria-label={sa(`step_${step}`)}
            tabIndex={-1}
            onFocus={() => enter(step)}
          >
            <div>
              <h3>
                <span className="supw-number">{index + 1}</span>
                {sa(`step_${step}`)}
              </h3>
              <p className="app-note">{sa(`step_${step}_lead`)}</p>
            </div>
            <Fields {...{ design, lookups }} />
          </section>
        );
      })}
    </div>
  );
}
