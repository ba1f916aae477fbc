/*
 * Shows whether support is ready, lists the checks that are still open and offers the repair for
 * each. The checks come from useSupportReadiness. The card hands actionsOf to the list, which
 * calls it for a row with the check and its worded reason, so buttons and links can carry that
 * reason as their description. A reroute runs through the settings action, stores its result for
 * the notice and then loads the readiness again, so verdict and rows follow the new state.
 */
import { RefreshCw } from 'lucide-react';
import { useState } from 'react';
import type { ReadinessCheck, SupportReadiness } from '#contracts/support/readiness.ts';
import type { RerouteResult } from '#contracts/support/routing.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { LevelIcon } from '#support/settings/kit/level-icon.tsx';
import { SettingsErrorLine, SettingsNotice } from '#support/settings/kit/lines.tsx';
import { LinkButton, SettingsLink } from '#support/settings/kit/link-button.tsx';
import { useSettingsAction } from '#support/settings/kit/use-settings-action.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { aiEmployeesPath, supportAreaPath } from '#support/support-links.ts';
import { ReadinessCheckList, useSupportReadiness } from './readiness-checks.tsx';
import { readinessTarget, rerouteCounts } from './readiness-rules.ts';

export function ReadinessCard() {
  const { sa } = useSupportAdminText();
  const api = useSupportApi();
  const { state, data, reload } = useSupportReadiness();
  const action = useSettingsAction();
  const [result, setResult] = useState<RerouteResult | null>(null);
  const isLoading = state === 'loading';
  // Any state other than loading and ready counts as failed, so the note appears in place of an
  // empty list that would look like good news.
  const hasFailed = !isLoading && state !== 'ready';

  async function reroute(key: string, queueId?: string) {
    // The old counts go first; otherwise they would stand beside the error line of a run that
    // failed.
    setResult(null);
    // The result is stored inside the action, and the readiness is loaded again only when run
    // reports success. Without a queueId the call covers the check that names no queue.
    if (await action.run(() => api.reroute(queueId).then(setResult), { key })) reload();
  }

  function recheck() {
    // The counts describe an earlier run, so they do not stay beside freshly loaded checks.
    setResult(null);
    reload();
  }

  function actionsOf(check: ReadinessCheck, reason: string) {
    // Queue "q1" gives "reroute:q1" and a check without a queue gives "reroute:". Only the row
    // whose key is busy changes its label, while action.busy disables the button in every row.
    const key = `reroute:${check.queueId ?? ''}`;
    return (
      <>
        {check.key === 'unassigned_conversations' && (
          <SecondaryButton
            size="sm"
            aria-description={reason}
            disabled={action.busy}
            onClick={() => reroute(key, check.queueId)}
          >
            {sa(action.busyKey === key ? 'rerouting' : 'rerouteButton')}
          </SecondaryButton>
        )}
        <FixLink check={check} about={reason} />
      </>
    );
  }

  const recheckButton = (
    <Button size="sm" icon={<RefreshCw />} disabled={isLoading} onClick={recheck}>
      {sa('readinessRecheck')}
    </Button>
  );
  return (
    <Card title={sa('readinessTitle')} lead={sa('readinessLead')} action={recheckButton}>
      <div className="sups-field">
        <p className="sups-verdict" role="status">
          {isLoading && sa('readinessChecking')}
          {state === 'ready' && data && <Verdict {...data} />}
        </p>
        {hasFailed && <p className="app-note">{sa('readinessUnavailable')}</p>}
        {!hasFailed && <ReadinessCheckList checks={data?.checks ?? []} actions={actionsOf} />}
        {result && <RerouteNotice result={result} />}
        <SettingsErrorLine error={action.error} />
      </div>
    </Card>
  );
}

function Verdict({ ready, checks }: SupportReadiness) {
  const { sa } = useSupportAdminText();
  // Ready does not mean that the list is empty: with ready true, two checks give the text with
  // notes and zero checks give the all-good text. When ready is false this choice is not used.
  const whenReady = checks.length > 0 ? 'readinessReadyNotes' : 'readinessAllGood';
  return (
    <>
      <LevelIcon level={ready ? 'success' : 'error'} />
      {sa(ready ? whenReady : 'readinessNotReady')}
    </>
  );
}

interface FixLinkProps {
  check: ReadinessCheck;
  about: string;
}

function FixLink({ check: { key, widgetId }, about }: FixLinkProps) {
  const { sa } = useSupportAdminText();
  const { organizationId, membership } = useWorkspace();
  // Comes before the general target because it opens the editor of this one widget. Without a
  // widgetId the check falls through to the plain widgets page. The id is encoded so that a
  // character such as & cannot split the query.
  if (key === 'widget_draft_pending' && widgetId) {
    const page = `widgets?edit=${encodeURIComponent(widgetId)}`;
    return (
      <SettingsLink page={page} about={about}>
        {sa('rdFixWidget')}
      </SettingsLink>
    );
  }
  const target = readinessTarget(key);
  if (!target) return null;
  // A member without ai.admin is sent to the agents page instead, so ai_offline then gets the
  // label rdFix_agents. Label and link both follow page, not target.
  const page = target === 'ai' && !membership.permissions.includes('ai.admin') ? 'agents' : target;
  const label = sa(`rdFix_${page}`);
  const link = { about, children: label };
  // These two pages need a path built from the organization id; the other pages are settings pages
  // and go by their name.
  if (page === 'ai') return <LinkButton to={aiEmployeesPath(organizationId)} {...link} />;
  if (page === 'inbox') return <LinkButton to={supportAreaPath(organizationId)} {...link} />;
  return <SettingsLink page={page} {...link} />;
}

function RerouteNotice({ result }: { result: RerouteResult }) {
  const { sa } = useSupportAdminText();
  if (result.examined === 0) return <SettingsNotice message={sa('rerouteNone')} />;
  // With 5 examined, 3 assigned, 0 manual and 2 waiting, the notice joins three sentences: checked
  // 5, assigned 3, waiting 2.
  const counts = rerouteCounts(result).map(({ key, count }) => sa(`reroute_${key}`, { n: count }));
  return (
    <SettingsNotice message={[sa('rerouteChecked', { n: result.examined }), ...counts].join(' ')} />
  );
}
