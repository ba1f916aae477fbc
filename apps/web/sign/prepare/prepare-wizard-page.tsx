/*
 * Runs the wizard that prepares an envelope for sending, from its documents to the review. The
 * page loads the draft, and the wizard shares one draft object among its steps, which change it
 * through call, settings and fields. Moving on, leaving and sending go through useSteps, which
 * first checks the fields on the page, then adds what is typed but not yet added where that
 * applies, and only then saves or sends. An envelope that is no longer a draft is not edited here:
 * unsaved work is shown once more, otherwise the page redirects to the document list.
 */
import { Check, ChevronLeft, Send } from 'lucide-react';
import { type RefObject, useRef, useState } from 'react';
import { Navigate, useParams } from 'react-router';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { Envelope } from '#contracts/sign/sign.ts';
import { reveal } from '#core/browser/reveal.ts';
import { useWizardFocus } from '#core/browser/use-wizard-focus.ts';
import { leadsToProblem } from '#core/kit/forms/form.tsx';
import { AsideNote, ReloadButton } from '#core/kit/forms/form-problem.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useKeptFocus } from '#core/kit/forms/use-kept-focus.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import {
  PREPARE_STEPS,
  type PrepareStep,
  type Readiness,
  readinessOf,
} from '#rules/sign/ready-to-send-rules.ts';
import { EnvelopeStatusBadge } from '#sign/kit/status-badges.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { SentMeanwhile } from './sent-meanwhile.tsx';
import { DocumentsStep } from './steps/documents-step.tsx';
import { FieldsStep } from './steps/fields-step.tsx';
import { RecipientsStep, ROUTING } from './steps/recipients-step.tsx';
import { ReviewStep } from './steps/review-step.tsx';
import { type StepRest, useDraft } from './use-draft.ts';
import { type DraftSource, useDraftSource } from './use-draft-source.ts';
import './prepare-wizard.css';

type Draft = ReturnType<typeof useDraft>;

/**
 * The key gives each envelope a wizard of its own, so state such as cameToEdit starts anew when
 * the address names another one.
 */
export function Prepare() {
  const { envelopeId = '' } = useParams();
  const source = useDraftSource(envelopeId);
  return (
    <Page className="sign-wizard">
      <ResourceView resource={source.resource} keep>
        {(loaded) => <Wizard key={loaded.id} loaded={loaded} source={source} />}
      </ResourceView>
    </Page>
  );
}

function Wizard({ loaded, source }: { loaded: Envelope; source: DraftSource }) {
  const { s } = useSignText();
  const { organizationId } = useWorkspace();
  const draft = useDraft(loaded, source);
  const { detail, settings, fields, call, error } = draft;
  // A change of the routing does not count as busy here, so the steps and the header stay usable
  // while it runs. Every other call disables the whole fieldset.
  const busy = draft.busy && draft.busyKey !== ROUTING;
  // The fieldset around the steps, also searched for problem fields before a step is left.
  const body = useRef<HTMLFieldSetElement>(null);
  const { step, rest, goTo, exit, send } = useSteps(draft, body);
  // Disabling a fieldset disables the control in focus too, so the focus is looked after across
  // busy spells.
  const keptFocus = useKeptFocus(busy);
  // A draft that was only shared is shown in the panel. A right lost later leaves the work standing.
  const [cameToEdit] = useState(loaded.actions.includes('edit'));

  // Checked before the redirect below, which would otherwise take the unsaved work off the screen.
  // Once nothing is unsaved any more, the next render reaches that redirect.
  if (detail.status !== 'draft' && (settings.isDirty || draft.hasChangedFields)) {
    const { message } = settings.values;
    return <SentMeanwhile sent={detail} message={message} onShow={draft.drop} />;
  }
  // Replaces the history entry, so going back does not land on this page and redirect again.
  if (detail.status !== 'draft' || !cameToEdit) {
    const list = encoded`/sign/documents?envelope=${detail.id}`;
    return <Navigate replace to={companyHomePath(organizationId) + list} />;
  }

  // Worked out from the fields as they stand here, including those not yet saved. The step ticks,
  // the review and the send button all share this one result.
  const readiness = readinessOf(detail, fields);
  const stepProps = { detail, busy, call, rest };
  const actions = (
    <>
      <EnvelopeStatusBadge status={detail.status} />
      <SecondaryButton icon={<ChevronLeft className="vk-mirror" />} disabled={busy} onClick={exit}>
        {s('toDocuments')}
      </SecondaryButton>
    </>
  );
  return (
    <>
      <PageHeader
        eyebrow={<bdi dir="ltr">{detail.reference}</bdi>}
        title={<bdi>{detail.title}</bdi>}
        actions={actions}
      />
      <fieldset ref={body} className="sign-wizard-body" disabled={busy} {...keptFocus}>
        <StepList {...{ step, readiness, goTo }} />
        {error && <Failure draft={draft} />}
        <AsideNote aside={draft.aside} />
        {step === 'documents' && (
          <DocumentsStep
            {...stepProps}
            title={settings.values.title}
            onTitle={(title) => settings.change({ title })}
          />
        )}
        {step === 'recipients' && <RecipientsStep {...stepProps} error={error} />}
        {step === 'prepare' && (
          <FieldsStep {...{ detail, busy, fields }} onChange={draft.setFields} />
        )}
        {step === 'review' && (
          <ReviewStep
            {...stepProps}
            {...{ fields, readiness }}
            settings={settings.values}
            onEdit={settings.change}
          />
        )}
        <WizardFoot {...{ step, readiness, goTo, draft, send }} />
      </fieldset>
    </>
  );
}

