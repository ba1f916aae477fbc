/*
 * Lists a member's data exports and lets them request a new one or download one that is ready. The
 * card takes the list from its `privacy` prop and keeps no copy, so a new request shows up once
 * the parent supplies fresh data, which `onChanged` asks for. Requesting and downloading share one
 * action runner, whose error appears above the list. Each row turns an export's status into a
 * chip, a date and, when ready, a download button.
 */
import { Download } from 'lucide-react';
import { StatusNote } from '#admin/settings/form-parts.tsx';
import { type SettingsKey, useSettingsText } from '#admin/settings-texts.ts';
import {
  type AccountPrivacy,
  type DataExport,
  isBeingPrepared,
} from '#contracts/accounts/account.ts';
import { useAction } from '#core/async/use-action.ts';
import { saveAnswer } from '#core/browser/files.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { productApi } from '#core/service/product-api.ts';
import { formatDays, formatMediumDate } from '#rules/texts/formats.ts';

/**
 * `Partial` makes a lookup with an unlisted status `undefined` in the types as well, so
 * `ExportRow` has to supply a look of its own for it.
 */
const STATUS_LOOKS: Partial<Record<string, [SettingsKey, Tone]>> = {
  requested: ['exportRequested', 'info'],
  processing: ['exportProcessing', 'info'],
  ready: ['exportReady', 'success'],
  expired: ['exportExpired', 'muted'],
  failed: ['exportFailed', 'danger'],
};

export function DataExportCard({
  privacy: { exports, exportDays },
  onChanged,
}: {
  privacy: AccountPrivacy;
  onChanged(): void;
}) {
  const { s, language } = useSettingsText();
  const { run, busy, busyKey, error } = useAction();
  // One export in preparation is enough to show the waiting note and to block another request. A
  // ready export blocks it too, through the button's own check.
  const isPreparing = exports.some(isBeingPrepared);
  // Fetched, not navigated to: a refusal would replace the whole application.
  const download = (id: string) =>
    run(async () => saveAnswer(await productApi.auth.exportFile(id)));
  return (
    <Card title={s('privacyExportTitle')}>
      <div className="st-stack">
        <p>{s('privacyExportLead')}</p>
        <p className="app-note">{s('privacyExportScope')}</p>
        <InlineError error={error} />
        {exports.length === 0 ? (
          <p className="app-note">{s('privacyExportNone')}</p>
        ) : (
          <ul className="st-parts">
            {exports.map((one) => (
              <ExportRow key={one.id} {...one} onDownload={() => download(one.id)} />
            ))}
          </ul>
        )}
        {isPreparing && (
          <StatusNote>
            {s('privacyExportPreparingNote', { days: formatDays(exportDays, language) })}
          </StatusNote>
        )}
        <SecondaryButton
          disabled={busy || isPreparing || exports.some(({ status }) => status === 'ready')}
          onClick={() => run(productApi.auth.requestExport, { key: 'request', onDone: onChanged })}
        >
          {s(busyKey === 'request' ? 'privacyExportRequesting' : 'privacyExportRequest')}
        </SecondaryButton>
      </div>
    </Card>
  );
}

function ExportRow({
  status,
  requestedAt,
  expiresAt,
  onDownload,
}: DataExport & { onDownload(): void }) {
  const { s, language } = useSettingsText();
  // A status outside the table, say `archived`, gets the muted `exportFinished` label. Without the
  // fallback, destructuring `undefined` would throw.
  const [label, tone] = STATUS_LOOKS[status] ?? ['exportFinished', 'muted'];
  // Date and wording both depend on `until`, so they cannot disagree. Ready with an expiry gives
  // that expiry and "Available until"; ready without one, or another status, gives `requestedAt`
  // and "Requested on".
  const until = status === 'ready' ? expiresAt : null;
  const date = formatMediumDate(until ?? requestedAt, language);
  return (
    <li className="st-row">
      <div className="st-actions">
        <Chip tone={tone}>{s(label)}</Chip>
        <small className="app-note">
          {s(until ? 'privacyExportAvailableUntil' : 'privacyExportRequestedOn', { date })}
        </small>
      </div>
      {status === 'ready' && (
        <SecondaryButton size="sm" icon={<Download />} onClick={onDownload}>
          {s('privacyExportDownload')}
        </SecondaryButton>
      )}
    </li>
  );
}
