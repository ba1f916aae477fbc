/*
 * Shows a campaign as rows of which at most one is open, with the send bar above and the checks
 * below. The draft, the typed send time and the check result live in separate hooks; on each
 * render they are combined into the journey, from which the rows take their state and the bar its
 * list of what is missing. Opening another row settles the draft first, closing one gives its
 * edits up, and saving closes it after success. The open row is also kept per campaign, so that it
 * can be opened again on a later visit.
 */
import { useRef, useState } from 'react';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useMay } from '#core/session/workspace.tsx';
import type { CampaignViewProps } from '#mail/campaigns/detail/campaign-detail.tsx';
import {
  CAMPAIGN_ROWS,
  type CampaignRow,
  campaignJourney,
  missingRows,
  rowForStep,
  rowState,
  rowTitle,
} from '#mail/campaigns/readiness/readiness-rules.ts';
import { MailBackLink } from '#mail/kit/back-link.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { WizardRow } from './rows/wizard-row.tsx';
import { ChecksCard } from './sending/checks-card.tsx';
import { SendBar } from './sending/send-bar.tsx';
import { TestSendDialog } from './sending/test-send-dialog.tsx';
import { useLeavingUnscheduled } from './sending/use-leaving-unscheduled.tsx';
import { type ShownDesigns, useStarting } from './sending/use-starting.tsx';
import { isScheduledFor, sendInstant } from './timing-rules.ts';
import { useCampaignDraft } from './use-campaign-draft.ts';
import { usePreSendChecks } from './use-pre-send-checks.ts';
import { useSendTime } from './use-send-time.ts';
import { useWizardText } from './wizard-texts.ts';
import './wizard.css';

interface CampaignWizardProps extends CampaignViewProps {
  /** Of the way to sending: its row is open at first. */
  initialStep: number | undefined;
}

