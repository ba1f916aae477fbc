/*
 * Shows a person's own leave: balances, requests, and who is away soon. One resource feeds all of
 * it, and whatever changes leave calls its reload, so the parts stay in step with each other. The
 * parent owns whether the dialog is open, while the tab remembers the first day of the last
 * request sent. Once the dialog is closed, that day finds the request in the loaded list and a
 * note tells how it stands.
 */
import { useEffect, useState } from 'react';
import type { Absence, LeaveRequest } from '#contracts/people/hr.ts';
import { announce } from '#core/browser/announce.ts';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useNews } from '#core/live/use-news.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { hrApi } from '#people/hr/hr-api.ts';
import { useHrText } from '#people/hr/hr-texts.ts';
import { LeaveDates } from '#people/hr/leave-dates.tsx';
import { useReloadOnLink } from '#people/page/use-reload-on-link.ts';
import { leaveFirstDay } from '#rules/people/first-and-last-day.ts';
import { LeaveBalances } from './leave-balances.tsx';
import { LeaveRequestDialog } from './leave-request-dialog.tsx';
import { MyRequests } from './my-requests.tsx';
import '#people/hr/hr.css';
import './leave.css';

interface LeaveTabProps {
  /** Whether the request dialog is open: the page's header opens it too. */
  asking: boolean;
  /**
   * The tab keeps no copy of this flag: unless the parent passes the new value back, the dialog
   * neither opens nor closes.
   */
  onAsking(asking: boolean): void;
}

export function LeaveTab({ asking, onAsking }: LeaveTabProps) {
  const { organizationId } = useWorkspace();
  // Lives here and not in the dialog, which is unmounted on closing and would lose it.
  const [sentFor, setSentFor] = useState('');
  const leave = useResource(() => hrApi(organizationId).leave(), [organizationId]);
  // A followed link and live news both load the same resource again, as a sent or cancelled
  // request does.
  useReloadOnLink(leave.reload);
  useNews(leave.reload);

  return (
    <ResourceView resource={leave} keep>
      {(view) => (
        <div className="hr-stack hr-own-width">
          {!asking && <JustAsked requests={view.requests} firstDay={sentFor} />}
          <LeaveBalances types={view.types} />
          <div className="hr-leave-columns">
            <MyRequests
              requests={view.requests}
              onAsk={() => onAsking(true)}
              onChanged={leave.reload}
            />
            <AwaySoon away={view.away} />
          </div>
          {asking && (
            <LeaveRequestDialog
              view={view}
              onClose={() => onAsking(false)}
              onSent={setSentFor}
              onChanged={leave.reload}
            />
          )}
        </div>
      )}
    </ResourceView>
  );
}

interface JustAskedProps {
  requests: readonly LeaveRequest[];
  firstDay: string;
}

/** Until somebody has decided: then the bell says so. */
function JustAsked({ requests, firstDay }: JustAskedProps) {
  const { h } = useHrText();
  // The request is matched by its first day, as the dialog hands over no id. Approved without a
  // name of who decided counts as undecided here, and gets the text that the leave stands. Once a
  // name is there, or the request is rejected or cancelled, nothing matches and the note goes.
  const undecided = requests.find(
    ({ starts_at, status, decided_by_name }) =>
      leaveFirstDay(starts_at) === firstDay &&
      (status === 'submitted' || (status === 'approved' && !decided_by_name)),
  );
  const text = undecided && h(undecided.status === 'submitted' ? 'leaveSent' : 'leaveStands');
  // Depends on the text alone, so a reload that brings the same text is not announced again, while
  // a change from sent to standing is.
  useEffect(() => {
    if (text) announce(text);
  }, [text]);
  return text && <p className="app-note">{text}</p>;
}

/**
 * An absence without a user id takes its own id as the seed, so the seed stays the same from one
 * render to the next.
 */
function AwaySoon({ away }: { away: readonly Absence[] }) {
  const { h } = useHrText();
  return (
    <Card title={h('awaySoon')}>
      {away.length === 0 && <p className="app-note">{h('nobodyAway')}</p>}
      <ul className="hr-lines">
        {away.map((absence) => (
          <li key={absence.id}>
            <Person
              size="sm"
              name={absence.name}
              seed={absence.user_id ?? absence.id}
              meta={<LeaveDates leave={absence} />}
            />
          </li>
        ))}
      </ul>
    </Card>
  );
}
