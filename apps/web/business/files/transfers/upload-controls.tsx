/*
 * Offers two ways to hand files to the shared `Transfers` object: a button that opens the file
 * picker and a card that takes drops. The picker's input is rendered apart from the button, so it
 * must be mounted for the picker to work. Both routes end in the same `upload`, whose progress
 * comes back as the button's label.
 */
import { Upload } from 'lucide-react';
import { type ReactNode, useEffect } from 'react';
import { useFilesText } from '#business/files/files-texts.ts';
import type { FilesView } from '#business/files/use-files-view.ts';
import { useFileDrop } from '#core/kit/files/use-file-drop.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import type { Transfers } from './use-transfers.ts';
import './upload-controls.css';

export function UploadButton({
  transfers,
  variant = 'primary',
}: {
  transfers: Transfers;
  variant?: 'primary' | 'secondary';
}) {
  const f = useFilesText();
  const { busy, progress, picker } = transfers;
  return (
    <Button variant={variant} icon={<Upload />} disabled={busy} onClick={picker.open}>
      {progress ? f('flUploadingOf', progress) : f('upload')}
    </Button>
  );
}

/** The hidden chooser. It opens by itself when the "New" menu has asked for it. */
export function UploadChooser({ transfers, view }: { transfers: Transfers; view: FilesView }) {
  const { open, input } = transfers.picker;
  const { asksForUpload, settleUploadRequest } = view;
  useEffect(() => {
    // Clearing the request turns `asksForUpload` false, and this guard then stops the next run.
    // Left uncleared, a later run or a reload of the page would open the chooser again.
    if (!asksForUpload) return;
    open();
    settleUploadRequest();
  }, [asksForUpload, settleUploadRequest, open]);
  return input;
}

interface DropCardProps {
  transfers: Transfers;
  folderName: string | undefined;
  children: ReactNode;
}

export function DropCard({ transfers, folderName, children }: DropCardProps) {
  const f = useFilesText();
  const { upload, mayCreate, busy } = transfers;
  // `upload` itself checks neither the permission nor a running transfer, so drops are switched
  // off here in both cases.
  const { isOver, dropTarget } = useFileDrop(upload, { enabled: mayCreate && !busy });
  return (
    <Card flush className="fl-drop-card" {...dropTarget}>
      {children}
      {isOver && (
        <div className="fl-drop-hint">
          <p>
            <Upload />
            {folderName ? f('flDropInto', { name: folderName }) : f('flDropHere')}
          </p>
        </div>
      )}
    </Card>
  );
}
