/*
 * Loads one list of website visitors and shows it as a toolbar with the count, a table, and a
 * drawer for a single visit. The page owns the list and the flag that opens the tracking dialog;
 * toolbar and table only get callbacks. Which visit is open lives in the address and not in state,
 * so a click on a row just navigates and the drawer follows. Changes made in the drawer or the
 * dialog come back as a reload of the same list.
 */
import { Globe, Settings2 } from 'lucide-react';
import { useState } from 'react';
import { useNavigate, useParams } from 'react-router';
import { VISITOR_ALERT_MODES, type VisitorList } from '#contracts/support/website-visitors.ts';
import { useKeptFocus } from '#core/kit/forms/use-kept-focus.ts';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { isUuid } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useSupportOutlet, useSupportPermissions } from '#support/frame/support-context.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { useVisitorRefresh } from '#support/live/use-visitor-refresh.ts';
import { formatSupportNumber } from '#support/model/support-formats.ts';
import { SupportError, SupportResourceView } from '#support/parts/support-states.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { supportAreaPath } from '#support/support-links.ts';
import { useSupportText } from '#support/support-texts.ts';
import { useVisitorAlerts } from './use-visitor-alerts.ts';
import { useVisitorColumns } from './visitor-columns.tsx';
import { VisitorDrawer } from './visitor-drawer.tsx';
import { visitorCountKey } from './visitor-formats.ts';
import { VisitorTrackingDialog } from './visitor-tracking-dialog.tsx';

/**
 * The most rows asked for, not the most there can be: `total` may be higher, and the table's
 * footer then says so.
 */
const MOST_VISITORS = 200;

export function VisitorsPage() {
  const api = useSupportApi();
  const { organizationId } = useWorkspace();
  const { read } = useSupportPermissions();
  const { refreshVisitors } = useSupportOutlet();
  const { visitId } = useParams();
  const navigate = useNavigate();
  const [isSettingUp, setSettingUp] = useState(false);
  const list = useSupportResource(() => api.visitors.list(MOST_VISITORS), [api]);
  useVisitorRefresh(list, read);

  // Takes the part below the support area, such as `settings/widgets`; the organization comes from
  // the workspace.
  const pathOf = (below: string) => supportAreaPath(organizationId, below);
  const setUp = () => setSettingUp(true);
  // The toolbar stands outside the resource view and takes `list.data`, so its settings button
  // does not wait for the list. The drawer is keyed by the visit, so another id mounts a new one
  // without the old one's state, and an id that is no UUID opens none. Closing replaces the
  // history entry, so Back does not lead to the visit just closed.
  return (
    <div className="sup-stack">
      <VisitorToolbar list={list.data} onSetUp={setUp} />
      <SupportResourceView resource={list}>
        {(loaded) => (
          <VisitorTable
            list={loaded}
            onSetUp={setUp}
            onOpen={(id) => navigate(pathOf(`visitors/${id}`))}
          />
        )}
      </SupportResourceView>
      {isUuid(visitId) && (
        <VisitorDrawer
          key={visitId}
          visitId={visitId}
          onClose={() => navigate(pathOf('visitors'), { replace: true })}
          onChanged={() => list.reload()}
        />
      )}
      {isSettingUp && (
        <VisitorTrackingDialog
          onClose={() => setSettingUp(false)}
          onOpenWidgets={() => navigate(pathOf('settings/widgets'))}
          onChanged={() => {
            // Unlike a change in the drawer, one in the dialog also calls the refresh handed down
            // by the support frame.
            list.reload();
            refreshVisitors();
          }}
        />
      )}
    </div>
  );
}

/**
 * `list` is null until there is data; the page's name then stands where the count would.
 */
function VisitorToolbar({ list, onSetUp }: { list: VisitorList | null; onSetUp(): void }) {
  const { s, language } = useSupportText();
  const { read, admin } = useSupportPermissions();
  const { mode, save } = useVisitorAlerts(useWorkspace().organizationId, read);
  const { run, busy, error } = useSupportAction();
  // The select is disabled while a save runs, and a disabled control cannot hold the focus. These
  // props therefore go on the span around it.
  const keptFocus = useKeptFocus(busy);
  // The text key is built from the value, so a new alert mode needs a `viAlerts_` text as well.
  const modes = VISITOR_ALERT_MODES.map((value) => ({ value, label: s(`viAlerts_${value}`) }));
  const end = (
    <>
      {mode && (
        <span className="sup-line app-note" {...keptFocus}>
          {s('viAlerts')}
          <Select
            actsAtOnce
            size="sm"
            label={s('viAlerts')}
            options={modes}
            value={mode}
            disabled={busy}
            onChange={(chosen) => run(() => save(chosen))}
          />
        </span>
      )}
      {admin && (
        <SecondaryButton size="sm" icon={<Settings2 />} onClick={onSetUp}>
          {s('viSettings')}
        </SecondaryButton>
      )}
    </>
  );
  // With tracking on, 3 visitors give a `success` dot and 0 a `muted` one, each with the count.
  // Without tracking there is no dot, as a zero would suggest that somebody was counting.
  return (
    <>
      <Toolbar end={end}>
        <strong className="sup-line" role="status">
          {list?.tracking ? (
            <>
              <i className="vk-dot" data-tone={list.total > 0 ? 'success' : 'muted'} />
              {s(visitorCountKey(list.total), { n: formatSupportNumber(list.total, language) })}
            </>
          ) : (
            s('viNav')
          )}
        </strong>
      </Toolbar>
      <SupportError error={error} />
    </>
  );
}

interface VisitorTableProps {
  list: VisitorList;
  onOpen(visitId: string): void;
  onSetUp(): void;
}

function VisitorTable({ list: { items, total, tracking }, onOpen, onSetUp }: VisitorTableProps) {
  const { s, language } = useSupportText();
  const { admin } = useSupportPermissions();
  const columns = useVisitorColumns(items);
  // No rows can mean two things: nobody is there now, or tracking is off. Only an admin gets the
  // button that turns it on; others get a different lead.
  const empty = tracking ? (
    <EmptyState icon={<Globe />} title={s('viNow_0')} lead={s('viEmptyLead')} />
  ) : (
    <EmptyState
      icon={<Globe />}
      title={s('viOff')}
      lead={s(admin ? 'viOffAdminLead' : 'viOffLead')}
      action={admin && <PrimaryButton onClick={onSetUp}>{s('viTurnOn')}</PrimaryButton>}
    />
  );
  // With 200 rows of 350 the footer shows both numbers; with 200 of 200 the comparison is false
  // and no footer text is passed.
  const counts = { n: items.length, total: formatSupportNumber(total, language) };
  return (
    <Card flush>
      <DataTable
        label={s('viNav')}
        columns={columns}
        rows={items}
        onRowClick={({ id }) => onOpen(id)}
        empty={empty}
        footer={total > items.length && s('viShowing', counts)}
      />
    </Card>
  );
}
