/*
 * Lists the runs of one automation page by page, with buttons to pause, resume or cancel a run and
 * a log of its steps. A button in RunActions reports its act to actOn, which calls the api method
 * of that name and then reloads the list. The list keeps the id of the one open run; it marks the
 * row and mounts RunStepLog below the table.
 */
import { useState } from 'react';
import type { AutomationRun } from '#contracts/mail/automations/automations.ts';
import { useAction } from '#core/async/use-action.ts';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { describeAutomationError, useAutomationText } from '#mail/automations/automation-texts.ts';
import { useAutomationsApi } from '#mail/automations/automations-api.ts';
import { useRecordColumns } from '#mail/kit/record-columns.tsx';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { type RunAct, RunActions } from './run-actions.tsx';
import { useRunError } from './run-error.ts';
import { RunStepLog } from './run-step-log.tsx';

/**
 * How many runs one request asks for; LoadMore fetches the next ones by cursor. Sixty runs would
 * take three requests, of 25, 25 and 10.
 */
const PAGE_SIZE = '25';

export function AutomationRunList({ automationId }: { automationId: string }) {
  const { t } = useAutomationText();
  const api = useAutomationsApi();
  const runs = useCursorPages(
    (cursor) => api.runs(automationId, { limit: PAGE_SIZE, cursor }),
    [api, automationId],
  );
  const { reload } = runs.resource;
  // One action state serves the whole list. While an action is busy the act buttons are disabled
  // in each row, and its error stands above the table, not in the row it came from.
  const { run, busy, error } = useAction({
    describe: describeAutomationError,
  });
  const columns = useRunColumns();
  const { ask, dialog } = useConfirm();
  // At most one run is open: its own button closes it again, and another row's button moves the
  // log there. The log takes this id as its key, so that it is mounted afresh for another run.
  const [openId, setOpenId] = useState<string | null>(null);

  // Pausing and resuming start at once, while cancelling asks first, with the email address to
  // show whose run it is. The reload hangs on finally, so it follows a refusal as well as a
  // success, and the refusal still reaches run, which describes it.
  function actOn({ id, email }: AutomationRun, act: RunAct) {
    // Runs go on by themselves, so that a refused action has met another state than the list shows.
    const start = () => void run(() => api[act](automationId, id).finally(reload));
    if (act !== 'cancelRun') return start();
    ask({ title: t('runCancel'), lead: email, confirm: t('runCancel'), danger: true }, start);
  }

  return (
    <Card title={t('runs')}>
      <InlineError error={error} />
      <ResourceView resource={runs.resource} keep>
        {() => (
          <DataTable
            label={t('runs')}
            rows={runs.items}
            columns={columns}
            currentId={openId ?? undefined}
            rowActions={(one) => (
              <RunActions
                run={one}
                busy={busy}
                isOpen={one.id === openId}
                onOpen={() => setOpenId(one.id === openId ? null : one.id)}
                onAct={(act) => actOn(one, act)}
              />
            )}
            empty={<p className="app-note">{t('noRuns')}</p>}
          />
        )}
      </ResourceView>
      <LoadMore pager={runs} label={t('loadMore')} />
      {openId && <RunStepLog key={openId} automationId={automationId} runId={openId} />}
      {dialog}
    </Card>
  );
}

function useRunColumns(): TableColumn<AutomationRun>[] {
  const { t } = useAutomationText();
  const errorText = useRunError();
  const { email, time } = useRecordColumns();
  return [
    email,
    {
      key: 'status',
      label: t('status'),
      // The last error is shown beside whatever status the run has, for lastError alone decides.
      // It holds a code, which useRunError turns into a text.
      render: ({ status, lastError }) => (
        <>
          <MailStatusChip value={status} />
          {lastError && <small className="app-note"> {errorText(lastError)}</small>}
        </>
      ),
    },
    { key: 'step', label: t('step'), render: ({ currentStep }) => currentStep ?? '—' },
    time('waitUntil', t('waitingUntil')),
    time('enteredAt', t('entered')),
    time('exitedAt', t('exitedAt')),
  ];
}