/** Prepares a campaign row by row, until nothing is missing and it can be sent. */
export function CampaignWizard({ initialStep, ...page }: CampaignWizardProps) {
  const { campaign } = page;
  const { t } = useWizardText();
  const may = useMay();
  const mayEdit = may('marketing.update');
  // A row that is open already stays, for the sake of what is typed there.
  const mayOpen = mayEdit && !campaign.archived;
  const mayApprove = may('marketing.approve');
  const state = useCampaignDraft(page);
  const checks = usePreSendChecks(campaign);
  const [lastRow, keepRow] = useKeptState<CampaignRow>(`campaign/${campaign.id}/row`);
  // Runs once, on the first render; a later change of `initialStep` moves no row.
  const [openRow, setOpenRow] = useState(() => {
    // Who comes back from the editor sees the design as it will be sent: only a closed row shows it.
    const isDesigned = lastRow === 'design' && !state.isDirty;
    // NaN stands for no step and matches no row. A step without a row, such as 10, likewise falls
    // back to the row kept from before, except for a design row without unsaved edits, which
    // starts closed.
    return rowForStep(initialStep ?? Number.NaN) ?? (isDesigned ? undefined : lastRow);
  });
  const [isTesting, setIsTesting] = useState(false);
  const time = useSendTime(campaign);
  // A ref, since noting which version was shown needs no new render.
  const shownDesigns = useRef<ShownDesigns>({});
  const { draft } = state;
  // Null until date and time are valid; the journey, the start, the leaving question and the rows
  // share this one value, so they cannot disagree within a render.
  const instant = sendInstant(draft, time.when);
  const journey = campaignJourney({
    draft,
    result: checks.result,
    mayApprove,
    instant,
  });
  const starting = useStarting({
    ...page,
    // Stands after the spread of `page`, otherwise the page's own handler would replace it. The
    // typed time follows the changed campaign before the page hears of it.
    onChange(changed) {
      time.follow(changed);
      page.onChange(changed);
    },
    draft,
    instant,
    settle: state.settleAsShown,
    // While the design row is open, no design counts as shown. Being a function, it reads the ref
    // when called, not when rendered.
    shownDesigns: () => (openRow === 'design' ? {} : shownDesigns.current),
  });

  const missing = missingRows(journey);
  // Ready to be scheduled, but not scheduled: approval is there, no row is missing, the checks
  // passed and the time lies ahead. A missing instant parses to NaN, which is never greater than
  // now, so it gives false.
  const isForgotten =
    mayApprove &&
    campaign.status !== 'scheduled' &&
    missing.length === 0 &&
    checks.result?.ok &&
    Date.parse(instant ?? '') > Date.now();
  const leaving = useLeavingUnscheduled({
    draft,
    forgotten: isForgotten ? instant : null,
    starting,
  });
  const standing = useRef<HTMLParagraphElement>(null);

  // Keeps the row and opens it together, so the kept one matches the one on screen. Without a row
  // it clears both.
  function show(row?: CampaignRow) {
    keepRow(row);
    setOpenRow(row);
  }
  /** Once it is saved, another may stand open already. */
  function close(saved: CampaignRow | undefined) {
    // Compares with the row that is open when the update is applied. If settings was saved while
    // design got opened, design stays.
    const unlessOther = (now: CampaignRow | undefined) => (now === saved ? undefined : now);
    keepRow(unlessOther);
    setOpenRow(unlessOther);
  }
  /** What was typed in the row before is saved; when that fails, it stays open and says why. */
  async function open(row?: CampaignRow) {
    // The discard comes after a successful settle; before it, it would throw away what is to be
    // saved. A step without a row, as from the checks card, saves and then closes the open row.
    if (!(await state.settle())) return;
    state.discard();
    show(row);
  }
  // Closes without saving. The typed time is held outside the draft, so the settings row has to
  // drop it separately.
  function giveUp() {
    state.discard();
    if (openRow === 'settings') time.forget();
    show();
  }
  async function saveRow() {
    // For a campaign that is scheduled already, a new time in the settings row means scheduling it
    // again, not just storing the draft. That needs a valid instant and the permission to approve.
    const isMoved =
      openRow === 'settings' && campaign.status === 'scheduled' && instant && mayApprove;
    // With the time unchanged, the ordinary save below handles the other settings. If scheduling
    // fails, the row stays open and shows the error of `starting`.
    if (isMoved && !isScheduledFor(campaign, instant)) {
      if (await starting.schedule()) close(openRow);
      return;
    }
    // Edits are looked for after the save, so the row stays open if something is still unsaved by
    // then.
    if (!(await state.save()) || state.hasEdits()) return;
    if (time.isOvertaken) time.forget();
    // The button that schedules stands far above.
    if (openRow === 'settings' && instant) standing.current?.focus();
    close(openRow);
  }

  return (
    <MailPage
      title={<bdi>{campaign.name}</bdi>}
      actions={<MailBackLink to="campaigns" onClick={leaving.onBack} />}
    >
      <SendBar
        {...page}
        draft={draft}
        instant={instant}
        starting={starting}
        standing={standing}
        // An open row shows it itself.
        saveProblem={!openRow && <FormProblem form={state} />}
        missing={missing.map((row) => t(rowTitle(row)))}
        checks={checks}
        onTest={mayOpen ? () => setIsTesting(true) : undefined}
      />
      {!mayEdit && <Callout>{t('readOnlyCampaign')}</Callout>}
      {campaign.archived && <Callout tone="warning">{t('archivedCampaign')}</Callout>}
      <Card flush className="mail-campaign-rows">
        {CAMPAIGN_ROWS.map((row) => (
          <WizardRow
            key={row}
            row={row}
            step={rowState(row, journey)}
            campaign={campaign}
            state={state}
            timing={{ ...time, instant }}
            eligible={checks.result?.audience?.eligible}
            busy={state.busy || starting.busy}
            problem={row === 'settings' && <InlineError error={starting.error} />}
            isOpen={mayEdit && openRow === row}
            mayEdit={mayOpen}
            onDesignShown={(templateId, version) => {
              // Keeps the latest shown version for each template; the entries of other templates
              // stay.
              shownDesigns.current = { ...shownDesigns.current, [templateId]: version };
            }}
            onOpen={() => void open(row)}
            onClose={giveUp}
            onSave={() => void saveRow()}
          />
        ))}
      </Card>
      <ChecksCard
        campaignId={campaign.id}
        checks={checks}
        onStep={mayOpen ? (step) => void open(rowForStep(step)) : undefined}
      />
      {isTesting && <TestSendDialog campaignId={campaign.id} onClose={() => setIsTesting(false)} />}
      {leaving.question}
    </MailPage>
  );
}
