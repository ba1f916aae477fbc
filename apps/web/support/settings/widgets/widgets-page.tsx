/*
 * Lists the company's widgets and opens the editor or the archive confirmation over them.
 * useRecordList supplies the loaded records, the running action and the open layer, and the page
 * renders whichever layer is set. Readiness checks come from a separate resource and are dealt out
 * to the cards by widget id. An address with an "edit" parameter opens the editor as soon as the
 * list has loaded.
 */
import { MessagesSquare, Plus } from 'lucide-react';
import { useEffect, useEffectEvent } from 'react';
import { useSearchParams } from 'react-router';
import type { SupportWidget } from '#contracts/support/widget.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { SettingsErrorLine, SettingsNotice } from '#support/settings/kit/lines.tsx';
import { type RecordList, useRecordList } from '#support/settings/kit/records/use-record-list.ts';
import { NO_LOOKUPS, useSupportSettingsLookups } from '#support/settings/kit/settings-lookups.ts';
import { SupportConfirmDialog } from '#support/settings/kit/support-confirm-dialog.tsx';
import { useSupportReadiness } from '#support/settings/overview/readiness-checks.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { WidgetEditor } from './designer/widget-editor.tsx';
import { checksOfWidget } from './model/widget-settings.ts';
import { WidgetCard } from './widget-card.tsx';
import './widgets.css';

export function WidgetsPage() {
  const { sa } = useSupportAdminText();
  const { widgets } = useSupportApi();
  const readiness = useSupportReadiness();
  // The cards can render before the lookups arrive, or without them, by way of the empty fallback.
  const lookups = useSupportSettingsLookups().data ?? NO_LOOKUPS;
  const list = useRecordList(widgets, readiness.reload);
  const { resource, action, layer, outcomes } = list;
  useEditLink(list);

  // The list is loaded again only when the action reports success; otherwise the switch keeps
  // showing the stored value. The notice is chosen from the requested state, before the call is
  // made.
  async function setTracking(id: string, enabled: boolean) {
    const notice = sa(enabled ? 'visitorTrackingOn' : 'visitorTrackingOff');
    if (await action.run(() => widgets.setTracking(id, enabled), { notice })) resource.reload();
  }

  // A change made in the editor can alter the widgets as well as their checks, and these are two
  // resources.
  function reload() {
    resource.reload();
    readiness.reload();
  }

  // `action.busy` belongs to the whole page, so one running action disables the tracking switch on
  // each active card.
  const card = (widget: SupportWidget) => (
    <WidgetCard
      key={widget.id}
      {...{ widget, lookups }}
      checks={checksOfWidget(readiness.data?.checks ?? [], widget.id)}
      isBusy={action.busy}
      onTracking={(enabled) => setTracking(widget.id, enabled)}
      onEdit={() => list.edit(widget)}
      onArchive={() => list.askToArchive(widget)}
    />
  );
  const empty = (
    <EmptyState icon={<MessagesSquare />} title={sa('noWidgets')} lead={sa('noWidgetsLead')} />
  );
  // Null instead of a record opens the editor for a new widget.
  const newButton = (
    <PrimaryButton icon={<Plus />} onClick={() => list.edit(null)}>
      {sa('newWidget')}
    </PrimaryButton>
  );
  // The page shows an action's error only while no layer is open, since the archive dialog shows
  // the same error itself. The editor and the dialog are picked by `layer.kind`, so they are never
  // open together.
  return (
    <AdminPageFrame
      path="support/widgets"
      title={sa('pWidgets')}
      lead={sa('widgetsLead')}
      actions={newButton}
    >
      <SettingsNotice message={action.notice} />
      {!layer && <SettingsErrorLine error={action.error} />}
      <ResourceView resource={resource} keep>
        {(loaded) =>
          loaded.length > 0 ? <div className="sups-stack">{loaded.map(card)}</div> : empty
        }
      </ResourceView>
      {layer?.kind === 'form' && (
        <WidgetEditor
          widget={layer.record}
          lookups={lookups}
          onClose={outcomes.onClose}
          onChanged={reload}
          onSaved={outcomes.onSaved}
          onLateFailure={outcomes.onLateFailure}
        />
      )}
      {layer?.kind === 'archive' && (
        <SupportConfirmDialog
          title={sa('archiveWidget')}
          lead={sa('archiveWidgetLead', { name: layer.record.name })}
          confirmLabel={sa('archive')}
          busy={action.busyKey === 'archive'}
          error={action.error}
          onConfirm={() => list.archive(layer.record)}
          onClose={outcomes.onClose}
        />
      )}
    </AdminPageFrame>
  );
}

/** "edit" opens the designer once: a reload of the page does not find it in the address. */
function useEditLink({ resource: { data }, layer, edit }: RecordList<SupportWidget>) {
  const [query, setQuery] = useSearchParams();
  const wanted = query.get('edit');
  // As an effect event it reads the current layer and query without making them dependencies, so
  // closing the editor does not run it again.
  const follow = useEffectEvent(() => {
    const widget = data?.find(({ id }) => id === wanted);
    // An editor that is already open is left alone, which protects the work in it. The parameter
    // is removed in that case too, and also when no widget has the wanted id.
    if (widget && layer?.kind !== 'form') edit(widget);
    // Other parameters survive, and replacing the history entry keeps the Back button from
    // returning to the edit link.
    setQuery(
      [...query].filter(([name]) => name !== 'edit'),
      { replace: true },
    );
  });
  // Waits for the list, because the id cannot be looked up before. A loaded but empty list is
  // truthy and so clears the parameter as well.
  useEffect(() => {
    if (wanted !== null && data) follow();
  }, [wanted, data]);
}
