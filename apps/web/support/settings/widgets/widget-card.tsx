/*
 * Presents one support widget as a card: its state, where it routes conversations, its readiness
 * checks, and the texts needed to install it. The card holds no state and calls no service; the
 * switch and the buttons report to the caller, which changes the widget and passes it in again.
 * Whether the widget is active and whether its direct link is enabled decide which controls
 * appear.
 */
import { ExternalLink, PencilLine } from 'lucide-react';
import type { ReadinessCheck } from '#contracts/support/readiness.ts';
import type { SupportWidget } from '#contracts/support/widget.ts';
import { safeHref } from '#core/browser/safe-address.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { CopyField } from '#support/settings/kit/copying.tsx';
import { SettingsSwitch } from '#support/settings/kit/fields.tsx';
import { SupportTimeCell } from '#support/settings/kit/lines.tsx';
import { lookupName, type SettingsLookups } from '#support/settings/kit/settings-lookups.ts';
import { ReadinessCheckList } from '#support/settings/overview/readiness-checks.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

/**
 * `checks` must already be narrowed to this widget, since the card does not compare widget ids.
 * `isBusy` disables the tracking switch only; editing and archiving stay available.
 */
interface WidgetCardProps {
  widget: SupportWidget;
  lookups: SettingsLookups;
  checks: readonly ReadinessCheck[];
  isBusy: boolean;
  onTracking(enabled: boolean): void;
  onEdit(): void;
  onArchive(): void;
}

/**
 * The rest pattern gathers the three callbacks in `on`, so a prop added later without being named
 * here ends up there too.
 */
export function WidgetCard({ widget, lookups, checks, isBusy, ...on }: WidgetCardProps) {
  const { sa } = useSupportAdminText();
  const { name, install, directLinkEnabled } = widget;
  // A status other than 'active' shows the disabled chip and hides both the tracking switch and
  // the link that opens the widget.
  const isActive = widget.status === 'active';
  // The pattern demands an absolute http or https address in either letter case, so a relative
  // path or a mailto address gives false. What passes still goes through safeHref, and a falsy
  // result removes the link from the buttons.
  const previewLink = /^https?:/i.test(install.directLink) && safeHref(install.directLink);
  // The check for a pending draft is left out of the list because the chip at the top already
  // tells of the draft. The copy field for the direct link depends on directLinkEnabled alone, so
  // an inactive widget still shows it, while opening the link also needs an active widget. The bdi
  // elements keep names and ids from upsetting the order of the surrounding text in a
  // right-to-left language.
  return (
    <Card className="sups-stack" aria-label={name}>
      <div className="sups-inline">
        <span className="supw-swatch" style={{ background: widget.accent }} />
        <div className="sups-row-text">
          <b>
            <bdi>{name}</bdi>
          </b>
          <small className="app-note">
            <bdi dir="ltr">{widget.publicId}</bdi>
          </small>
        </div>
        {widget.draft && (
          <Chip tone="warning">
            <PencilLine />
            {sa('draftPending')}
          </Chip>
        )}
        <Chip dot tone={isActive ? 'success' : 'muted'}>
          {sa(isActive ? 'widgetActive' : 'widgetDisabled')}
        </Chip>
      </div>
      <WidgetFacts {...{ widget, lookups }} />
      <ReadinessCheckList checks={checks.filter(({ key }) => key !== 'widget_draft_pending')} />
      <div className="sups-field">
        <CopyField label={sa('installSnippet')} value={install.snippet} multiline />
        <small className="app-note">{sa('installHint')}</small>
      </div>
      {directLinkEnabled ? (
        <CopyField label={sa('directLink')} value={install.directLink} />
      ) : (
        <p className="app-note">{sa('directLinkOff')}</p>
      )}
      <CopyField label={sa('embedUrl')} value={install.embedUrl} />
      {isActive && (
        <SettingsSwitch
          label={sa('visitorTracking')}
          hint={sa('visitorTrackingHint')}
          checked={widget.visitorTracking}
          disabled={isBusy}
          onChange={on.onTracking}
        />
      )}
      <div className="sups-buttons">
        {isActive && directLinkEnabled && previewLink && (
          <a
            className="vk-btn vk-btn-secondary vk-btn-sm"
            href={previewLink}
            target="_blank"
            rel="noopener noreferrer"
          >
            <ExternalLink />
            {sa('preview')}
          </a>
        )}
        <SecondaryButton
          size="sm"
          aria-label={sa('itemAction', { action: sa('edit'), name })}
          onClick={on.onEdit}
        >
          {sa('edit')}
        </SecondaryButton>
        <Button
          size="sm"
          className="sups-danger"
          aria-label={sa('itemAction', { action: sa('archive'), name })}
          onClick={on.onArchive}
        >
          {sa('archive')}
        </Button>
      </div>
    </Card>
  );
}

function WidgetFacts({ widget, lookups }: Pick<WidgetCardProps, 'widget' | 'lookups'>) {
  const { sa } = useSupportAdminText();
  const { allowedDomains, inboxId, queueId, businessHoursId } = widget;
  // No allowed domain is marked as something missing, unlike the empty ids below, which stand for
  // a default.
  const domains =
    allowedDomains.length > 0 ? (
      <bdi dir="ltr">{allowedDomains.join(', ')}</bdi>
    ) : (
      <span className="supw-missing">{sa('noDomains')}</span>
    );
  // An id that is set is turned into a name through the lookups. One that is not shows what
  // applies instead: without a businessHoursId, for instance, the row reads as always open.
  const items = [
    { label: sa('allowedDomains'), value: domains },
    {
      label: sa('inbox'),
      value: inboxId ? lookupName(lookups.inboxes, inboxId) : sa('companyDefault'),
    },
    {
      label: sa('queue'),
      value: queueId ? lookupName(lookups.queues, queueId) : sa('queueOfInbox'),
    },
    {
      label: sa('businessHours'),
      value: businessHoursId ? lookupName(lookups.hours, businessHoursId) : sa('alwaysOpen'),
    },
    { label: sa('lastActivity'), value: <SupportTimeCell value={widget.lastActivityAt} /> },
  ];
  return <KeyValueList items={items} />;
}