/** Every way out of a step saves it first, and ends there if that fails. */
function useSteps({ detail, save, send }: Draft, body: RefObject<HTMLFieldSetElement | null>) {
  const { go } = useWorkspace();
  const { language } = useSignText();
  const rest = useRef<StepRest>(null);
  // Whoever left by a link goes on where they were.
  const [step = 'documents', setStep] = useKeptState<PrepareStep>(`envelope/${detail.id}/step`);
  // Whoever has typed a recipient or a wish for a file means it to go along.
  const withRest = () => (rest.current ? rest.current.add() : detail);
  // Typed input that a field reports as a problem blocks every way out. Where there is one,
  // leadsToProblem returns true and nothing is saved.
  const isUnread = () => body.current !== null && leadsToProblem(body.current);
  return {
    step,
    rest,
    // Only a move onward adds the rest: from the second step to the fourth it does, from the
    // fourth to the second it does not. The envelope that add gives back is passed to save,
    // because the detail of this render does not yet hold the addition. The step changes last, so
    // a failure at any point leaves the user where they were.
    async goTo(next: PrepareStep) {
      if (next === step || isUnread()) return;
      const isOnward = PREPARE_STEPS.indexOf(next) > PREPARE_STEPS.indexOf(step);
      const envelope = isOnward ? await withRest() : detail;
      if (envelope && (await save(envelope))) setStep(next);
    },
    // Adds the rest first, so that a request typed on this step is part of what is sent. A failed
    // add ends here without sending.
    async send() {
      if (isUnread()) return;
      const envelope = await withRest();
      if (envelope) await send(language, envelope);
    },
    // Saves without adding the rest. The kept step is cleared only after the save, so the next
    // visit starts at the documents, while leaving by a link keeps the step.
    async exit() {
      if (isUnread() || !(await save())) return;
      setStep(undefined);
      go('sign/documents');
    },
  };
}

interface StepListProps {
  step: PrepareStep;
  readiness: Readiness;
  goTo(step: PrepareStep): void;
}

/**
 * Any step can be clicked, complete or not; goTo decides whether the move happens. Completeness
 * only affects the tick.
 */
function StepList({ step, readiness, goTo }: StepListProps) {
  const { s } = useSignText();
  const list = useRef<HTMLOListElement>(null);
  useWizardFocus(list, step);
  return (
    <ol ref={list} className="sign-steps" aria-label={s('newRequest')}>
      {PREPARE_STEPS.map((one, index) => {
        // The current step shows its number even when it is complete, and the tick appears once
        // another step is open.
        const isTicked = readiness.complete[one] && one !== step;
        return (
          <li key={one}>
            <button
              type="button"
              aria-current={one === step ? 'step' : undefined}
              data-complete={isTicked}
              onClick={() => goTo(one)}
            >
              <i aria-hidden="true">{isTicked ? <Check /> : index + 1}</i>
              <span>{s(`step_${one}`)}</span>
            </button>
          </li>
        );
      })}
    </ol>
  );
}

/**
 * Brings itself into view when it appears, since the failing button may be far below it. Reloading
 * is offered only for a conflict, where repeating the same save would not help.
 */
function Failure({ draft }: { draft: Draft }) {
  const { s } = useSignText();
  return (
    <div ref={reveal} className="sign-wizard-failure">
      <InlineError error={draft.error} />
      {draft.hasConflict && <ReloadButton onClick={draft.catchUp}>{s('reloadDraft')}</ReloadButton>}
    </div>
  );
}

/**
 * The button for saving the draft appears only while there are changed fields. It saves in place
 * and does not change the step.
 */
function WizardFoot(props: StepListProps & { draft: Draft; send(): void }) {
  const { step, readiness, goTo, draft, send } = props;
  const { s } = useSignText();
  const index = PREPARE_STEPS.indexOf(step);
  // Past either end the entry is undefined: index 0 gives no Back button, and the last step gives
  // Send in place of Next. Their different keys make React swap the button instead of turning Next
  // into Send in place.
  const [previous, next] = [PREPARE_STEPS[index - 1], PREPARE_STEPS[index + 1]];
  return (
    <div ref={keepFocusInList} className="sign-wizard-foot">
      <span className="app-note">{s('stepOf', { n: index + 1, total: PREPARE_STEPS.length })}</span>
      {previous && <SecondaryButton onClick={() => goTo(previous)}>{s('back')}</SecondaryButton>}
      {draft.hasChangedFields && (
        <SecondaryButton onClick={() => draft.save()}>
          {s(draft.busy ? 'saving' : 'saveDraft')}
        </SecondaryButton>
      )}
      {next ? (
        <PrimaryButton key="next" onClick={() => goTo(next)}>
          {s('next')}
        </PrimaryButton>
      ) : (
        <PrimaryButton key="send" icon={<Send />} disabled={!readiness.isSendable} onClick={send}>
          {s(draft.busyKey === 'send' ? 'sending' : 'sendNow')}
        </PrimaryButton>
      )}
    </div>
  );
}
