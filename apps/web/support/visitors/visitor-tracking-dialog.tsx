/*
 * Switches visitor tracking on or off for each active widget. The widgets and the settings are
 * loaded separately, and the list waits only for the widgets. A toggle saves at once through one
 * shared action, after which the widgets are reloaded and the parent is told. Nothing is left to
 * confirm at the end, so the footer button just closes the dialog.
 */
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { SupportDialog } from '#support/parts/support-dialog.tsx';
import { SupportError, SupportResourceView } from '#support/parts/support-states.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';

interface TrackingDialogProps {
  onClose(): void;
  onChanged(): void;
  onOpenWidgets(): void;
}

export function VisitorTrackingDialog({ onClose, onChanged, onOpenWidgets }: TrackingDialogProps) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const widgets = useSupportResource(
    async () => (await api.widgets.list()).filter(({ status }) => status === 'active'),
    [api],
  );
  // Needed only for the number of days in the privacy note. While it is loading or if it fails,
  // that sentence is left out and the toggles work regardless.
  const settings = useSupportResource(() => api.settings(), [api]);
  const keptFor = settings.data?.visitorRetentionDays;
  // All toggles share this action, so they are all disabled while one is being saved. Their
  // position comes from the loaded widgets: a success shows after the reload, and a failure leaves
  // the toggle as it was, with the error above the list.
  const { run, busy, error } = useSupportAction({
    afterSuccess() {
      widgets.reload();
      onChanged();
    },
  });
  // Without an active widget there is nothing to switch, so the way to the widgets is offered
  // instead.
  const none = (
    <EmptyState
      title={s('viNoWidgets')}
      lead={s('viNoWidgetsLead')}
      action={<SecondaryButton onClick={onOpenWidgets}>{s('viOpenWidgets')}</SecondaryButton>}
    />
  );
  return (
    <SupportDialog
      title={s('viSettings')}
      lead={s('viSettingsLead')}
      onClose={onClose}
      footer={<SecondaryButton onClick={() => onClose()}>{s('viDone')}</SecondaryButton>}
    >
      <div className="sup-stack">
        <SupportError error={error} />
        <SupportResourceView resource={widgets} rows={2}>
          {(active) =>
            active.length === 0 ? (
              none
            ) : (
              <>
                {active.map(({ id, name, allowedDomains, visitorTracking }) => (
                  <Toggle
                    key={id}
                    label={name}
                    hint={isolateText(allowedDomains.join(', '))}
                    checked={visitorTracking}
                    disabled={busy}
                    onChange={(enabled) => run(() => api.widgets.setTracking(id, enabled))}
                  />
                ))}
                <Callout>
                  {s('viPrivacy')}
                  {keptFor !== undefined && ` ${s('viKeptFor', { days: String(keptFor) })}`}
                </Callout>
              </>
            )
          }
        </SupportResourceView>
      </div>
    </SupportDialog>
  );
}
