/*
 * Shows the uploaded logo and lets those who may manage the branding upload, replace or remove it.
 * A picked file is first checked in the browser, then read as base64 and sent, and onChanged makes
 * the page load the branding again. Two kinds of error share one line: a local problem with the
 * file goes before an error of the last action.
 */
import { Upload } from 'lucide-react';
import { useState } from 'react';
import { SETTINGS_TEXTS, type SettingsKey, useSettingsText } from '#admin/settings-texts.ts';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { Branding } from '#contracts/company/admin.ts';
import { useAction } from '#core/async/use-action.ts';
import { readAsBase64 } from '#core/browser/files.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { LOGO_TYPES, logoProblem } from './logo-rules.ts';

/**
 * Built once for the module, so each render hands useAction the same function.
 */
const describeLogoError = errorDescriber(SETTINGS_TEXTS);

export function LogoCard({ branding, onChanged }: { branding: Branding; onChanged(): void }) {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  const api = productApi.admin(organizationId);
  const { run, busyKey, error, clear } = useAction({
    afterSuccess: onChanged,
    describe: describeLogoError,
  });
  const [problem, setProblem] = useState<SettingsKey | null>(null);
  // The logo's path is the same after a replacement, so this count goes into its v parameter to
  // make the browser fetch the new picture: v=0 at first, v=1 after one upload.
  const [uploads, setUploads] = useState(0);
  // The accept list merely guides the file dialog, and a user can get round it, so upload() checks
  // the type again.
  const picker = useFilePicker({ accept: LOGO_TYPES.join(), onFiles: ([file]) => upload(file) });
  const isUploading = busyKey === 'upload';

  function upload(file: File) {
    const found = logoProblem(file);
    setProblem(found);
    // A refused file is not read or sent.
    if (found) return clear();
    const onDone = () => setUploads((count) => count + 1);
    // Reading belongs to the action too, so the buttons are disabled from the start of reading and
    // not just while sending.
    void run(async () => api.uploadLogo(await readAsBase64(file)), { key: 'upload', onDone });
  }

  function remove() {
    setProblem(null);
    void run(() => api.removeLogo());
  }

  return (
    <Card title={s('adLogoCard')} lead={s('logoLead')}>
      <div className="st-stack">
        <div className="ad-logo">
          {branding.uploadedLogo ? (
            <img
              src={encoded`/api/v1/product/brand/${organizationId}/logo?v=${String(uploads)}`}
              alt={s('logo')}
            />
          ) : (
            <p className="app-note">{s('noLogo')}</p>
          )}
        </div>
        <ErrorLine error={problem ? { message: s(problem) } : error} />
        {branding.canManage && (
          <div className="st-actions">
            {picker.input}
            <SecondaryButton icon={<Upload />} disabled={isUploading} onClick={picker.open}>
              {s(branding.uploadedLogo ? 'replaceLogo' : 'uploadLogo')}
            </SecondaryButton>
            {branding.uploadedLogo && (
              <SecondaryButton disabled={isUploading} onClick={remove}>
                {s('removeLogo')}
              </SecondaryButton>
            )}
          </div>
        )}
      </div>
    </Card>
  );
}
