/*
 * Draws one row of the campaign wizard, closed with a summary and preview or open with a form. The
 * parent owns whether a row is open, the draft and the saving; the row reports clicks through
 * callbacks. The state of the journey step picks the icon and the reason shown in the header.
 * Focus is moved to the heading when a row opens, and on closing only if it would otherwise be
 * lost.
 */
import { Check, Circle, CircleAlert, LoaderCircle, X } from 'lucide-react';
import { type ReactNode, useEffect, useRef } from 'react';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { SaveButton } from '#core/kit/forms/save-button.tsx';
import { Button, IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import {
  type CampaignRow,
  type JourneyStep,
  rowTitle,
} from '#mail/campaigns/readiness/readiness-rules.ts';
import type { WallTime } from '#mail/campaigns/wizard/timing-rules.ts';
import type { CampaignDraftState } from '#mail/campaigns/wizard/use-campaign-draft.ts';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { RowEditor } from './row-editor.tsx';
import { RowPreview, useRowSummary } from './row-summary.tsx';

/**
 * The wall time is what the user picked, without a zone. The instant is the moment it stands for,
 * and null while there is none.
 */
export interface TimingState {
  when: WallTime;
  setWhen(when: WallTime): void;
  isOvertaken: boolean;
  instant: string | null;
}

export interface WizardRowProps {
  row: CampaignRow;
  step: JourneyStep;
  campaign: Campaign;
  state: CampaignDraftState;
  timing: TimingState;
  /** Of the chosen audience, once it was counted. */
  eligible: number | undefined;
  /** While it is saved, or its schedule moved. */
  busy: boolean;
  /** Why the schedule could not be moved. */
  problem: ReactNode;
  isOpen: boolean;
  /**
   * Decides whether a closed row offers the button that opens it.
   */
  mayEdit: boolean;
  /**
   * Called by the preview with the template and the version that was shown. As the preview is
   * drawn in closed rows only, no report comes while the design is being edited.
   */
  onDesignShown(templateId: string, version: number): void;
  onOpen(): void;
  onClose(): void;
  onSave(): void;
}

/**
 * Typed over all step states, so a new state does not compile until it has an icon.
 */
const MARKS: Record<JourneyStep['state'], ReactNode> = {
  done: <Check />,
  missing: <CircleAlert />,
  pending: <LoaderCircle />,
  optional: <Circle />,
};

export function WizardRow(props: WizardRowProps) {
  const { row, step, isOpen, mayEdit, onOpen, onClose } = props;
  const { t } = useWizardText();
  const title = t(rowTitle(row));
  // Computed for open rows too, although only closed ones show it, because it contains hooks and
  // must run on each render.
  const summary = useRowSummary(props);
  // Holds the template id itself when there is one, not just true, and so can be compared with the
  // stored id on the next line.
  const hasTemplate = row === 'design' && props.state.draft.templateId;
  // With 't1' stored and 't2' in the draft, the row says that the design is not saved, and this
  // takes the place of the step's own reason.
  const isUnsaved = hasTemplate && hasTemplate !== props.campaign.templateId;
  const reason = isUnsaved ? t('designNotSaved') : step.reason && t(step.reason);
  // Chooses between the words add and edit. The design row has no summary even with a template, so
  // the template is checked separately; otherwise a chosen design would still read as new.
  const isNew = step.state === 'missing' && !summary && !hasTemplate;
  return (
    <section className="mail-campaign-row" aria-label={title} data-state={step.state}>
      <header>
        <span role="img" aria-label={t(`journeyState_${step.state}`)}>
          {MARKS[step.state]}
        </span>
        <div>
          <h2 ref={useRowFocus(isOpen)} tabIndex={-1}>
            {title}
          </h2>
          {!isOpen && <p>{summary || reason}</p>}
          {!isOpen && summary && step.state === 'missing' && <p className="app-note">{reason}</p>}
        </div>
        {isOpen && <IconButton label={t('close')} icon={<X />} onClick={onClose} />}
        {!isOpen && mayEdit && (
          <SecondaryButton
            size="sm"
            aria-label={`${t(isNew ? 'add' : 'edit')}: ${title}`}
            onClick={onOpen}
          >
            {t(isNew ? 'add' : 'edit')}
          </SecondaryButton>
        )}
      </header>
      {!isOpen && <RowPreview {...props} />}
      {isOpen && <OpenRow {...props} />}
    </section>
  );
}

/** Leads to a row that opens: the button that was pressed may stand far below, or is gone now. */
function useRowFocus(isOpen: boolean) {
  const heading = useRef<HTMLHeadingElement>(null);
  const wasOpen = useRef(false);
  useEffect(() => {
    // When the focused element is removed, as the save button is on closing, browsers let focus
    // fall back to the body.
    const isLost = document.activeElement === document.body;
    // A row that closes while focus is elsewhere, for example in another row just opened, must not
    // pull it back. A row that is closed from the start does nothing, since wasOpen is still
    // false. The heading can take focus only because of its tabIndex of -1.
    if (isOpen || (wasOpen.current && isLost)) heading.current?.focus();
    wasOpen.current = isOpen;
  }, [isOpen]);
  return heading;
}

function OpenRow(props: WizardRowProps) {
  const { t } = useWizardText();
  const { state, onClose, onSave } = props;
  return (
    <form
      className="app-form"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and reload the page, losing the
        // draft held in memory.
        event.preventDefault();
        onSave();
      }}
    >
      <RowEditor {...props} />
      <FormProblem form={state} />
      {props.problem}
      <div className="mail-campaign-save">
        <span className="app-note" role="status">
          {state.isSaved && t('saved')}
        </span>
        <Button onClick={onClose}>{t('cancel')}</Button>
        <SaveButton busy={props.busy} />
      </div>
    </form>
  );
}
