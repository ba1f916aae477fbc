/*
 * Lists the files an envelope asks its recipients for, with a note on each upload and a download
 * button where allowed. The caller decides `canDownload`. Downloads run through this section's own
 * `useSignAction`, so busy state and errors stay here and do not touch the panel's.
 */
import { Download } from 'lucide-react';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { Envelope } from '#contracts/sign/sign.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { RequestedFile } from '#sign/prepare/recipient-identity.tsx';
import { downloadSignFile, useSignApi } from '#sign/sign-api.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

interface AttachmentRequestsSectionProps {
  detail: Envelope;
  canDownload: boolean;
}

export function AttachmentRequestsSection({ detail, canDownload }: AttachmentRequestsSectionProps) {
  const { s } = useSignText();
  const api = useSignApi();
  const { run, busy, error } = useSignAction();
  // This return must stay below the hooks, since React needs the same hooks to run on each render.
  if (detail.attachmentRequests.length === 0) return null;

  // `encoded` builds the path from both ids; the upload's own name becomes the file name.
  const download = ({ id, name }: { id: string; name: string }) =>
    run(() => downloadSignFile(api, encoded`envelopes/${detail.id}/attachments/${id}`, name));

  return (
    <PanelSection title={s('att_title')}>
      <InlineError error={error} />
      <ul>
        {detail.attachmentRequests.map((request) => {
          const { id, label, uploaded } = request;
          // An upload without a name falls back to a general text. The button below additionally
          // needs a `sha256`, so a listed upload may have none.
          const note = uploaded ? uploaded.name || s('c_attachUpload') : s('att_notUploaded');
          return (
            <RequestedFile key={id} {...{ detail, request, note }}>
              {canDownload && uploaded?.sha256 && (
                <IconButton
                  size="sm"
                  label={`${s('att_download')}: ${label}`}
                  icon={<Download />}
                  disabled={busy}
                  onClick={() => download(uploaded)}
                />
              )}
            </RequestedFile>
          );
        })}
      </ul>
    </PanelSection>
  );
}
