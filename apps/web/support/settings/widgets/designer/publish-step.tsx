/*
 * Renders the last designer step: the active switch, the note about a waiting draft and the list
 * of versions. A widget that was never saved shows the switch alone, since drafts and versions
 * need a saved record. The writes are left to the design, whose answers change the saved version,
 * and that change makes the version list load again.
 */
import type { WidgetVersion } from '#contracts/support/widget.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { type ResourceState, useResource } from '#core/resources/use-resource.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { FieldGroup } from '#support/settings/kit/field-group.tsx';
import { SettingsSwitch } from '#support/settings/kit/fields.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import type { WidgetDesign } from './use-widget-design.ts';

export function PublishStep({ design }: { design: WidgetDesign }) {
  const { sa } = useSupportAdminText();
  const { widgets } = useSupportApi();
  const { saved, settings, isDirty } = design;
  const isBusy = design.action.busy;
  // An unsaved widget gets an empty list without a request. The saved version is a dependency, so
  // a publish or restore that raises it brings a fresh list, while typing does not.
  const versions = useResource(
    async () => (saved ? widgets.versions(saved.id) : []),
    [widgets, saved?.id, saved?.version],
  );
  // Restoring drops the current edits and takes over the service's answer, so the restore buttons
  // stay disabled while something is typed or a draft is waiting.
  const hasUnpublished = isDirty || Boolean(saved?.draft);
  const { ask, dialog } = useConfirm();

  // The draft is discarded only from the confirm callback, because what was typed goes with it.
  // The title doubles as the label of the confirm button.
  function askToDiscard() {
    const title = sa('discardDraft');
    const question = { title, lead: sa('discardDraftLead'), confirm: title, danger: true };
    ask(question, () => void design.discardDraft());
  }

  // A saved widget has its status written to the service at once, without a draft or a publish. A
  // new one has no record to write to, so the status joins the other settings and is sent when the
  // widget is created.
  function switchTo(isActive: boolean) {
    const status = isActive ? 'active' : 'disabled';
    if (saved) design.setStatus(status);
    else design.change({ status });
  }

  return (
    <>
      <SettingsSwitch
        label={sa('widgetActive')}
        hint={sa('widgetActiveHint')}
        checked={settings.status === 'active'}
        disabled={isBusy}
        onChange={switchTo}
      />
      {saved?.draft && (
        <div className="sups-inline">
          <span className="sups-row-text">{sa('draftNote')}</span>
          <SecondaryButton size="sm" disabled={isBusy} onClick={askToDiscard}>
            {sa('discardDraft')}
          </SecondaryButton>
        </div>
      )}
      {saved && (
        <WidgetVersions
          versions={versions}
          disabled={isBusy || hasUnpublished}
          onRestore={design.restore}
        />
      )}
      {dialog}
    </>
  );
}

interface VersionsProps {
  versions: ResourceState<WidgetVersion[]>;
  disabled: boolean;
  /**
   * Gets the version's number, which is what the service is asked to restore, and not a position
   * in the list.
   */
  onRestore(number: number): void;
}

/**
 * Without data the list is empty and the status line says whether it is loading or unavailable.
 * The closing note appears when there is nothing to go back to; every is also true for an empty
 * array, so it covers no versions at all as well as a single current one.
 */
function WidgetVersions({ versions: { data, state }, disabled, onRestore }: VersionsProps) {
  const { sa, language } = useSupportAdminText();

  // Joins origin, date and author, leaving out an empty part so that no separator dangles: without
  // createdByName the line is just origin and date. A 'restore' without its source number is
  // worded as an ordinary published version.
  function describe({ source, restoredFrom, createdAt, createdByName }: WidgetVersion) {
    const origin =
      source === 'restore' && restoredFrom
        ? sa('versionRestoredFrom', { n: restoredFrom })
        : sa(source === 'initial' ? 'versionInitial' : 'versionPublished');
    const by = createdByName && sa('byName', { name: createdByName });
    return [origin, formatDateTime(createdAt, language), by].filter(Boolean).join(' · ');
  }

  return (
    <FieldGroup title={sa('versionsTitle')} note={sa('versionsLead')}>
      {!data && (
        <p className="app-note" role="status">
          {sa(state === 'loading' ? 'loading' : 'versionsUnavailable')}
        </p>
      )}
      <ul className="sups-rows">
        {data?.map((version) => {
          // Also goes into the button's aria-label, since the visible text of the restore buttons
          // is the same in each row.
          const name = sa('versionN', { n: version.number });
          return (
            <li key={version.number}>
              <span className="sups-row-text">
                <b>{name}</b>
                <small className="app-note">{describe(version)}</small>
              </span>
              {version.current ? (
                <Chip tone="success">{sa('versionCurrent')}</Chip>
              ) : (
                <SecondaryButton
                  size="sm"
                  disabled={disabled}
                  aria-label={sa('itemAction', { action: sa('versionRestore'), name })}
                  onClick={() => onRestore(version.number)}
                >
                  {sa('versionRestore')}
                </SecondaryButton>
              )}
            </li>
          );
        })}
      </ul>
      {data?.every(({ current }) => current) && <p className="app-note">{sa('versionsNone')}</p>}
    </FieldGroup>
  );
}
